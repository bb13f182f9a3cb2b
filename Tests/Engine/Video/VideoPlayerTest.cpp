/*
 * Plays short films in a test world and checks that pictures, sound and end of film come at the
 * right time. Two of the films are built here byte by byte and written to a test folder, so that
 * brightness and length are known exactly; the looping test with sound uses a film from the
 * resources. The last test needs no player and reads the sound straight from the film.
 */
#include "Engine/Video/VideoPlayer.h"

#include "Engine/Names.h"
#include "Engine/Sound/AudioSource.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Engine;
using namespace std::chrono_literals;
using namespace std::string_literals;

namespace {

// Ten frames in a second, each brighter than the one before.
std::string FilmOfTenFrames()
{
    std::string film = "YUV4MPEG2 W16 H8 F10:1 Ip A1:1 C420jpeg\n";
    // The brightness goes from 16 to 196 in steps of 20. After its 128 bytes come two colour
    // planes of 8 by 4, all at the neutral 128, so the pictures are grey.
    for (int frame = 0; frame < 10; frame++)
        film += "FRAME\n" + std::string(16 * 8, static_cast<char>(16 + frame * 20)) + std::string(2 * 8 * 4, '\x80');
    return film;
}

// Of a WebM file.
std::string Element(const std::string& id, const std::string& content)
{
    // The size is written in four bytes, of which only the last two are filled from it, so the
    // content must stay below 65536 bytes.
    const auto size = content.size();
    return id + "\x10"s + '\0' + static_cast<char>(size >> 8) + static_cast<char>(size) + content;
}

// Without pictures, and with six seconds of silence, whose last moment has half the rate.
std::string FilmWhoseSoundChanges()
{
    std::string frames;
    // Frames follow each other every 24 ms. The first 250 fill 6000 ms at 48000 Hz, and the last
    // four have the other rate.
    for (int frame = 0; frame < 254; frame++) {
        const int milliseconds = frame * 24;
        const std::string place{'\x82', static_cast<char>(milliseconds >> 8), static_cast<char>(milliseconds), '\0'};
        const std::string header = frame < 250 ? "\xFF\xFB\x14\xC0" : "\xFF\xF3\x44\xC0"; // 48000 Hz, 24000 Hz.
        frames += Element("\xA3", place + header + std::string(92, '\0'));
    }
    const auto track = [](const char* number, const char* codec, const std::string& more) {
        return Element("\xAE", Element("\xD7", number) + Element("\x83", number) + Element("\x86", codec) + more);
    };
    const std::string size = Element("\xE0", Element("\xB0", "\x10") + Element("\xBA", "\x10"));
    // The picture track has a size but no frames; all the frames above belong to track 2, the
    // sound.
    const std::string tracks = track("\1", "V_VP8", size) + track("\2", "A_MPEG/L3", "");
    return Element("\x1A\x45\xDF\xA3", Element("\x42\x82", "webm"))
        + Element("\x18\x53\x80\x67",
            Element("\x16\x54\xAE\x6B", tracks) + Element("\x1F\x43\xB6\x75", Element("\xE7", "\0"s) + frames));
}

} // namespace

TEST(VideoPlayer, ShowsEachFrameAtItsTimeWhileTheGameStandsStill)
{
    TestWorld world;
    const TestFolders folders;
    const auto file = folders.persistent / "film.y4m";
    TestFolders::Write(file, FilmOfTenFrames());
    Texture texture;
    auto& player = SceneObject::Create("Player").AddComponent<VideoPlayer>();
    player.target = texture;
    int ends = 0;
    player.Listen(player.LoopPointReached(), [&] { ends++; });
    // The game's time stands still from here on, so a player that followed it would never leave
    // the first frame.
    Clock::SetTimeScale(0);

    ASSERT_TRUE(player.Play(file.string()));
    world.Run(0.35s);
    ASSERT_EQ(texture.Width(), 16);
    ASSERT_EQ(texture.Height(), 8);
    // After 0.35 s frame 3 is showing. Its brightness of 76 becomes (76 - 16) * 255 / 219, about
    // 69.9, as video black is 16 and white 235.
    EXPECT_NEAR(texture.Pixels()[0], 3 * 23.3, 3);
    world.Run(0.5s);
    EXPECT_NEAR(texture.Pixels()[0], 8 * 23.3, 3);
    EXPECT_EQ(ends, 0);
    world.Run(0.3s);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(player.IsPlaying());

    player.isLooping = true;
    player.Play(file.string());
    // The loop point is passed after 1 s and 2 s, which makes 3 ends with the earlier one. At 2.3
    // s frame 3 is showing again, at about 70.
    world.Run(2.3s);
    EXPECT_EQ(ends, 3);
    EXPECT_TRUE(player.IsPlaying());
    EXPECT_LT(texture.Pixels()[0], 80);

    TestFolders::Write(file, "no video");
    world.ExpectProblem("is no video that can be played.");
    EXPECT_FALSE(player.Play(file.string()));
}

TEST(VideoPlayer, ItsSoundStaysWithThePictures)
{
    TestWorld world;
    const std::string film =
        Resources::Locate("CrossPromo/KiteSeason/Film", {".mp4"}).value().string(); // Five seconds.
    SceneObject& screen = SceneObject::Create("Screen");
    auto& sound = screen.AddComponent<AudioSource>();
    auto& player = screen.AddComponent<VideoPlayer>();
    player.isLooping = true;
    ASSERT_TRUE(player.Play(film));
    world.Run(1s);
    // An AudioSource on the same object is not enough: it stays silent until the player is given
    // it as its sound.
    EXPECT_FALSE(sound.IsPlaying());

    player.sound = sound;
    player.Play(film);
    world.Run(1s);
    EXPECT_NEAR(sound.Time(), 1, 0.1);
    World::Current().Pause(true); // The window is minimised.
    // Time goes on in held frames, and the sound must not be left behind: it moves from 1 s to
    // about 3 s.
    for (int frame = 0; frame < 100; frame++)
        World::Current().RunHeldFrame({});
    World::Current().Pause(false);
    world.RunFrames(2);
    EXPECT_NEAR(sound.Time(), 3, 0.1);
    // 3 s and 3 s more make 6 s, which is 1 s into the second round of a film of five.
    world.Run(3s);
    EXPECT_NEAR(sound.Time(), 1, 0.1) << "From the beginning with the pictures.";
    player.Stop();
    EXPECT_FALSE(sound.IsPlaying());
}

TEST(Film, ItsSoundKeepsItsRateUpToAChange)
{
    TestWorld world;
    const TestFolders folders;
    const auto file = folders.persistent / "film.webm";
    TestFolders::Write(file, FilmWhoseSoundChanges());
    const SoundSamples sound = Film::Open(file.string())->Sound();
    EXPECT_EQ(sound.rate, 48000);
    EXPECT_NEAR(static_cast<double>(sound.values.size()) / sound.channels / sound.rate, 6, 0.1);
}
