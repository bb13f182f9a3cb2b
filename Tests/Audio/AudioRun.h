/*
 * Runs the audio and data services on small sounds made on the spot. The constructor describes the
 * types and writes the sounds and the configuration before it first asks for the audio service.
 * The static accessors reach through Core each time, so they find the new services after Restart.
 * Listen counts on 50 frames a second, so that 10 frames last as long as a clip of 0.2 s.
 */
#pragma once

#include "Audio/AudioService.h"
#include "Audio/Describe.h"
#include "Core/Configuration/Config.h"
#include "Core/Describe.h"
#include "Core/Services/Core.h"
#include "Data/Describe.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdint>
#include <string>

namespace Halvern::Audio {

using namespace std::chrono_literals;
using namespace Configuration;

// A WAV file that holds half of the full level.
inline std::string WaveOf(double seconds)
{
    constexpr std::uint32_t Rate = 1000;
    // Two bytes a sample: 0.2 s make 200 samples or 400 bytes.
    const auto size = 2 * static_cast<std::uint32_t>(seconds * Rate);
    // Copies the bytes as they lie in memory, which is the order WAV wants only on a little-endian
    // machine.
    const auto bytes = [](std::uint32_t value) { return std::string(reinterpret_cast<const char*>(&value), 4); };
    // Two 16-bit fields share one value where they adjoin: 0x10001 is PCM with one channel,
    // 0x100002 is 2 bytes a frame with 16 bits a sample. Each sample is 0x4040 = 16448 of 32768,
    // about half.
    return "RIFF" + bytes(36 + size) + "WAVEfmt " + bytes(16) + bytes(0x10001) + bytes(Rate) + bytes(2 * Rate)
        + bytes(0x100002) + "data" + bytes(size) + std::string(size, '\x40');
}

// The audio and data services running, with three sounds of 0.2 s ("a", "b", "c"), one without a file ("lost") and one
// of a minute ("long").
class AudioRun : public testing::Test {
protected:
    AudioRun()
    {
        DescribeCore(Engine::Types::Registry());
        DescribeData(Engine::Types::Registry());
        DescribeAudio(Engine::Types::Registry());
        TestFolders::Write(folders.content / "Short.wav", WaveOf(0.2));
        TestFolders::Write(folders.content / "Long.wav", WaveOf(60));
        TestFolders::Write(folders.content / "Core/config.json", R"({"audio": {"soundsData": [
            {"key": "a", "pathToAudioFile": "Short"}, {"key": "b", "pathToAudioFile": "Short"},
            {"key": "c", "pathToAudioFile": "Short"}, {"key": "lost", "pathToAudioFile": "Nowhere"},
            {"key": "long", "pathToAudioFile": "Long", "type": "Music", "tag": "radio",
             "soundPlaybackData": {"defaultVolume": 0.8}}]}})");
        Audio();
        world.RunFrames(2);
    }

    static IAudioService& Audio() { return *Core::Audio(); }
    static AudioService& Service() { return dynamic_cast<AudioService&>(Audio()); }
    static AudioConfigNode& Settings() { return *Core::Config().GetConfigNode<AudioConfigNode>(); }
    // Needs a handle that is not null; a source of another type throws std::bad_cast.
    static CoreAudioSource& Inside(const SoundHandle& handle) { return dynamic_cast<CoreAudioSource&>(*handle); }
    static float Heard(const SoundHandle& handle) { return Inside(handle).EngineSource()->volume; }

    static SoundGroupData& AddGroup(std::string key, std::vector<std::string> members,
        SequenceOfPlay sequence = SequenceOfPlay::PlayAllSoundsOneByOne)
    {
        // Adding another group can move the elements, so finish with the reference before that.
        return Settings().soundGroupsData.emplace_back(SoundGroupData{std::move(key), {std::move(members)}, sequence});
    }

    // The key of the clip that plays at each fifth of a second.
    std::string Listen(const SoundHandle& handle, int clips)
    {
        std::string keys;
        for (int i = 0; i < clips && handle->IsPlaying(); i++) {
            keys += handle->Key();
            // The first step of 0.3 s leads to the middle of the second clip and the later ones of
            // 0.2 s to the middle of the next, away from the changes. A handle that stops early
            // gives fewer keys.
            world.RunFrames(i == 0 ? 15 : 10);
        }
        return keys;
    }

    void Restart()
    {
        // The data service saves when the application pauses.
        Engine::World::Current().Pause(true);
        Engine::World::Current().Pause(false);
        Core::Deinitialize([] { Core::Initialize(); });
        world.RunFrames(10);
        ASSERT_TRUE(Core::IsInitialized());
    }

    static void ExpectNothingInUse()
    {
        EXPECT_THAT(Service().Registry(), testing::IsEmpty());
        EXPECT_EQ(Service().SourcePool().Active(), 0);
        EXPECT_EQ(Service().StagePropPool().Active(), 0);
        EXPECT_THAT(Service().StagePropPool().ObjectsInUse(), testing::IsEmpty());
    }

    TestWorld world;
    TestFolders folders;
};

} // namespace Halvern::Audio
