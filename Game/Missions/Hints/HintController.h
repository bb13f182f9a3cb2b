#pragma once

#include "Game/Base/Names.h"

#include <optional>

class VehicleDriver;
struct Job;

// Knows what a job needs next: the right vehicle, the site, the warehouse or the shredder. One in a world.
class HintController final : public Component {
public:
    static inline Ref<HintController> Ins;

    // Of the warehouse, the shredder, the building that is being pulled down, and all that missions have registered.
    static void DisableZoneHighlights();

    // Of unit length, or zero. Also lights the marker of that place and puts the others out.
    Vector3 CalculateDirection() const;

    void OnWake() override { Ins = this; }

    // The pad that takes the arrow during story mission 3 while he can have its machine, until he drives something that
    // demolishes. May be none.
    Ref<SceneObject> caterpillarBulldozerHighlight;

private:
    // None: the mission's own goal.
    using Place = std::optional<Vector3>;

    static Place GoalOnFoot(const Job* job);
    static Place GoalOfDriver(const Job* job, const VehicleDriver& vehicle);
    Place Caterpillar() const;
};
