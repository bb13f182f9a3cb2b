/*
 * Plays generated tones in a test world and checks what the mixer makes of them. Tone builds the
 * clip, CreateSource starts it, and Record lets the mixer write a sound file while the world runs
 * and reads that file back. Hear boils the record down to one peak for each side, which the tests
 * compare with numbers worked out from distance, direction, pan and volume. Other tests look at a
 * source's own time, or hand raw bytes to the clip's reader.
 */
#include "Engine/Names.h"
#include "Engine/Sound/AudioListener.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Sound/Mixer.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <numbers>

using namespace Engine;
using namespace std::chrono_literals;

namespace {

// Half as loud as can be.
AudioClip& Tone(double seconds, int rate = 44100, int channels = 1)
{
    // 16384 is half of 32768, by which Hear divides, so an unchanged tone is heard as 0.5. At the
    // usual rate 441 Hz takes 100 samples a turn, and sample 25 hits the peak exactly.
    SoundSamples samples{.channels = channels, .rate = rate};
    for (int i = 0; i < static_cast<int>(seconds * rate); i++)
        samples.values.insert(samples.values.end(), static_cast<std::size_t>(channels),
            static_cast<std::int16_t>(16384 * std::sin(2 * std::numbers::pi * 441 * i / rate)));
    return Resources::Keep(std::make_unique<AudioClip>(std::move(samples)));
}

// Left and right in turns, while the world runs.
std::vector<std::int16_t> Record(TestWorld& world, std::chrono::duration<double> time)
{
    const std::string file = std::filesystem::temp_directory_path() / ("Hear" + std::to_string(getpid()) + ".wav");
    EXPECT_TRUE(Mixer::Current().RecordTo(file));
    world.Run(time);
    Mixer::Current().RecordTo("");
    std::ifstream stream(file, std::ios::binary);
    const auto heard = AudioClip::Read(file, {std::istreambuf_iterator<char>(stream), {}});
    std::filesystem::remove(file);
    EXPECT_NEAR(heard->Length(), time.count(), 1e-9);
    return heard->Samples()->values;
}

// The largest value of left and right.
Voice::Loudness Hear(TestWorld& world, std::chrono::duration<double> time)
{
    Voice::Loudness largest;
    const auto values = Record(world, time);
    for (std::size_t i = 0; i < values.size(); i += 2) {
        largest.left = std::max(largest.left, std::abs(values[i] / 32768.0f));
        largest.right = std::max(largest.right, std::abs(values[i + 1] / 32768.0f));
    }
    return largest;
}

AudioSource& CreateSource(AudioClip& clip)
{
    auto& source = SceneObject::Create("Source").AddComponent<AudioSource>();
    source.clip = clip;
    source.Play();
    return source;
}

} // namespace

TEST(Sound, LastsAsLongAsItsClip)
{
    // A clip of one second lasts 1 / pitch seconds, whatever its rate: 0.5 at pitch 2, and 2 at
    // pitch 0.5.
    struct Case {
        int rate;
        float pitch;
        double frameSeconds;
        double expected;
    };
    for (const auto& [rate, pitch, frameSeconds, expected] : {Case{48000, 1, 0.02, 1}, {44100, 1, 0.02, 1},
             {22050, 2, 0.02, 0.5}, {44100, 0.5f, 0.02, 2}, {44100, 1, 1.0 / 144, 1}}) {
        TestWorld world;
        world.SetFrameSeconds(frameSeconds);
        auto& source = CreateSource(Tone(1, rate));
        source.pitch = pitch;
        world.Run(std::chrono::duration<double>(expected / 2));
        // Time counts in the clip, so half way it is 0.5 at each pitch. It may be off by what one
        // frame plays.
        EXPECT_NEAR(source.Time(), 0.5, frameSeconds * pitch + 1e-6);
        // Stops one and a half frames before the end. The two frames after that lead half a frame
        // beyond it.
        world.Run(std::chrono::duration<double>(expected / 2 - 1.5 * frameSeconds));
        EXPECT_TRUE(source.IsPlaying());
        world.Run(std::chrono::duration<double>(2 * frameSeconds));
        EXPECT_FALSE(source.IsPlaying());
    }
}

