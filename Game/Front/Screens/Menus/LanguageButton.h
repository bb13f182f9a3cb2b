#pragma once

#include "Game/Base/Names.h"

#include <string>

namespace Halvern::UI {
class Label;
}

// One language of the LanguageWindow above it, under its own name.
class LanguageButton final : public Component {
public:
    Ref<Halvern::UI::Label> title;
    Ref<SceneObject> toggleOn; // Marks the chosen one; may be none.

    void Init(const std::string& langName, const std::string& translatedLangName);
    void SelectLangeButton();
    // With the name of the chosen language.
    void UpdateView(const std::string& lang);

private:
    std::string languageName;
};
