#pragma once

#include "Engine/Canvas/PointerEvents.h"
#include "Game/Front/Multiplayer/Emotes/EmoteWheel.h"

// A part of the screen that chooses its emote when the pointer enters. The choice outlasts the pointer's leaving. A
// click lets go of the wheel as the key does: a finger holds none.
class EmoteWheelArea final : public Component, public Engine::IPointerEnter, public Engine::IPointerClick {
public:
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;

    Ref<EmoteWheel> _emoteWheel; // None: the one above it.
    EmoteWheel::Area AreaID = EmoteWheel::Area::Top;
};
