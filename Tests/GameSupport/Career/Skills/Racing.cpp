/*
 * Drives a race along a queue of points that is filled once, at the start, and used up from the
 * front. Each frame he does the first thing that is still open: stop after the finish, board the
 * car, buy turbo before the start, or steer for the next point.
 */
#include "Career/Skills/Racing.h"

#include "Career/Me.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Screens/Upgrades/UIUpgradeButton.h"
#include "Game/Missions/Races/MissionGenericRacing.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/Vehicles/Cars/CarController.h"

Racing::Racing(Hands& hands, Pilot& pilot, MissionGenericRacing& race)
    : Skill(hands, pilot)
    , race(race)
{
    for (const auto* waypoint : race.container->Find("Racing Line")->GetComponentsInChildren<AIWaypointSystem>())
        line.push_back(waypoint->Object().Position());
    line.push_back(race.metaOBJ->Find("Finish")->ToWorld({2.5f, 0, 20}));
}

int Racing::TurboPrice()
{
    UpgradeController& upgrades = *UpgradeController::Instance;
    constexpr float turboPerRace = 6;
    const auto races = static_cast<float>(MissionGenericRacing::ComplatedRacesCount() + 1);
    // Each race asks for 6 more than the last: after two completed races he needs 18. The 0.1
    // allows for rounding.
    const bool hasEnough = upgrades.GetUpgradeValue("turbo") > turboPerRace * races - 0.1f;
    return hasEnough ? 0 : RoundToInt(upgrades.GetCost("turbo"));
}

bool Racing::BuyTurbo()
{
    const auto* button = FindWindow<GameplayWindow>()->upgradeVehicleButton->GetComponentInChildren<UIUpgradeButton>();
    return TurboPrice() > 0 && button && button->IsEnoughMoney() && hands.Click(button->Object());
}

// Metres a second, for the bend that begins at the next point.
float Racing::SafeSpeed() const
{
    constexpr float bendSpeed = 16;
    constexpr float slowing = 5;
    constexpr float straight = 15; // Degrees.
    constexpr float flatOut = 100;
    if (line.size() < 2)
        return flatOut;
    const Vector3 way = (line[0] - Me::Body().Position()).Flat();
    if (Engine::Angle(way, (line[1] - line[0]).Flat()) < straight)
        return flatOut;
    // The speed from which he can still slow down to 16 by the bend, at 5 metres a second squared.
    // With 50 metres to go that is the root of 256 + 500, about 27.5.
    return std::sqrt(bendSpeed * bendSpeed + 2 * slowing * way.Length());
}

void Racing::Work(Vector3)
{
    if (race->raceFinished) {
        pilot.Stop();
        return;
    }
    if (!Board(race->playerCar->Object()) || (!race->raceStarded && BuyTurbo()))
        return;
    constexpr float turnsIn = 12; // Metres.
    // The last point is never removed, so the front is there to aim at until the race is finished.
    if (line.size() > 1 && Me::WayTo(line.front()) < turnsIn)
        line.pop_front();
    pilot.RaceAt(line.front(), SafeSpeed());
}
