#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/StandardWindow.h"

#include <optional>
#include <string>
#include <vector>

class LanguageButton;

// Lists the languages, and brings the player's choice back at the start of the game.
class LanguageWindow final : public Halvern::UI::StandardWindow {
public:
    Ref<LanguageButton> buttonTemplate;                // It is the first button too.
    std::vector<std::string> languageOrder{"English"}; // These come first.

    // Once, as soon as the services run.
    void Init();
    // Makes it the active language, and stores it.
    void Choose(const std::string& languageName);
    void RefreshView();

protected:
    void Initialize() override;
    void OnWillShow() override;

private:
    std::vector<Ref<LanguageButton>> buttons;
    std::optional<float> firstScrollPosition; // Where the chosen language is; 1 is the top.
};
