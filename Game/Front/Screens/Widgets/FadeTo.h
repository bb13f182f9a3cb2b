#pragma once

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Canvas/Picture.h"

#include <functional>
#include <utility>

// From the picture's present opacity, in seconds of real time. Ends with the picture's object.
inline Engine::Tween FadeTo(Engine::Picture& picture, float opacity, float seconds, std::function<void()> then = {})
{
    return Engine::Tween::Start(picture.Object(), picture.color.a, {{opacity, seconds}},
        [faded = Engine::Ref<Engine::Picture>(&picture)](float value) { faded->color.a = value; },
        {.onCompleted = std::move(then), .isInRealTime = true});
}
