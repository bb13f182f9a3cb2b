#pragma once

#include "Game/Base/Names.h"

#include <vector>

class ClearAreaTargetZone;

// Swallows what arrives in a target zone: with a splash it slides towards this object and sinks.
class MudPit final : public Component {
public:
    void OnWake() override;

    Ref<ClearAreaTargetZone> zone;
    std::vector<Ref<ParticleEmitter>> splashes;
    Ref<AudioSource> sound;

private:
    void Swallow(SceneObject& part) const;
};
