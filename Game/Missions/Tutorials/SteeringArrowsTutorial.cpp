/*
 * Shows the steering arrows until they are dismissed, which a stored flag remembers. OnUpdate
 * decides at intervals whether they are visible, while HideArrows clears the flag and hides them
 * at once.
 */
#include "Game/Missions/Tutorials/SteeringArrowsTutorial.h"

#include "Engine/Types/Types.h"
#include "Game/Economy/StoredValue.h"
#include "Game/Screens/Play/GameplayWindow.h"
#include "Game/Screens/Windows.h"
#include "Game/Shell/Props/Switching.h"
#include "Game/Shell/World/GameManager.h"

namespace {

const StoredFlag IsDue{.key = "ShowSteeringArrowsTutorial", .fallback = true};

} // namespace

bool SteeringArrowsTutorial::ShowSteeringArrowsTutorial()
{
    return IsDue.Get();
}

void SteeringArrowsTutorial::HideArrows()
{
    // While the flag stood, the next look in OnUpdate could switch the arrows on again.
    IsDue.Set(false);
    SetAllActive(arrowsHandTutorial, false);
}

void SteeringArrowsTutorial::OnUpdate()
{
    interval -= Clock::FrameTime();
    if (interval > 0)
        return;
    // Set anew rather than added to, so a long frame leads to one look and not to several in a
    // row.
    interval = LookEvery;
    const auto* window = FindWindow<GameplayWindow>();
    // Without a gameplay window no upgrade is on offer, and the arrows may show.
    const bool offersUpgrades = window && window->upgradeButtonState;
    SetAllActive(arrowsHandTutorial, IsDue.Get() && !offersUpgrades && !GameManager::DisableTutorials());
}

void DescribeSteeringArrowsTutorial(Engine::Types& types)
{
    types.Add<SteeringArrowsTutorial>("SteeringArrowsTutorial")
        .Base<Component>()
        .Field("arrowsHandTutorial", &SteeringArrowsTutorial::arrowsHandTutorial)
        .Operation("HideArrows", &SteeringArrowsTutorial::HideArrows);
}
