#pragma once

namespace Halvern::UI {
class Label;
}

// A number that runs up or down to an amount.
class RunningAmount final {
public:
    // In every frame. Both times are in seconds; the label may be none.
    void Follow(int amount, Halvern::UI::Label* label, float smoothTime, float frameTime);
    // At once.
    void Jump(int amount, Halvern::UI::Label* label);

private:
    float shown = 0;
    float velocity = 0;
};
