#pragma once

#include "Game/Town/Vehicles/Traffic/TrafficRoute.h"

#include <utility>

class ButtonVehicle;
class CarController;
class PlayerAI;
class VehicleEnter;
class VehicleSync;

// Drives a car of the road traffic: it keeps its lane and its distance, takes its turn at junctions, and stops and
// honks for the player. It drives round a vehicle that was left standing, in turn with those who come towards it.
// Nobody can sit in it. A whole arcade car sleeps below it, which takes its place, with a real driver, when somebody
// opens the door.
class TrafficCar final : public Component {
public:
    static constexpr int CallOrder = -20; // Before the controller, which reads what this decides.

    // Appears so many metres along the road from this waypoint.
    void StartDriving(AIWaypointSystem& from, float metres);
    void StopDriving();
    float StandingSeconds() const { return standingSeconds; }

    // The sleeping car is about to leave: a copy of it stays, for the next appearance.
    void KeepCopyOf(VehicleSync& sleeper);
    // A bot who looks like the figure at the wheel; none without drivers.
    PlayerAI* CreateDriver() const;

    void OnWake() override;
    void OnPhysicsStep() override;
    void OnDisabled() override { StopDriving(); }

    float cruisingSpeed = 35; // Kilometres an hour.
    float bendSpeed = 18;
    Ref<VehicleEnter> enterZone;
    Ref<ButtonVehicle> buttonVehicle;
    Ref<SceneObject> figure;               // A bare body in the driver's seat.
    std::vector<Ref<SceneObject>> drivers; // Templates of bots.

private:
    void Offer(VehicleSync& sleeper);
    Routine SeatFigure();
    void LookAhead();
    // The place on the road, or beside its lane while it passes what stands there.
    Vector3 WayAt(float mark) const { return mark < passedMark ? Beside(mark) : route.At(mark); }
    Vector3 Beside(float mark) const;
    std::pair<const SceneObject*, float> FindObstacle(float from, float to) const;
    bool PlanToPass(float mark);
    bool IsAnyoneComing() const;
    std::optional<TrafficRoute::Crossing> NextCrossing() const;
    TrafficRoute::Crossing WithJunction(TrafficRoute::Crossing stretch) const;
    void Claim(const TrafficRoute::Crossing& crossing, float from);
    // The mark up to which others let it drive, if the next place where they meet begins before this mark.
    float AskForTurn(float farthestEntry);
    bool HasRoomBehind(float entry, float exit) const;
    void EndTurn();
    void Honk();
    void Steer(float speed);
    void Pace(float speed);

    Ref<CarController> car;
    Ref<SceneObject> driver;
    TrafficRoute route;
    std::optional<TrafficRoute::Crossing> claimed;
    float haltMark = 0;      // Where its middle must come to a stand.
    float passedMark = 0;    // Up to there it drives beside its lane, past a vehicle that stands in it.
    float passingOffset = 0; // Metres to the left of it.
    float speedLimit = 0;    // Metres a second.
    float standingSeconds = 0;
    double nextHonk = 0;
    int stepsUntilLook = 0;
    bool isHeldUp = false; // By something on the road, not by the right of way.
    bool isDriving = false;
};
