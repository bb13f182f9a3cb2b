#pragma once

#include "Game/Base/Names.h"

#include <functional>

// Darkens the screen for as long as anybody wants it so.
class UIFadeImage final : public Component {
public:
    static inline Ref<UIFadeImage> instance;

    Ref<Picture> _fadeImage;
    float _tweenTime = 0.5f; // Seconds from clear to opaque.

    void Show(float targetAlpha, std::function<void()> onComplete = {});
    // Once for each Show; the last one clears the screen.
    void Hide();

    void OnWake() override;

private:
    int _queue = 0;
};
