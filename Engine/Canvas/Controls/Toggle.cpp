/*
 * Switches toggles on and off and, when one in a group goes on, switches off the others there.
 * Clicks and submits run through Flip to SetOn, which asks the group for its toggles. A toggle
 * enters the group's list in OnEnabled; Toggles drops stale entries each time it is called.
 */
#include "Engine/Canvas/Controls/Toggle.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Canvas/Controls/ToggleGroup.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Engine {

void DescribeToggle(Types& types)
{
    types.Add<ToggleGroup>("ToggleGroup").Base<Component>().Field("allowsNone", &ToggleGroup::allowsNone);
    types.Add<Toggle>("Toggle")
        .Base<Selectable>()
        .Field("isOn", &Toggle::isOn)
        .Field("mark", &Toggle::mark)
        .Field("fades", &Toggle::fades)
        .Field("group", &Toggle::group)
        .Field("changed", &Toggle::changed)
        .Operation("SetOn", static_cast<void (Toggle::*)(bool)>(&Toggle::SetOn));
}

namespace {

constexpr float FadeSeconds = 0.1f;

} // namespace

void Toggle::SetOn(bool value, Notify notify)
{
    if (isOn == value)
        return;
    if (group && IsActiveAndEnabled()) {
        // A copy, because the nested SetOn calls prune the group's own list and handlers of
        // changed may alter it.
        std::vector<Ref<Toggle>> others = group->Toggles();
        std::erase_if(others, [this](const Ref<Toggle>& other) { return other == this || !other->isOn; });
        if (!value && others.empty() && !group->allowsNone)
            return;
        // Set before the others go off, so that each of them finds this one still on and is not
        // refused as the last.
        isOn = value;
        for (const Ref<Toggle>& other : others) {
            if (value && other)
                other->SetOn(false, notify);
        }
    }
    isOn = value;
    if (notify == Notify::Yes)
        changed.Raise(value);
}

void Toggle::OnEnabled()
{
    if (group) {
        // Taken out first, so that Active can only find another toggle.
        std::erase(group->toggles, Ref(this));
        const bool isSecond = isOn && group->Active();
        group->toggles.emplace_back(this);
        if (isSecond)
            SetOn(false, Notify::No);
    }
    if (mark)
        mark->tint.a = isOn ? 1 : 0;
}

void Toggle::OnUpdate()
{
    Selectable::OnUpdate();
    // With a frame of 0.02 s the step is 0.2, so a full fade takes five frames.
    if (mark)
        mark->tint.a = MoveTowards(mark->tint.a, isOn ? 1 : 0, fades ? Clock::UnscaledFrameTime() / FadeSeconds : 1);
}

void Toggle::OnPointerClick(PointerEvent& event)
{
    if (event.button == MouseButton::Left)
        Flip();
}

void Toggle::OnSubmit()
{
    Flip();
}

void Toggle::Flip()
{
    if (IsInteractable())
        SetOn(!isOn);
}

const std::vector<Ref<Toggle>>& ToggleGroup::Toggles()
{
    std::erase_if(toggles, [this](const Ref<Toggle>& toggle) {
        return !toggle || !toggle->IsActiveAndEnabled() || toggle->group != this;
    });
    return toggles;
}

Toggle* ToggleGroup::Active()
{
    const auto found = std::ranges::find_if(Toggles(), [](const Ref<Toggle>& toggle) { return toggle->IsOn(); });
    return found == toggles.end() ? nullptr : found->Get();
}

void ToggleGroup::OnStart()
{
    // Active prunes the list first, so front is an active toggle.
    if (!allowsNone && !Active() && !toggles.empty())
        toggles.front()->SetOn(true);
}

} // namespace Engine
