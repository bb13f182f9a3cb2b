#pragma once

#include "Core/Services/Interfaces/IAudioService.h"

#include <functional>
#include <string>

namespace Halvern::Audio::Configuration {

// Silent while there is no audio service.
struct PredefinedSound final : IPredefinedSound {
    std::string key; // Of a sound or a group.

    void Play() const override;
    void Play(std::function<void()> playbackEnded) const override;
};

struct PredefinedSounds final : IPredefinedSounds {
    PredefinedSound buttonClick;

    const IPredefinedSound& ButtonClick() const override { return buttonClick; }
};

} // namespace Halvern::Audio::Configuration
