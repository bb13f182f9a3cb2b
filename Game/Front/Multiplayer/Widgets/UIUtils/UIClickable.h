/*
 * Turns a click into a call of the derived class.
 */
#pragma once

#include "Engine/Canvas/PointerEvents.h"
#include "Game/Base/Names.h"

namespace SaltmireStudio::UIUtils {

// Answers a whole click.
class UIClickable : public Component, public Engine::IPointerClick {
public:
    // Looked at when the click arrives.
    bool interactable = true;

    void OnPointerClick(PointerEvent& event) final;

protected:
    // Called for a click, not for the press that its name suggests.
    virtual void OnPointerDownOverride() = 0;
};

} // namespace SaltmireStudio::UIUtils
