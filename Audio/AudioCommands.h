#pragma once

namespace Halvern::Audio {

class SoundParameter;

// For authored events. They do nothing while there is no audio service.
class AudioCommands {
public:
    static void Play(SoundParameter* soundParameter);
    static void PlayPredefinedButtonSound();
};

} // namespace Halvern::Audio
