#pragma once

#include "Game/Town/Shell/Character/CharactersController.h"

#include <optional>
#include <vector>

// The face of one character in the shop, with marks for how things stand with them.
class UICharacterElement final : public Component {
public:
    Ref<Picture> icon;
    std::vector<Ref<SceneObject>> ownedContent; // Owned, but not in use.
    std::vector<Ref<SceneObject>> in_useContent;
    std::vector<Ref<SceneObject>> lockedContent;
    std::vector<Ref<SceneObject>> selectedContent;

    bool isSelected = false; // The shop shows this one's panel.

    void SetData(const CharactersController::CharactersParameters& character);
    void UpdateView() const;

private:
    std::optional<CharactersController::CharactersParameters> characterParameters;
};
