#pragma once

#include "Audio/Configuration/SoundData.h"

#include <string>
#include <vector>

namespace Halvern::Audio::Configuration {

struct SoundGroupSoundsKeys {
    std::vector<std::string> keys; // Each stands for the first record with that key.
};

// Sounds that are played under one more key.
struct SoundGroupData {
    std::string groupKey;
    SoundGroupSoundsKeys soundsKeys;
    SequenceOfPlay sequenceOfPlay = SequenceOfPlay::PlayOneRandomSound;
    bool loop = false; // What the sequence has chosen repeats until it is stopped.
    bool overridePlaybackDataForSounds = false;
    SoundPlaybackData soundPlaybackData;
};

} // namespace Halvern::Audio::Configuration