TEST(Sound, StopsPausesLoopsAndGoesOnWhileGameTimeStands)
{
    TestWorld world;
    AudioSource& source = CreateSource(Tone(0.5));
    world.Run(0.2s);
    source.Pause();
    EXPECT_FALSE(source.IsPlaying());
    world.Run(1s);
    EXPECT_NEAR(source.Time(), 0.2, 1e-6);
    source.Resume();
    // A time scale of 0 does not hold the sound: five frames of 0.02 seconds take it from 0.2 to
    // 0.3.
    Clock::SetTimeScale(0);
    world.RunFrames(5);
    EXPECT_NEAR(source.Time(), 0.3, 1e-6);
    Clock::SetTimeScale(1);
    // Pausing the world does hold it, so the time stays at 0.3.
    World::Current().Pause(true);
    world.RunFrames(5);
    World::Current().Pause(false);
    EXPECT_NEAR(source.Time(), 0.3, 1e-6);

    source.loops = true;
    world.Run(0.5s);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_NEAR(source.Time(), 0.3, 1e-6);
    // Both tones begin together, so their peaks meet: 0.5 + 0.5 * 0.5 = 0.75. After 0.1 seconds
    // the short one is over.
    source.SetTime(0);
    source.PlayOnce(Tone(0.1), 0.5f);
    EXPECT_NEAR(Hear(world, 0.1s).left, 0.75f, 0.01f);
    EXPECT_NEAR(Hear(world, 0.1s).left, 0.5f, 0.01f);

    source.Object().SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    world.RunFrames(1);
    EXPECT_EQ(Hear(world, 0.1s).left, 0);
}

TEST(Sound, ManyAtOnceAreTurnedDownForAMomentAndNotCutOff)
{
    TestWorld world;
    AudioSource& source = CreateSource(Tone(2));
    for (int i = 0; i < 4; i++)
        source.PlayOnce(Tone(0.5));
    // Five tones in step add up to 2.5. A sine that high is beyond 1 for about 74 percent of the
    // time, which is what simple clipping would show.
    const auto values = Record(world, 0.5s);
    // Cut off, three quarters of them would lie at full level.
    EXPECT_LT(std::ranges::count_if(values, [](int value) { return std::abs(value) > 32700; }), std::ssize(values) / 8);
    EXPECT_GT(std::ranges::max(values), 32000);
    // Lets the turning down wear off. The four short tones are over then, and the long one has to
    // be back at its usual level.
    Record(world, 0.5s);
    EXPECT_NEAR(Hear(world, 0.1s).left, 0.5f, 0.01f);
}

TEST(Sound, ComesFromItsPlaceInTheWorld)
{
    TestWorld world;
    auto& listener = SceneObject::Create("Listener").AddComponent<AudioListener>().Object();
    AudioSource& source = CreateSource(Tone(60));
    source.nearDistance = 2;
    source.farDistance = 20;
    struct Case {
        Vector3 position;
        float turned;
        float blend;
        float left;
        float right;
    };
    // Up to nearDistance the tone keeps 0.5, then it falls as 2 / distance: 0.25 at 4. Beyond
    // farDistance it stays at 2 / 20, which gives 0.05. At 4 to the side the far ear gets a fifth
    // of the near one, at 1 still three fifths. A blend of 0.5 is the mean of both ways, as in
    // (0.5 + 0.05) / 2 = 0.275.
    for (const auto& [position, turned, blend, left, right] : {
             Case{{0, 0, 1}, 0, 1, 0.5f, 0.5f},
             {{0, 0, 4}, 0, 1, 0.25f, 0.25f},
             {{4, 0, 0}, 0, 1, 0.05f, 0.25f},
             {{-4, 0, 0}, 0, 1, 0.25f, 0.05f},
             {{-4, 0, 0}, 180, 1, 0.05f, 0.25f},
             {{0, 0, 4}, 90, 1, 0.25f, 0.05f},
             {{1, 0, 0}, 0, 1, 0.3f, 0.5f},
             {{0, 0, 200}, 0, 1, 0.05f, 0.05f},
             {{4, 0, 0}, 0, 0, 0.5f, 0.5f},
             {{4, 0, 0}, 0, 0.5f, 0.275f, 0.375f},
         }) {
        source.Object().SetPosition(position);
        source.spatialBlend = blend;
        listener.SetEulerAngles({0, turned, 0});
        world.RunFrames(1);
        const auto heard = Hear(world, 0.1s);
        EXPECT_NEAR(heard.left, left, 0.005f) << position.x << " " << position.z << " " << turned;
        EXPECT_NEAR(heard.right, right, 0.005f) << position.x << " " << position.z << " " << turned;
    }
    Mixer::Current().SetVolume(0.5f);
    EXPECT_NEAR(Hear(world, 0.1s).right, 0.1875f, 0.005f);
    DestroyNow(&listener);
    world.RunFrames(1);
    // Half of the tone is outside the world by its blend, and the volume halves that again: 0.5 *
    // 0.5 * 0.5.
    EXPECT_NEAR(Hear(world, 0.1s).right, 0.125f, 0.005f) << "Without ears only the part outside the world is left.";
}

