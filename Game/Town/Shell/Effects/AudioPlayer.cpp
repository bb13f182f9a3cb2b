/*
 * Plays a clip through an audio source that is made at the first call and used again afterwards.
 * Play sets the source up, stops whatever it was doing and starts a routine that waits for the
 * delay before it sounds. Stop ends both the waiting and the sound.
 */
#include "Game/Town/Shell/Effects/AudioPlayer.h"

#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Settings.h"

namespace {

constexpr float Earshot = 40; // Metres.

Routine PlayAfter(Ref<AudioSource> source, float seconds)
{
    if (seconds > 0)
        co_await Seconds(seconds);
    source->Play();
}

} // namespace

void AudioEntity::Play(SceneObject& parent)
{
    // A loop would miss the moment in which sound is switched on again; the mixer is silent until then.
    if (!loop && !Settings::AudioEnabled())
        return;
    // Clip, loop and audio3D are read only here, so changing them after the source was made does
    // nothing. Volume and delay are read at each play.
    if (!audioSource) {
        audioSource = parent.AddComponent<AudioSource>();
        audioSource->clip = clip;
        audioSource->loops = loop;
        if (audio3D) {
            audioSource->spatialBlend = 1;
            audioSource->rollOff = Engine::RollOff::Linear;
            audioSource->farDistance = Earshot;
        }
    }
    if (volume >= 0)
        audioSource->volume = volume;
    // Ends an earlier play that may still be waiting, so that two calls within the delay sound
    // once. It also clears playsWhenEnabled, so it has to come before the next line.
    Stop();
    audioSource->playsWhenEnabled = loop;
    waiting = audioSource->StartRoutine(PlayAfter(audioSource, delay));
}

void AudioEntity::Stop()
{
    // Without this a play whose delay is still running would start the source after it was
    // stopped.
    waiting.Stop();
    if (!audioSource)
        return;
    audioSource->playsWhenEnabled = false;
    audioSource->Stop();
}

void AudioPlayer::OnStart()
{
    if (playAutomatically)
        PlayAudio();
}

void DescribeAudioPlayer(Engine::Types& types)
{
    types.Add<AudioEntity>("AudioEntity")
        .Field("clip", &AudioEntity::clip)
        .Field("delay", &AudioEntity::delay)
        .Field("loop", &AudioEntity::loop)
        .Field("audio3D", &AudioEntity::audio3D)
        .Field("volume", &AudioEntity::volume);
    types.Add<AudioPlayer>("AudioPlayer")
        .Base<Component>()
        .Field("audioEntity", &AudioPlayer::audioEntity)
        .Field("playAutomatically", &AudioPlayer::playAutomatically)
        .Operation("PlayAudio", &AudioPlayer::PlayAudio);
}
