/*
 * Counts how long the steering wheel is held and, after one second in all, clears a stored flag
 * for good. Until then OnUpdate looks at intervals whether the arrows may show, so they come and
 * go with the upgrade buttons and the game's tutorial switch.
 */
#include "Game/Front/Tutorials/SteeringArrowsTutorial.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Vehicles/Machines/SteeringWheel.h"

namespace {

constexpr float Understood = 1; // Seconds of driving.

const StoredFlag IsDue{.key = "ShowSteeringArrowsTutorial", .fallback = true};

} // namespace

bool SteeringArrowsTutorial::ShowSteeringArrowsTutorial()
{
    return IsDue.Get();
}

void SteeringArrowsTutorial::HideArrows()
{
    IsDue.Set(false);
    SetAllActive(arrowsHandTutorial, false);
    if (const auto* wheel = Object().GetComponent<SteeringWheel>())
        wheel->EndTutorial();
}

void SteeringArrowsTutorial::OnUpdate()
{
    // Separate holds add up: 0.6 and then 0.5 seconds make 1.1 and end the hint. Past the limit
    // this branch is closed, so HideArrows runs from here only once.
    if (driven < Understood && GameInput::Ins && GameInput::Ins->isSteeringWheelHold) {
        driven += Clock::FrameTime();
        if (driven >= Understood)
            HideArrows();
    }
    interval -= Clock::FrameTime();
    if (interval > 0)
        return;
    interval = LookEvery;
    const auto* window = FindWindow<GameplayWindow>();
    const bool offersUpgrades = window && window->upgradeButtonState;
    // Upgrade buttons or disabled tutorials only hide the arrows; the stored flag stays set.
    SetAllActive(arrowsHandTutorial, IsDue.Get() && !offersUpgrades && !GameManager::DisableTutorials());
}

void DescribeSteeringArrowsTutorial(Engine::Types& types)
{
    types.Add<SteeringArrowsTutorial>("SteeringArrowsTutorial")
        .Base<Component>()
        .Field("arrowsHandTutorial", &SteeringArrowsTutorial::arrowsHandTutorial)
        .Operation("HideArrows", &SteeringArrowsTutorial::HideArrows);
}
