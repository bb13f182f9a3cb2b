#pragma once

#include "Engine/Render/ParticleEmitter.h"
#include "Game/Base/Names.h"

#include <vector>

// One that emits already goes on undisturbed. What flies when it is turned off flies on.
inline void SetEmitting(const std::vector<Ref<ParticleEmitter>>& emitters, bool emits)
{
    for (const auto& emitter : emitters) {
        if (!emitter || (emits && emitter->emits && emitter->IsPlaying()))
            continue;
        emitter->emits = emits;
        if (emits)
            emitter->Play();
        else
            emitter->Stop();
    }
}
