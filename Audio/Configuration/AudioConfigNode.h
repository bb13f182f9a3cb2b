#pragma once

#include "Audio/Configuration/PredefinedSounds.h"
#include "Audio/Configuration/SoundData.h"
#include "Audio/Configuration/SoundGroupData.h"
#include "Core/Configuration/ConfigNode.h"

#include <string>
#include <vector>

namespace Halvern::Audio::Configuration {

struct SoundTypeVolume {
    SoundType type = SoundType::Sfx;
    float volume = 1;
};

// What the keys of sounds mean. A patch reaches the sounds that start after it.
struct AudioConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "audio";

    std::vector<SoundData> soundsData;
    std::vector<SoundGroupData> soundGroupsData;
    PredefinedSounds predefinedSounds;

    // Made ready with the first sound of each kind; more are added when they run out.
    int audio3DPoolSize = 5;
    int audioSourcePoolSize = 5;

    float defaultMasterVolume = 1;
    std::vector<SoundTypeVolume> defaultSoundsTypesVolumes = {{SoundType::Sfx}, {SoundType::Music}, {SoundType::Voice}};
    // Keys in the saved data.
    std::string masterVolumeConfigurationKey = "masterVolume";
    std::string sfxVolumeConfigurationKey = "sfxVolume";
    std::string musicVolumeConfigurationKey = "musicVolume";
    std::string voiceVolumeConfigurationKey = "voiceVolume";
    // A frame that takes longer than so many at the target rate moves a mute's fade no further than those would.
    int maximumFadeStepInFrames = 3;
    bool disableDataServiceWarning = false; // Changes nothing.

    // Copies of the records of a key, those of a group with the group's settings. An unknown key is logged.
    std::vector<SoundData> GetSoundData(const std::string& key) const;
};

// More sounds for a node, for a tool that puts the configuration of a build together. The running game merges none.
struct AudioConfigNodeExtension {
    std::vector<SoundData> soundsData;
    std::vector<SoundGroupData> soundGroupsData;

    // Behind those that are there, even with the same keys.
    void MergeTo(AudioConfigNode& node) const;
};

} // namespace Halvern::Audio::Configuration
