/*
 * Declares a one-shot effector that plays a sound by its key, with its settings.
 */
#pragma once

#include "Core/Services/Interfaces/IAudioService.h"
#include "UI/Effects/Effectors/OneShotEffector.h"

#include <string>

namespace Halvern::Effects {

class PlaySoundEffector;

struct PlaySoundEffectorData final : EffectorDataFor<PlaySoundEffectorData, PlaySoundEffector> {
    std::string soundKey; // Of the audio service.
};

class PlaySoundEffector final : public EffectorWith<PlaySoundEffectorData, OneShotEffector> {
public:
    using EffectorWith::EffectorWith;

private:
    void Start() override;
    void Stop() override;

    // The sound started last. Stop empties this before stopping it, so a second Stop does nothing.
    Audio::SoundHandle sound;
};

} // namespace Halvern::Effects
