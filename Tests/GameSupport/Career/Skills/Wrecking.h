#pragma once

#include "Career/Skill.h"
#include "Wrecker.h"

#include <optional>

// Drives to a building, a deposit or a wood, and knocks it down.
class Wrecking final : public Skill {
public:
    using Skill::Skill;

    void Work(Vector3 goal) override;

private:
    std::optional<Wrecker> wrecker;
    Ref<SceneObject> machine; // The wrecker's.
};
