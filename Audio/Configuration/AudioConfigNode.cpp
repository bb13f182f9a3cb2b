/*
 * Answers a key with the sound records to play for it, and names the configuration types and their
 * fields for the type registry. GetSoundData tries the groups first and then the single sounds;
 * the audio service wraps the records it gets in a playlist. The results are copies, so the group
 * settings written into them never reach the node. MergeTo appends a further set of sounds and
 * groups, on which the same lookup order then works.
 */
#include "Audio/Configuration/AudioConfigNode.h"

#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <iterator>

namespace Halvern::Audio {

using namespace Configuration;

namespace {

void LogUnknown(const std::string& key)
{
    Log::ErrorFormat("There is no sound with a key: '{0}' in the Audio Config Node.", key);
}

std::vector<SoundData> MembersOf(const SoundGroupData& group, const std::vector<SoundData>& sounds)
{
    // Keeps the order of the group's keys, and a key listed twice gives two records. With keys a,
    // x and b and no sound x, the result is a and b with one logged error; a group whose keys are
    // all unknown gives an empty list.
    std::vector<SoundData> members;
    for (const std::string& key : group.soundsKeys.keys) {
        // Takes the first record with the key, where a direct lookup in GetSoundData takes all of
        // them.
        const auto sound = std::ranges::find(sounds, key, &SoundData::key);
        if (sound == sounds.end()) {
            LogUnknown(key);
            continue;
        }
        SoundData& member = members.emplace_back(*sound);
        // The order of play and the loop come from the group in every case, the playback data only
        // when the group overrides it. The group's loop has its own flag, apart from the loop in
        // soundPlaybackData.
        member.sequenceOfPlay = group.sequenceOfPlay;
        member.inLoopedGroup = group.loop;
        if (group.overridePlaybackDataForSounds)
            member.soundPlaybackData = group.soundPlaybackData;
    }
    return members;
}

} // namespace

std::vector<SoundData> AudioConfigNode::GetSoundData(const std::string& key) const
{
    // A group hides the sounds that share its key, and the first of several groups with one key
    // wins.
    const auto group = std::ranges::find(soundGroupsData, key, &SoundGroupData::groupKey);
    if (group != soundGroupsData.end())
        return MembersOf(*group, soundsData);
    std::vector<SoundData> found;
    // Several records may share a key, so two named step are both returned, in the node's order
    // and with their own settings.
    std::ranges::copy_if(
        soundsData, std::back_inserter(found), [&](const SoundData& sound) { return sound.key == key; });
    // Only a key that is neither a group nor a sound is reported here; the caller gets an empty
    // list, and CreateHandle then gives no handle.
    if (found.empty())
        LogUnknown(key);
    return found;
}

void AudioConfigNodeExtension::MergeTo(AudioConfigNode& node) const
{
    // Order matters to GetSoundData: an appended group whose key is already used by a group is not
    // found, while an appended sound adds a further record to a direct lookup.
    std::ranges::copy(soundsData, std::back_inserter(node.soundsData));
    std::ranges::copy(soundGroupsData, std::back_inserter(node.soundGroupsData));
}

void DescribeConfiguration(Engine::Types& types)
{
    const std::string space = "Halvern.Audio.Configuration.";
    // A field has to be named in these lists to be registered, so a member added to a struct needs
    // a line here too.
    types.AddEnumeration<SoundType>(
        "Halvern.Audio.SoundType", {{"Sfx", SoundType::Sfx}, {"Music", SoundType::Music}, {"Voice", SoundType::Voice}});
    types.AddEnumeration<SequenceOfPlay>(space + "SequenceOfPlay",
        {{"PlayOneRandomSound", SequenceOfPlay::PlayOneRandomSound},
            {"PlayAllSoundsRandomlyOneByOne", SequenceOfPlay::PlayAllSoundsRandomlyOneByOne},
            {"PlayOneSound", SequenceOfPlay::PlayOneSound},
            {"PlayAllSoundsOneByOne", SequenceOfPlay::PlayAllSoundsOneByOne}});
    types.Add<SoundTypeVolume>(space + "SoundTypeVolume")
        .Field("type", &SoundTypeVolume::type)
        .Field("volume", &SoundTypeVolume::volume);
    types.Add<SoundPlaybackData>(space + "SoundPlaybackData")
        .Field("bypassEffects", &SoundPlaybackData::bypassEffects)
        .Field("bypassListenerEffects", &SoundPlaybackData::bypassListenerEffects)
        .Field("bypassReverbZones", &SoundPlaybackData::bypassReverbZones)
        .Field("defaultPitch", &SoundPlaybackData::defaultPitch)
        .Field("defaultVolume", &SoundPlaybackData::defaultVolume)
        .Field("dopplerLevel", &SoundPlaybackData::dopplerLevel)
        .Field("loop", &SoundPlaybackData::loop)
        .Field("maxDistance", &SoundPlaybackData::maxDistance)
        .Field("minDistance", &SoundPlaybackData::minDistance)
        .Field("priority", &SoundPlaybackData::priority)
        .Field("reverbZoneMix", &SoundPlaybackData::reverbZoneMix)
        .Field("roloffMode", &SoundPlaybackData::roloffMode)
        .Field("spatialBlend", &SoundPlaybackData::spatialBlend)
        .Field("spread", &SoundPlaybackData::spread)
        .Field("stereoPan", &SoundPlaybackData::stereoPan);
    types.Add<SoundData>(space + "SoundData")
        .Field("key", &SoundData::key)
        .Field("pathToAudioFile", &SoundData::pathToAudioFile)
        .Field("sequenceOfPlay", &SoundData::sequenceOfPlay)
        .Field("soundPlaybackData", &SoundData::soundPlaybackData)
        .Field("soundSource", &SoundData::soundSource)
        .Field("tag", &SoundData::tag)
        .Field("type", &SoundData::type)
        .Field("inLoopedGroup", &SoundData::inLoopedGroup);
    types.Add<SoundGroupSoundsKeys>(space + "SoundGroupSoundsKeys").Field("keys", &SoundGroupSoundsKeys::keys);
    types.Add<SoundGroupData>(space + "SoundGroupData")
        .Field("groupKey", &SoundGroupData::groupKey)
        .Field("overridePlaybackDataForSounds", &SoundGroupData::overridePlaybackDataForSounds)
        .Field("sequenceOfPlay", &SoundGroupData::sequenceOfPlay)
        .Field("loop", &SoundGroupData::loop)
        .Field("soundPlaybackData", &SoundGroupData::soundPlaybackData)
        .Field("soundsKeys", &SoundGroupData::soundsKeys);
    types.Add<AudioConfigNode>(space + "AudioConfigNode")
        .Base<ConfigNode>()
        .Field("audio3DPoolSize", &AudioConfigNode::audio3DPoolSize)
        .Field("audioSourcePoolSize", &AudioConfigNode::audioSourcePoolSize)
        .Field("defaultMasterVolume", &AudioConfigNode::defaultMasterVolume)
        .Field("defaultSoundsTypesVolumes", &AudioConfigNode::defaultSoundsTypesVolumes)
        .Field("disableDataServiceWarning", &AudioConfigNode::disableDataServiceWarning)
        .Field("maximumFadeStepInFrames", &AudioConfigNode::maximumFadeStepInFrames)
        .Field("masterVolumeConfigurationKey", &AudioConfigNode::masterVolumeConfigurationKey)
        .Field("musicVolumeConfigurationKey", &AudioConfigNode::musicVolumeConfigurationKey)
        .Field("predefinedSounds", &AudioConfigNode::predefinedSounds)
        .Field("sfxVolumeConfigurationKey", &AudioConfigNode::sfxVolumeConfigurationKey)
        .Field("soundGroupsData", &AudioConfigNode::soundGroupsData)
        .Field("soundsData", &AudioConfigNode::soundsData)
        .Field("voiceVolumeConfigurationKey", &AudioConfigNode::voiceVolumeConfigurationKey);
    types.Add<AudioConfigNodeExtension>(space + "AudioConfigNodeExtension")
        .Field("soundGroupsData", &AudioConfigNodeExtension::soundGroupsData)
        .Field("soundsData", &AudioConfigNodeExtension::soundsData);
}

} // namespace Halvern::Audio
