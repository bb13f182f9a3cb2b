#pragma once

#include "Core/Services/Interfaces/IAudioService.h"
#include "Engine/Sound/AudioSource.h"

#include <string>
#include <vector>

namespace Halvern::Audio::Configuration {

// What is played when several records answer to one key.
enum class SequenceOfPlay {
    PlayOneRandomSound = 0,
    PlayAllSoundsRandomlyOneByOne = 1,
    PlayOneSound = 2, // The next one at each request, also after a restart.
    PlayAllSoundsOneByOne = 3,
};

// Where a clip comes from, and what its path means there.
struct SoundSource {
    static constexpr const char* Resources = "Resources";             // Below the content folder, without extension.
    static constexpr const char* StreamingAssets = "StreamingAssets"; // A file there, read beside the main thread.
    static constexpr const char* AssetBundle = "AssetBundle";         // Below "assets/" in a bundle loaded before.

    static std::vector<std::string> GetAllSources() { return {Resources, StreamingAssets, AssetBundle}; }
};

struct SoundPlaybackData {
    float defaultVolume = 1; // 0 to 1.
    float defaultPitch = 1;  // Below 0 it plays backwards.
    bool loop = false;
    float stereoPan = 0;    // -1 is left.
    float spatialBlend = 0; // 0: the same everywhere. 1: in the world.
    // Metres, see the engine's AudioSource. A least distance of 0 counts as 1.
    int minDistance = 0;
    int maxDistance = 500;
    Engine::RollOff roloffMode = Engine::RollOff::Logarithmic;

    // The engine has no effects, no reverberation, no Doppler shift and no limit of voices: these change nothing.
    bool bypassEffects = false;
    bool bypassListenerEffects = false;
    bool bypassReverbZones = false;
    float dopplerLevel = 1;
    int priority = 128;
    float reverbZoneMix = 1;
    int spread = 0;
};

struct SoundData {
    std::string key; // Several records may share one.
    std::string pathToAudioFile;
    std::string soundSource = SoundSource::Resources;
    SequenceOfPlay sequenceOfPlay = SequenceOfPlay::PlayOneSound; // That of the key's first record counts.
    SoundPlaybackData soundPlaybackData;
    std::string tag; // May be empty. Each tag has a volume and a mute.
    SoundType type = SoundType::Sfx;
    bool inLoopedGroup = false;
};

} // namespace Halvern::Audio::Configuration
