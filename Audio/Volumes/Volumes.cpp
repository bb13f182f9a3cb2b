/*
 * Works out how loud a sound is as a product of channel levels: its type, the master, its tag and
 * a temporary mute. Each channel joins a saved volume and mute with a fade, and Watch ties all
 * three to one callback, so the owner hears of a change wherever it comes from. Channels of tags
 * are made when they are first asked for and are watched from then on.
 */
#include "Audio/Volumes/Volumes.h"

#include "Audio/Configuration/AudioConfigNode.h"
#include "Core/Logging/Log.h"
#include "Engine/Base/Maths.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Halvern::Audio {
namespace {

using Configuration::AudioConfigNode;

// Fades of types and tags drop to silence once the factor is at 0.05 or below. The master and the
// temporary mute keep the default of 0 and run down all the way.
constexpr float EndOfTypeAndTagFades = 0.05f;

float DefaultVolumeOf(SoundType type, const std::string& name, const AudioConfigNode& config)
{
    const auto& volumes = config.defaultSoundsTypesVolumes;
    const auto found = std::ranges::find(volumes, type, &Configuration::SoundTypeVolume::type);
    if (found != volumes.end())
        return found->volume;
    // A type that the configuration leaves out is logged and plays at full volume instead of
    // falling silent.
    Log::ErrorFormat("There is no default volume for the sound type '{0}' in the Audio Config Node.", name);
    return 1;
}

Channel ChannelOf(SoundType type, const std::string& name, const std::string& volumeKey, const AudioConfigNode& config)
{
    // The name becomes part of the key of the saved mute, so "Sfx" gives "AudioCoreSfxMute".
    // Another name would lead to another saved value.
    return {volumeKey, DefaultVolumeOf(type, name, config), "AudioCore" + name + "Mute", EndOfTypeAndTagFades};
}

} // namespace

Channel::Channel(const std::string& volumeKey, float defaultVolume, const std::string& muteKey, float silentAt)
    : volume(AudioProperties::GetPersistentFloatProperty(volumeKey, Engine::Clamp01(defaultVolume)))
    , mute(AudioProperties::GetPersistentBoolProperty(muteKey, false))
    , silentAt(silentAt)
{
}

void Channel::SetVolume(float value) const
{
    if (!std::isnan(value))
        volume->SetValue(Engine::Clamp01(value));
}

void Channel::SetMute(bool isMuted, FadePace pace)
{
    // The callback holds this channel's address, so a channel must not move while it fades. Its
    // Fade member cannot be copied, which keeps it in place.
    if (isMuted)
        return fade.Out(pace, silentAt, [this] { mute->SetValue(true); });
    // A mute that an earlier run has saved comes with a factor of 1.
    if (mute->Value())
        fade.Factor().SetValue(0);
    // This also stops a fade-out that is still under way, so its callback cannot set the mute
    // again later.
    fade.In(pace);
    mute->SetValue(false);
}

float Channel::Level() const
{
    // During a fade-out the mute is still off, so the falling factor is heard until the end.
    return mute->Value() ? 0 : volume->Value() * fade.Level();
}

Volumes::Volumes(const AudioConfigNode& config, std::function<void()> changed)
    : changed(std::move(changed))
    , master(config.masterVolumeConfigurationKey, config.defaultMasterVolume, "AudioCoreMute")
    , sfx(ChannelOf(SoundType::Sfx, "Sfx", config.sfxVolumeConfigurationKey, config))
    , music(ChannelOf(SoundType::Music, "Music", config.musicVolumeConfigurationKey, config))
    , voice(ChannelOf(SoundType::Voice, "Voice", config.voiceVolumeConfigurationKey, config))
{
    for (Channel* channel : {&master, &sfx, &music, &voice})
        Watch(*channel);
    // The member is named through this because the constructor's parameter of the same name has
    // already been moved from.
    temporaryMuteFade.Factor().ValueChanged().Subscribe(subscriptions, [this](float) { this->changed(); });
}

void Volumes::Watch(Channel& channel)
{
    // The parameter is generic so that one callback serves both the number and the yes-or-no
    // properties.
    const auto tell = [this](auto) { changed(); };
    channel.volume->ValueChanged().Subscribe(subscriptions, tell);
    channel.mute->ValueChanged().Subscribe(subscriptions, tell);
    channel.fade.Factor().ValueChanged().Subscribe(subscriptions, tell);
}

Channel& Volumes::OfType(SoundType type)
{
    if (type == SoundType::Music)
        return music;
    return type == SoundType::Voice ? voice : sfx;
}

Channel& Volumes::OfTag(const std::string& tag)
{
    if (const auto known = tags.find(tag); known != tags.end())
        return known->second;
    const std::string saved = "AudioTagProperty_" + tag;
    // The channel is built inside the map, since it cannot be copied. Entries of a std::map keep
    // their address as others are added, so the returned reference and the address held by a fade
    // stay valid.
    const auto added = tags.try_emplace(tag, saved + "_Volume", 1.0f, saved + "_Mute", EndOfTypeAndTagFades);
    Watch(added.first->second);
    return added.first->second;
}

void Volumes::SetTemporaryMute(bool mute, FadePace pace)
{
    // The state before the call is kept, so that a fade starts just when the lock flips. A second
    // mute does not restart the fade, and an unmute without a mute does not reach the semaphore.
    const bool wasMuted = IsTemporarilyMuted();
    if (mute)
        temporaryMuteSemaphore.Raise();
    else if (wasMuted)
        temporaryMuteSemaphore.Release();
    if (IsTemporarilyMuted() == wasMuted)
        return;
    if (mute)
        temporaryMuteFade.Out(pace);
    else
        temporaryMuteFade.In(pace);
}

float Volumes::LevelOf(SoundType type, const std::string& tag)
{
    // An empty tag counts as 1 and makes no channel. With a type at 0.5, a master at 0.8 and
    // nothing else turned down, the result is 0.4.
    const float ofTag = tag.empty() ? 1 : OfTag(tag).Level();
    return OfType(type).Level() * master.Level() * ofTag * temporaryMuteFade.Level();
}

} // namespace Halvern::Audio
