#pragma once

#include "Audio/Configuration/SoundData.h"
#include "Engine/Objects/Routine.h"
#include "Engine/Sound/AudioClip.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Halvern::Audio {

// Keeps the clips that were taken from bundles, by the keys of their records. A load takes those records whose file is
// in the bundle; it is refused as a whole when one of their keys is loaded already or comes twice.
class AssetBundleSoundLoader {
public:
    using Records = std::vector<Configuration::SoundData>;

    // A clip that cannot be read is kept as none.
    LoadedSoundKeys Load(const Records& soundsData, const Assets::IAssetBundle& bundle);
    // One at a time, decoding beside the main thread. A clip that cannot be read makes the whole load fail.
    Engine::Routine LoadAsync(Records soundsData, std::shared_ptr<const Assets::IAssetBundle> bundle,
        std::function<void(const LoadedSoundKeys&)> soundsAssetsLoaded);
    // Sounds that play one of them end.
    void Unload(const LoadedSoundKeys& soundsAssetsToUnload);

    bool IsEmpty() const { return loadedAudioClips.empty(); }
    Engine::AudioClip* Find(const std::string& key) const;

private:
    using Sounds = std::vector<Engine::DecodedSound>;

    bool IsLoading() const { return !runningLoad.expired(); }
    std::string AlreadyLoadedAmong(const Records& records) const;
    std::vector<std::string> Keep(const Records& records, Sounds sounds);

    std::map<std::string, std::unique_ptr<Engine::AudioClip>> loadedAudioClips;
    std::weak_ptr<void> runningLoad; // Ends with its routine, however that ends.
};

} // namespace Halvern::Audio
