#pragma once

#include "Game/Base/Names.h"

namespace Engine {
class Button;
}
namespace Halvern::UI {
class Label;
}
namespace SaltmireStudio::UIUtils {
class UIDragAndDrop;
class UITooltip;
} // namespace SaltmireStudio::UIUtils

// The parts of a slot on the screen. Its object is named by the slot's index.
class UISlot final : public Component {
public:
    Ref<Engine::Button> button;
    Ref<SaltmireStudio::UIUtils::UITooltip> uITooltip;
    Ref<SaltmireStudio::UIUtils::UIDragAndDrop> uIDragAndDrop;
    Ref<Picture> image;
    Ref<Picture> rarityImage;
    Ref<Halvern::UI::Label> rarityText;
    Ref<SceneObject> amountContent;
    Ref<Halvern::UI::Label> amountText;
    Ref<Picture> cooldownIndicator; // May be none.
    Ref<SceneObject> emptyHint;     // Tells what belongs here. May be none.
};
