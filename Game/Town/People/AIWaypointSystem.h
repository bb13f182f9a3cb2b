#pragma once

#include "Game/Base/Names.h"

#include <vector>

// A place on the graph that pedestrians, animals and cars move over, with the places that may follow. Its sphere or box
// collider, a trigger, is its area.
class AIWaypointSystem final : public Component {
public:
    // One that follows, rather ahead than back; itself when none does. A zero direction makes all equal.
    AIWaypointSystem& GetNextAIWaypoint(Vector3 direction);
    // The one that follows nearest to a place; itself when none does.
    AIWaypointSystem& GetNextTowards(Vector3 place);
    // Inside its area, at its own height.
    Vector3 GetRandomPosition() const;

    void OnWake() override;
    void OnTriggerEnter(Collider& other) override;

    std::vector<Ref<AIWaypointSystem>> nextWaypoints;
    bool isCarWaypoint = true; // Otherwise it belongs to a footpath.

private:
    void DirectCar(const Collider& part);
    // The car heads for another waypoint, which does not lead here.
    bool IsOffTheWayTo(const SceneObject* goal) const;
};
