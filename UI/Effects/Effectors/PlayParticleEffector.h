/*
 * Declares a one-shot effector that plays particles, with its settings, which name the object to
 * look on.
 */
#pragma once

#include "UI/Effects/Effectors/OneShotEffector.h"

namespace Engine {
class ParticleEmitter;
}

namespace Halvern::Effects {

// Declared ahead because the settings name it as a template argument, while it in turn needs the
// settings complete.
class PlayParticleEffector;

struct PlayParticleEffectorData final : EffectorDataFor<PlayParticleEffectorData, PlayParticleEffector> {
    Engine::Ref<Engine::SceneObject> particleSystemObject; // Carries a ParticleEmitter.
};

class PlayParticleEffector final : public EffectorWith<PlayParticleEffectorData, OneShotEffector> {
public:
    using EffectorWith::EffectorWith;

private:
    void Start() override;
    void Stop() override;

    Engine::Ref<Engine::ParticleEmitter> particleSystem;
};

} // namespace Halvern::Effects
