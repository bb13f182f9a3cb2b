#pragma once

#include "Game/Base/Names.h"

class VehicleController;

// What is heard and seen of the engine of the VehicleController above it: it starts, labours, smokes and runs down.
class EngineEffects final : public Component {
public:
    void OnWake() override;
    void OnUpdate() override;

    Ref<AudioSource> engineSound; // A loop.
    float idlePitch = 0.8f;
    float fullPitch = 1.5f;
    Ref<AudioSource> rollingSound; // A loop that grows with the speed, such as the clatter of tracks.
    Ref<ParticleEmitter> exhaust;

private:
    void Sound(const Ref<AudioSource>& source, float volume, float pitch) const;

    Ref<VehicleController> vehicle;
    float running = 0; // 0 to 1, like all that follow.
    float revolutions = 0;
};
