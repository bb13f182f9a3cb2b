/*
 * Loads the sounds that the records ask for and a bundle holds, and keeps the clips by key. Both
 * ways of loading select the matching records, refuse keys that are loaded or repeated, decode,
 * and hand the samples to Keep; LoadAsync decodes in the background and waits for its turn first.
 * The resulting keys are what Unload takes later, and nullopt marks a load that failed.
 */
#include "Audio/AssetBundleSoundLoader.h"

#include "Audio/SupportedSoundFileTypes.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Interfaces/IAssetBundle.h"
#include "Core/Text/TextUtility.h"
#include "Engine/Base/Background.h"

#include <algorithm>
#include <set>
#include <utility>

namespace Halvern::Audio {
namespace {

using Assets::IAssetBundle;
using Configuration::SoundData;
using Records = AssetBundleSoundLoader::Records;

std::string GetPathInAssetBundle(const SoundData& record)
{
    return "assets/" + record.pathToAudioFile;
}

Records PrepareAudioAssetsToLoad(const Records& records, const IAssetBundle& bundle)
{
    Records selected;
    for (const std::string& name : bundle.GetAllAssetNames()) {
        if (SupportedSoundFileTypes::GetAudioType(name) == AudioType::Unknown)
            continue;
        // The bundle's names are compared with a lower-case path: "Sounds/Click.ogg" matches
        // "assets/sounds/click.ogg". A record without a file in the bundle is left out silently.
        std::ranges::copy_if(records, std::back_inserter(selected), [&](const SoundData& record) {
            return record.soundSource == Configuration::SoundSource::AssetBundle
                && Utility::TextUtility::ToCase(GetPathInAssetBundle(record), Utility::TextCaseFormat::LowerCase)
                == name;
        });
    }
    return selected;
}

bool CheckKeysDiffer(const Records& records)
{
    std::set<std::string> keys;
    for (const SoundData& record : records) {
        if (keys.insert(record.key).second)
            continue;
        Log::ErrorFormat("Several sounds of the AssetBundle have the key '{0}'. None is loaded.", record.key);
        return false;
    }
    return true;
}

// Any thread.
std::vector<Engine::DecodedSound> Decode(const Records& records, const IAssetBundle& bundle)
{
    std::vector<Engine::DecodedSound> sounds;
    // A file that cannot be read is decoded as empty text rather than skipped, because Keep pairs
    // sounds and records by index.
    for (const SoundData& record : records)
        sounds.push_back(Engine::AudioClip::Decode(bundle.Read(GetPathInAssetBundle(record)).value_or("")));
    return sounds;
}

} // namespace

LoadedSoundKeys AssetBundleSoundLoader::Load(const Records& soundsData, const IAssetBundle& bundle)
{
    const Records selected = PrepareAudioAssetsToLoad(soundsData, bundle);
    if (const std::string loaded = AlreadyLoadedAmong(selected); !loaded.empty()) {
        Log::ErrorFormat("You are trying to load sound(s) that are already loaded. Please check your configuration. "
                         "Duplicated keys: {0}.",
            loaded);
        return std::nullopt;
    }
    if (!CheckKeysDiffer(selected))
        return std::nullopt;
    // A sound that could not be decoded does not stop the others here: its key is kept with a null
    // clip.
    return Keep(selected, Decode(selected, bundle));
}

Engine::Routine AssetBundleSoundLoader::LoadAsync(Records soundsData, std::shared_ptr<const IAssetBundle> bundle,
    std::function<void(const LoadedSoundKeys&)> soundsAssetsLoaded)
{
    while (IsLoading())
        co_await Engine::EndOfFrame();
    const auto turn = std::make_shared<bool>();
    // No co_await lies between the last check and this mark, so that two waiting loads do not both
    // go on. Loaded keys are looked up only afterwards, and so include those of the load before.
    runningLoad = turn;

    LoadedSoundKeys keys;
    const Records selected = PrepareAudioAssetsToLoad(soundsData, *bundle);
    if (const std::string loaded = AlreadyLoadedAmong(selected); !loaded.empty()) {
        Log::ErrorFormat(
            "You are trying to load already loaded sound(s). Please check your configuration. Duplicated keys: '{0}'",
            loaded);
    } else if (CheckKeysDiffer(selected)) {
        // The copies keep records and bundle alive for the background work, whatever becomes of
        // this routine.
        const auto decoding = Engine::Background::Compute([selected, bundle] { return Decode(selected, *bundle); });
        co_await decoding;
        Sounds sounds = decoding.Result();
        // Unlike in Load, one sound without samples makes the whole load fail. With no matching
        // record the test is true, and the caller gets an empty list, not nullopt.
        if (std::ranges::all_of(sounds, [](const auto& sound) { return sound.samples.has_value(); }))
            keys = Keep(selected, std::move(sounds));
    }
    // Ends the turn before the answer, so that a load started from the callback need not wait for
    // this one.
    runningLoad.reset();
    if (soundsAssetsLoaded)
        soundsAssetsLoaded(keys);
}

void AssetBundleSoundLoader::Unload(const LoadedSoundKeys& soundsAssetsToUnload)
{
    if (!soundsAssetsToUnload)
        return Log::Warning("List of keys of sounds assets to unload is empty.");
    std::size_t unloaded = 0;
    // A key that is not loaded adds 0, and is mentioned only if no other was found either.
    for (const std::string& key : *soundsAssetsToUnload)
        unloaded += loadedAudioClips.erase(key);
    if (unloaded == 0)
        Log::Warning("No sounds to unload!");
}

// Null for an unknown key, and also for a kept one without samples. The loader still owns the
// clip, so the pointer is good only until Unload takes the key.
Engine::AudioClip* AssetBundleSoundLoader::Find(const std::string& key) const
{
    const auto found = loadedAudioClips.find(key);
    return found == loadedAudioClips.end() ? nullptr : found->second.get();
}

std::string AssetBundleSoundLoader::AlreadyLoadedAmong(const Records& records) const
{
    std::string keys;
    for (const SoundData& record : records) {
        if (loadedAudioClips.contains(record.key))
            keys += (keys.empty() ? "" : ", ") + record.key;
    }
    return keys;
}

// Needs one sound for each record, in the same order.
std::vector<std::string> AssetBundleSoundLoader::Keep(const Records& records, Sounds sounds)
{
    std::vector<std::string> keys;
    for (std::size_t i = 0; i < records.size(); i++) {
        auto& samples = sounds[i].samples;
        loadedAudioClips.emplace(
            records[i].key, samples ? std::make_unique<Engine::AudioClip>(std::move(*samples)) : nullptr);
        keys.push_back(records[i].key);
    }
    return keys;
}

} // namespace Halvern::Audio
