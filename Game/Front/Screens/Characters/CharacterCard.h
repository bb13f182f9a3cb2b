#pragma once

#include "Game/Base/Names.h"

namespace Halvern::UI {
class Label;
}

// Presents the character after whom its object is named.
class CharacterCard final : public Component {
public:
    Ref<Picture> portrait;
    Ref<Halvern::UI::Label> nameLabel;
    // Each holds a picture "Bar/Fill" and a label "Value".
    Ref<SceneObject> power;
    Ref<SceneObject> health;
    Ref<SceneObject> earnings;

    void OnEnabled() override;
};
