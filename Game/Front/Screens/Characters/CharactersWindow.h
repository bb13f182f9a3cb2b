#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/StandardWindow.h"

#include <optional>
#include <string>
#include <vector>

class UICharacterElement;
namespace Halvern::UI {
class Label;
}

// The shop of characters: shows one at a time, to unlock or to choose, and first the one who is played.
class CharactersWindow final : public Halvern::UI::StandardWindow {
public:
    // Both in the order of the CharactersController. A panel has the name of its character.
    std::vector<Ref<SceneObject>> panels;
    std::vector<Ref<UICharacterElement>> characterElements;
    int currentPanel = 0;
    Ref<SceneObject> unlockButton;
    Ref<SceneObject> chooseButton;
    Ref<SceneObject> inUseContent;
    Ref<SceneObject> ownedContent;
    Ref<SceneObject> moneyContent;
    Ref<Halvern::UI::Label> moenyPriceLabel;
    Ref<SceneObject> redDiamondContent;
    Ref<Halvern::UI::Label> redDiamondPriceLabel;

    using StandardWindow::Show;
    void Show(const std::string& characterName);
    void ShowSubPanel(int index);
    // An unknown name changes nothing.
    void ShowSubPanel(const std::string& characterName);
    void ChooseCharacterButton();
    // Buys and chooses the character, or offers the currency that is lacking.
    void UnlockCharacterButton();
    void SetData() const;
    void UpdateView() const;

protected:
    void OnWillShow() override;

private:
    std::optional<int> askedFor; // For the next show.
};
