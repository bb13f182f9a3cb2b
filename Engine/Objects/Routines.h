#pragma once

#include "Engine/Objects/Routine.h"

#include <vector>

namespace Engine {

// Steps all running routines of a world.
class Routines {
public:
    ~Routines();

    // The owner may be none: the routine then ends with the world.
    RoutineHandle Start(Routine routine, Component* owner);

    void StepPhysics();
    void StepFrame();
    void StepEndOfFrame();
    int Count() const;
    // Ends all of them.
    void Clear();

private:
    void Resume(const std::shared_ptr<RoutineState>& state);
    // Goes on with those whose wait is over.
    template<class Due>
    void Step(Due isDue);

    // In the order in which the present waits began; finished ones are none.
    std::vector<std::shared_ptr<RoutineState>> waiting;
};

} // namespace Engine
