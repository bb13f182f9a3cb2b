#pragma once

#include "Game/Base/Names.h"

#include <vector>

class ClearAreaTargetZone;

// Takes in what arrives in a target zone: with a splash it rolls down to the middle, and lies there half sunk.
class MudPit final : public Component {
public:
    void OnWake() override;

    Ref<ClearAreaTargetZone> zone;
    std::vector<Ref<ParticleEmitter>> splashes;
    Ref<AudioSource> sound;
    Ref<SceneObject> sunken; // A template for what is seen of each from then on.

private:
    void TakeIn(SceneObject& part) const;
};
