/*
 * Moves a shown number smoothly towards an amount, frame by frame, and ends with a jump to the
 * exact value.
 */
#include "Game/Front/Screens/Widgets/RunningAmount.h"

#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Names.h"
#include "UI/Controls/Label.h"

#include <algorithm>
#include <cmath>

void RunningAmount::Follow(int amount, Halvern::UI::Label* label, float smoothTime, float frameTime)
{
    const auto target = static_cast<float>(amount);
    if (!label || shown == target)
        return;
    // The run ends within 10 of a target of 1,000,000, but within 0.5 of 10,000. Jump then makes
    // both values equal, which stops further work in Follow.
    shown = SmoothDamp(shown, target, velocity, smoothTime, frameTime);
    // A float could creep for ever, and loses the last digits of millions.
    if (std::abs(shown - target) < std::max(0.5f, std::abs(target) * 1e-5f))
        return Jump(amount, label);
    label->SetContent(Amounts::Whole(std::round(shown)));
}

void RunningAmount::Jump(int amount, Halvern::UI::Label* label)
{
    shown = static_cast<float>(amount);
    velocity = 0;
    if (label)
        label->SetContent(amount);
}
