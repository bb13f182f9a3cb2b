#pragma once

#include "Engine/Canvas/PointerEvents.h"
#include "Game/Front/Multiplayer/Emotes/EmoteWheel.h"

// A part of the screen that chooses its emote when the pointer enters. The choice outlasts the pointer's leaving.
class EmoteWheelArea final : public Component, public Engine::IPointerEnter {
public:
    void OnPointerEnter(PointerEvent& event) override;

    Ref<EmoteWheel> _emoteWheel; // None: the one above it.
    EmoteWheel::Area AreaID = EmoteWheel::Area::Top;
};