TEST(Sound, IsAsLoudAsTheEarsAreNearButOnItsSideOfTheView)
{
    TestWorld world;
    auto& ears = SceneObject::Create("Ears").AddComponent<AudioListener>();
    ears.view = SceneObject::Create("Camera");
    AudioSource& source = CreateSource(Tone(60));
    source.spatialBlend = 1;
    source.Object().SetPosition({2, 0, 0});
    struct Case {
        Vector3 eye;
        float turned;
        float left;
        float right;
    };
    // The ears stay 2 away from the source, hence 0.25 for the louder side wherever the eye is. In
    // the last case the source is right of the ears but left of the eye, and the left side is the
    // louder one.
    for (const auto& [eye, turned, left, right] :
        {Case{{}, 180, 0.25f, 0.05f}, {{2, 0, -9}, 0, 0.25f, 0.25f}, {{4, 0, 0}, 0, 0.25f, 0.15f}}) {
        ears.view->SetPosition(eye);
        ears.view->SetEulerAngles({0, turned, 0});
        world.RunFrames(2);
        const auto heard = Hear(world, 0.1s);
        EXPECT_NEAR(heard.left, left, 0.005f) << eye.x << " " << turned;
        EXPECT_NEAR(heard.right, right, 0.005f) << eye.x << " " << turned;
    }
}

TEST(Sound, ASoundAtAPointLeavesNothingBehind)
{
    TestWorld world;
    SceneObject::Create("Listener").AddComponent<AudioListener>();
    const Ref<AudioSource> source = AudioSource::PlayAt(Tone(0.2), {0, 0, 5});
    world.Run(0.1s);
    ASSERT_TRUE(source);
    EXPECT_TRUE(source->IsPlaying());
    world.Run(0.14s);
    EXPECT_FALSE(source);
}

TEST(Sound, BeginsWhereItWasPutAndPlaysBackwards)
{
    TestWorld world;
    AudioSource& source = CreateSource(Tone(1));
    source.Stop();
    // Sample 22050 of 44100 is half a second in, so 0.2 seconds later it is at 0.7.
    source.SetTimeSamples(22050);
    source.Play();
    world.Run(0.2s);
    EXPECT_NEAR(source.Time(), 0.7, 1e-3);

    source.pitch = -1;
    // Played backwards it begins at the end: 1 - 0.2 = 0.8.
    source.Play();
    EXPECT_NEAR(Hear(world, 0.2s).left, 0.5, 0.3);
    EXPECT_NEAR(source.Time(), 0.8, 1e-3);
    source.loops = true;
    source.pitch = INFINITY; // Leaves it at the last one.
    // 0.8 - 1.1 is -0.3, which the loop wraps round to 0.7.
    world.Run(1.1s);
    EXPECT_NEAR(source.Time(), 0.7, 1e-3);
    source.loops = false;
    // Backwards a clip ends at its beginning, 0.7 seconds from here.
    world.Run(0.8s);
    EXPECT_FALSE(source.IsPlaying());
}

