#pragma once

#include "Engine/Animation/Tweens/Tween.h"
#include "Game/Base/Names.h"

// Moves its object to an offset and back, for ever unless it says otherwise.
class AnimationMove final : public Component {
public:
    void OnStart() override;

    Vector3 moveOffset; // From where it stands, in its parent's space.
    float duration = 1; // Seconds for one way.
    int loops = Engine::TweenOptions::Endless;
    Engine::TweenLoop loopType = Engine::TweenLoop::ToAndFro;
};
