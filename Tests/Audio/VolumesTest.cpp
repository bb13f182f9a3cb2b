/*
 * Checks how loud a sound ends up and how mutes behave over time. The level heard is the product
 * of the sound's own volume and the global, type and tag volumes, with fades and mutes on top.
 * Settings are made through Audio(), time is moved with world, and Restart() shows which of them
 * are saved. The mutes in SavedMutes go through the same steps in several tests, and each pass has
 * to leave the sound "long" audible for the next. The last test builds Volumes directly from a
 * config.
 */
#include "AudioRun.h"

namespace Halvern::Audio {
namespace {

using Volume = AudioRun;
using Mute = void (*)(bool isMuted, float fadeTime);

// Each of them reaches the sound "long".
const Mute SavedMutes[] = {
    [](bool isMuted, float time) { Core::Audio()->SetMute(isMuted, time); },
    [](bool isMuted, float time) { Core::Audio()->SetMute(isMuted, SoundType::Music, time); },
    [](bool isMuted, float time) { Core::Audio()->SetMute(isMuted, "radio", time); },
};

// Asks about the same three mutes that SavedMutes can set, so one check serves whichever of them
// is under test.
bool IsAnyMuteSet()
{
    return Core::Audio()->IsMuted() || Core::Audio()->IsMuted(SoundType::Music) || Core::Audio()->IsMuted("radio");
}

} // namespace

TEST_F(Volume, IsTheProductOfItsFactorsWhichSurviveARestart)
{
    const auto music = Audio().Play("long");
    const auto effect = Audio().Play("a");
    // Volumes are held between 0 and 1: the 2 counts as 1, so 0.8 stays 0.8, and the -1 is read
    // back as 0 at the end of the test.
    Audio().SetVolume(2);
    Audio().SetVolume(-1, SoundType::Voice);
    EXPECT_EQ(Heard(music), 0.8f);
    Audio().SetVolume(0.5f);
    // A value that is not a number is ignored and the 0.5 stays: 0.8 * 0.5 * 0.25 = 0.1.
    Audio().SetVolume(std::nanf(""));
    Audio().SetVolume(0.25f, SoundType::Music);
    EXPECT_FLOAT_EQ(Heard(music), 0.1f);
    Audio().SetVolume(0.5f, "radio"); // Its own volume too.
    // The tag's 0.5 counts twice, as a factor and in place of the sound's own 0.8: 0.5 * 0.25 *
    // 0.5 * 0.5 = 0.03125.
    EXPECT_FLOAT_EQ(Heard(music), 0.03125f);
    EXPECT_EQ(Heard(effect), 0.5f);

    Restart();
    // A newly started sound has its own 0.8 again, while the three saved factors remain: 0.8 * 0.5
    // * 0.25 * 0.5 = 0.05.
    EXPECT_FLOAT_EQ(Heard(Audio().Play("long")), 0.05f);
    EXPECT_EQ(Audio().GetVolume(SoundType::Voice), 0);
}

TEST_F(Volume, AMuteFadesOutIsSavedAndFadesInFromSilence)
{
    for (const Mute mute : SavedMutes) {
        auto music = Audio().Play("long");
        mute(true, 1);
        world.Run(0.5s);
        EXPECT_NEAR(Heard(music), 0.4, 0.02);
        // The mute counts as set only when its fade has finished, although half of the loudness is
        // already gone.
        EXPECT_FALSE(IsAnyMuteSet());
        world.Run(0.6s);
        // Muting silences what is heard and leaves the sound's own volume as it was.
        EXPECT_EQ(music->Volume(), 0.8f);

        Restart();
        EXPECT_TRUE(IsAnyMuteSet());
        music = Audio().Play("long");
        EXPECT_EQ(Heard(music), 0);
        mute(false, 1);
        world.Run(0.5s);
        EXPECT_NEAR(Heard(music), 0.4, 0.02);
        world.Run(0.6s);
        EXPECT_EQ(Heard(music), 0.8f);
    }
}

TEST_F(Volume, UnmutingEndsAFadeOutAndSoDoesARestart)
{
    for (const Mute mute : SavedMutes) {
        const auto music = Audio().Play("long");
        mute(true, 1);
        world.Run(0.5s);
        // Unmuting without a fade has to drop the running fade-out as well. Otherwise the fade
        // would reach silence during the second that follows.
        mute(false, 0);
        EXPECT_EQ(Heard(music), 0.8f);
        world.Run(1s);
        EXPECT_EQ(Heard(music), 0.8f);

        mute(true, 1);
        world.Run(0.5s);
        // A mute is saved when its fade ends, so one broken off by a restart leaves no trace.
        Restart();
        EXPECT_EQ(Heard(Audio().Play("long")), 0.8f);
    }
}

TEST_F(Volume, ALongFrameMovesAFadeOnlyThreeFramesWorth)
{
    const auto music = Audio().Play("long");
    world.SetFrameSeconds(0.3);
    world.RunFrames(1);
    // The fade takes its first step inside SetMute. The frame of 0.3 s counts as 0.05 s only,
    // three frames at sixty a second, so 0.95 is left instead of 0.7.
    Audio().SetMute(true, 1.0f);
    EXPECT_FLOAT_EQ(Heard(music), 0.8f * 0.95f);
}

TEST_F(Volume, MutesAreToldWhenTheyChangeAndThoseOfTagsAlways)
{
    std::string told;
    Engine::Subscriptions subscriptions;
    Audio().MutedAllAudio().Subscribe(subscriptions, [&](bool isMuted) { told += isMuted ? "A" : "a"; });
    Audio().MutedAudioType().Subscribe(subscriptions, [&](SoundType, bool isMuted) { told += isMuted ? "M" : "m"; });
    Audio().MutedAudioWithTag().Subscribe(subscriptions, [&](auto&, bool isMuted) { told += isMuted ? "T" : "t"; });
    for (const Mute mute : SavedMutes) {
        // The second false changes nothing. The global and the type mute keep quiet about it,
        // while the tag's mute is told again.
        for (const bool isMuted : {true, false, false})
            mute(isMuted, 0);
        mute(true, 0.1f);
        world.Run(0.2s);
    }
    // The first two give "AaA" and "MmM", whose last letter comes from the faded mute. The tag
    // gives "Ttt": its faded mute adds no letter.
    EXPECT_EQ(told, "AaAMmMTtt");
}

TEST_F(Volume, TheTemporaryMuteLastsUntilItsLastHolderLetsGo)
{
    const auto music = Audio().Play("long");
    // Holders are counted. The first false finds none and must not count below zero; two join and
    // one leaves, so one still holds the mute.
    for (const bool mute : {false, true, true, false})
        Audio().SetTemporaryMute(mute, 1);
    world.Run(1.1s);
    EXPECT_TRUE(Audio().IsMuted());
    EXPECT_EQ(Heard(music), 0);
    Audio().SetTemporaryMute(false, 1);
    world.Run(0.5s);
    // The mute is over as soon as its last holder lets go, while the sound is still fading in.
    EXPECT_FALSE(Audio().IsMuted());
    EXPECT_NEAR(Heard(music), 0.4, 0.02);
}

TEST_F(Volume, ATypeWithoutADefaultIsReportedAndLoud)
{
    AudioConfigNode config;
    // Music has no entry and falls back to full volume with a log message. The 1e30 for Voice is
    // cut down to 1.
    config.defaultSoundsTypesVolumes = {{SoundType::Sfx, 0.5f}, {SoundType::Voice, 1e30f}};
    config.sfxVolumeConfigurationKey = "effects";
    config.musicVolumeConfigurationKey = "tunes";
    Volumes volumes(config, [] { });
    EXPECT_TRUE(world.HasLogged("no default volume for the sound type 'Music'"));
    EXPECT_EQ(volumes.LevelOf(SoundType::Music, ""), 1);
    EXPECT_EQ(volumes.LevelOf(SoundType::Sfx, ""), 0.5f);
    EXPECT_EQ(volumes.LevelOf(SoundType::Voice, ""), 1);
}

} // namespace Halvern::Audio
