/*
 * Picks the way of playing that fits the live mission, and gives every skill the shared means to
 * find the mission's objects and to get into a car. Choose goes by the mission's type first and
 * then by what its objects hold, so the order of its tests decides. Board is meant to be called
 * frame after frame: it takes one step towards the seat each time, and its caller carries on once
 * it answers true.
 */
#include "Career/Skill.h"

#include "Career/Me.h"
#include "Career/Skills/Arresting.h"
#include "Career/Skills/Fighting.h"
#include "Career/Skills/Hauling.h"
#include "Career/Skills/Levelling.h"
#include "Career/Skills/Pushing.h"
#include "Career/Skills/Racing.h"
#include "Career/Skills/Reaching.h"
#include "Career/Skills/Rolling.h"
#include "Career/Skills/Wrecking.h"
#include "Engine/Physics/RigidBody.h"
#include "Game/Missions/Ground/BulldozerGround.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Missions/Races/MissionGenericRacing.h"
#include "Game/Missions/Story/Mission.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/CombatZone.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "Game/Town/Vehicles/Traffic/CarAI.h"

namespace {

// The door of a car that stands. One that drives he meets on its way, which he has seen it go round.
Vector3 MeetingPlace(const SceneObject& car)
{
    constexpr float runningSpeed = 3.5f; // With the ways round things.
    constexpr int mostCorners = 8;
    constexpr float step = 2;
    const auto* driver = car.GetComponent<CarAI>();
    if (!driver || !driver->route || car.GetComponent<RigidBody>()->Velocity().Length() < 1)
        return car.ToWorld({-2, 0, 0});

    // Plays the drive ahead in steps of 2 metres until he could be at the place no later than the
    // car. At a desired speed of 36 km/h a step takes 0.2 seconds, in which he covers 0.7 metres.
    // After eight corners it settles for the place reached so far.
    Vector3 place = car.Position();
    const auto* corner = driver->currentWaypoint->GetComponent<AIWaypointSystem>();
    float seconds = 0;
    for (int corners = 0; corners < mostCorners && Me::WayTo(place) > runningSpeed * seconds;) {
        place = MoveTowards(place, corner->Object().Position(), step);
        seconds += step / (driver->desiredSpeed / 3.6f);
        if (place == corner->Object().Position()) {
            // Where the road forks, the first way is taken as the car's.
            corner = corner->nextWaypoints.front().Get();
            corners++;
        }
    }
    return place;
}

} // namespace

std::unique_ptr<Skill> Skill::Choose(Hands& hands, Pilot& pilot)
{
    using namespace MissionTypes;
    const std::string& type = MissionController::Ins->GetCurrentMissionDetails()->missionType;
    // Bulldozer jobs come in three kinds, told apart by the component on the site. These two tests
    // must stay ahead of the general one below, which would take every bulldozer job for wrecking.
    if (type == Bulldozer && Site().GetComponent<ClearAreaController>())
        return std::make_unique<Pushing>(hands, pilot);
    if (type == Bulldozer && Site().GetComponent<BulldozerGround>())
        return std::make_unique<Levelling>(hands, pilot);
    if (type == Demolition || type == Mining || type == Bulldozer)
        return std::make_unique<Wrecking>(hands, pilot);
    if (type == TransportRubble || type == TransportOre || type == TransportConstructionMaterials)
        return std::make_unique<Hauling>(hands, pilot);
    if (type == RoadRoller)
        return std::make_unique<Rolling>(hands, pilot);
    if (auto* race = Mission().GetComponent<MissionGenericRacing>())
        return std::make_unique<Racing>(hands, pilot, *race);
    // From here on the type no longer matters, only what the mission's object holds.
    if (Mission().GetComponentInChildren<CombatZone>(true))
        return std::make_unique<Fighting>(hands, pilot);
    if (Arresting::Suspect())
        return std::make_unique<Arresting>(hands, pilot);
    return std::make_unique<Reaching>(hands, pilot);
}

SceneObject& Skill::Mission()
{
    // A generic mission goes before the story mission, whose number is only looked up when there
    // is none. Site keeps to the same order, so both speak of the same mission.
    const MissionController& controller = *MissionController::Ins;
    if (controller.currentGenericMission)
        return controller.currentGenericMission->Object();
    return controller.missions.at(static_cast<std::size_t>(controller.CurrentMission()))->Object();
}

SceneObject& Skill::Site()
{
    const MissionController& controller = *MissionController::Ins;
    if (controller.currentGenericMission)
        return *controller.currentGenericMission->container;
    return *controller.GetCurrentMissionDetails()->missionProgressInterface;
}

bool Skill::Board(const SceneObject& car)
{
    const VehicleSync& seats = *car.GetComponent<VehicleSync>();
    // Being assigned to the car is not enough: until the front seat reports him sitting, he waits
    // without pressing anything.
    if (Me::Car() == &seats)
        return seats.seats.front().PlayerSitting;
    if (!pilot.GetOut())
        return false;
    // The key is pressed only when the nearest offer is this car's own button, so that he does not
    // take up another one.
    if (Player::Instance->playerInteraction->NearestOffer() == seats.buttonVehicle.Get())
        hands.Tap(Key::G);
    else
        pilot.GoTo(MeetingPlace(car), 0.4f);
    return false;
}