TEST(Sound, FollowsPanMuteLinearRollOffAndTheListenersPause)
{
    TestWorld world;
    SceneObject::Create("Ears").AddComponent<AudioListener>();
    AudioSource& source = CreateSource(Tone(10));
    const auto expectToHear = [&](float left, float right) {
        world.RunFrames(2);
        const auto heard = Hear(world, 0.1s);
        EXPECT_NEAR(heard.left, left, 0.01);
        EXPECT_NEAR(heard.right, right, 0.01);
    };
    source.stereoPan = -0.5f;
    expectToHear(0.5f, 0.25f);
    source.isMuted = true;
    expectToHear(0, 0);
    source.isMuted = false;
    Mixer::Current().SetListenerPaused(true);
    expectToHear(0, 0);
    source.ignoresListenerPause = true;
    source.spatialBlend = 1;
    source.rollOff = RollOff::Linear;
    // At 11 the source is half way between a near distance of 1 and 21, so 0.25 is left. The pan
    // set above no longer shows.
    source.farDistance = 21;
    source.Object().SetPosition({0, 0, 11});
    expectToHear(0.25f, 0.25f);
    source.Object().SetPosition({0, 0, 22});
    expectToHear(0, 0);
}

TEST(Sound, OnlyWhatMayPassesTheSilence)
{
    TestWorld world;
    CreateSource(Tone(10));
    AudioSource& source = CreateSource(Tone(10));
    Hold silence;
    silence.Take(Mixer::Current().Silence());
    world.RunFrames(2);
    EXPECT_EQ(Hear(world, 0.1s).left, 0);
    // Both sources play, but one alone may be heard: 0.5 and not 1.
    source.passesSilence = true;
    world.RunFrames(2);
    EXPECT_NEAR(Hear(world, 0.1s).left, 0.5f, 0.01f);
    Mixer::Current().SetVolume(0);
    EXPECT_EQ(Hear(world, 0.1s).left, 0) << "The player's own switch.";
}

TEST(Sound, TheSpectrumShowsTheTone)
{
    TestWorld world;
    // 100 bands of 220.5 Hz reach up to 22050 Hz. The tone of 441 Hz falls on band 2.
    float amplitudes[100];
    CreateSource(Tone(1)).GetSpectrum(amplitudes, 0);
    EXPECT_NEAR(amplitudes[2], 0.5, 0.01); // Each band is 220.5 Hz wide.
    EXPECT_NEAR(amplitudes[5], 0, 0.01);
}

TEST(Sound, FloatsAreScaledAndClipped)
{
    const float values[] = {0.5f, 1.2f, -3};
    std::string file("RIFF\x30\0\0\0WAVEfmt \x10\0\0\0\3\0\1\0\x40\x1f\0\0\0\x7d\0\0\4\0\x20\0data\x0c\0\0\0", 44);
    file.append(reinterpret_cast<const char*>(values), sizeof values);
    // 0.5 * 32768 is 16384, the other two lie outside the range and stop at its ends.
    EXPECT_EQ(AudioClip::Decode(file).samples.value().values, (std::vector<std::int16_t>{16384, 32767, -32768}));
}

TEST(Sound, AFileThatWouldFillTheMemoryIsRefused)
{
    const std::string header(
        "RIFF\xff\xff\xff\x7fWAVEfmt \x10\0\0\0\1\0\1\0\x40\x1f\0\0\x40\x1f\0\0\1\0\x08\0data\xff\xff\xff\x7f", 44);
    EXPECT_EQ(AudioClip::Decode(header + std::string(AudioClip::MostValues + 1, 'x')).problem, "it is too long");
}

TEST(Sound, BrokenFilesAreReported)
{
    TestWorld world;
    EXPECT_FALSE(AudioClip::Read("Sounds/Broken", "RIFF is not all"));
    EXPECT_TRUE(world.HasLogged("\"Sounds/Broken\" cannot be read"));
    EXPECT_FALSE(Mixer::Current().RecordTo("/nowhere/Sound.wav"));
    EXPECT_TRUE(world.HasLogged("\"/nowhere/Sound.wav\" cannot be written"));
}

TEST(Sound, TheSampleSceneTurnsLeftIntoRight)
{
    TestWorld world("Samples/Sound");
    EXPECT_TRUE(world.log.empty()) << world.log.front();
    const auto first = Hear(world, 2s);
    world.Run(2s);
    const auto last = Hear(world, 2s);
    EXPECT_GT(first.left, 1.5f * first.right);
    EXPECT_GT(last.right, 1.5f * last.left);
}
