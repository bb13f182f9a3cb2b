#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Beside a BulldozerObject: bits fly at each hit, and what comes loose is heard and falls away from the machine.
class BulldozingEffects final : public Component {
public:
    void OnWake() override;

    std::vector<Ref<SceneObject>>
        bursts;           // Templates that remove themselves; made at each hit, as if they stood below it.
    Ref<AudioClip> crack; // Of a part.
    Ref<AudioClip> crash; // Of the last one.
    float toppling = 0;   // Degrees a second with which the last part tips over.

private:
    void ShowHit() const;
    void Throw(RigidBody& body) const;
};
