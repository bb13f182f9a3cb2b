/*
 * Checks the game's sounds from the keys in code and content through to the samples that are
 * mixed. One test gathers every key it can find in the sources and data files and plays it;
 * another reads the clips themselves and measures their level and their ends. The rest run a world
 * for a while and then look at what is heard or still playing: direction and distance, the
 * listener's view, muting, and the loops started by effects and by the audio wrapper. Tests that
 * play sounds start the services or launch the game beforehand.
 */
#include "Game/Base/Sounds.h"

#include "Audio/AudioService.h"
#include "Core/Configuration/Config.h"
#include "Core/Services/Core.h"
#include "Engine/Render/Camera.h"
#include "Engine/Sound/AudioListener.h"
#include "Engine/Sound/Mixer.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Effects/CoreAudioWrapper.h"
#include "GameWorld.h"
#include "Town/Vehicles/Machines/MachineYard.h"
#include "UI/Effects/Effect.h"
#include "UI/Effects/Effectors/PlaySoundEffector.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <regex>
#include <set>
#include <span>

using namespace std::chrono_literals;
using Engine::Resources;
using Halvern::Audio::Configuration::AudioConfigNode;

namespace {

std::filesystem::path ContentFolder()
{
    // Starts from a file known to exist and climbs two levels, from Sounds/Keys.json past Sounds
    // to the folder that holds it. If the file is not found, value() throws and the test ends
    // there.
    return Resources::Locate("Sounds/Keys", {".json"}).value().parent_path().parent_path();
}

// The quoted words in the rest of each place that begins with the mark, up to the first of the ending characters.
void CollectKeys(const std::string& text, const std::string& mark, const char* endings, std::set<std::string>& keys)
{
    // Only letters, digits and underscores count as a key, so a quoted text with a space or a
    // slash is passed over.
    static const std::regex quoted("\"(\\w+)\"");
    for (auto place = text.find(mark); place != std::string::npos; place = text.find(mark, place + 1)) {
        const auto begin = place + mark.size();
        // Without an ending character the search gives npos, and substr then simply takes
        // everything up to the end of the text.
        const std::string rest = text.substr(begin, text.find_first_of(endings, begin) - begin);
        for (std::sregex_iterator word(rest.begin(), rest.end(), quoted); word != std::sregex_iterator(); ++word)
            keys.insert((*word)[1]);
    }
}

// Searches the source files for calls and the data files for known fields. A call such as
// PlaySound("car_horn", &car); yields car_horn, and a key that is put together yields just its
// quoted piece.
std::set<std::string> KeysInCodeAndContent()
{
    std::set<std::string> keys;
    for (const auto& folder : {ContentFolder(), ContentFolder().parent_path() / "Game"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.path().extension() == ".cpp")
                CollectKeys(TestFolders::Read(file), "PlaySound(", ";", keys);
            if (file.path().extension() != ".json")
                continue;
            const std::string text = TestFolders::Read(file);
            // The closing quote and the colon belong to the mark, so clipNames does not also match
            // clipNamesOnStart. Lists are read up to their bracket, single fields up to the next
            // comma or brace.
            for (const std::string list : {"clipNames", "clipNamesOnStart", "soundsKeysOnActivateRigidbody"})
                CollectKeys(text, '"' + list + "\":", "]", keys);
            for (const std::string field : {"soundKey", "upgradeAudioName"})
                CollectKeys(text, '"' + field + "\":", ",}", keys);
        }
    }
    return keys;
}

// The greatest jump between neighbouring values, or 0 for fewer than two. The subtraction is done
// in int, so even a jump from one end of the 16-bit range to the other does not overflow.
int LargestStep(std::span<const std::int16_t> values)
{
    int largest = 0;
    for (std::size_t i = 1; i < values.size(); i++)
        largest = std::max(largest, std::abs(values[i] - values[i - 1]));
    return largest;
}

} // namespace

TEST(GameSounds, EveryKeyHasARecordAndEveryRecordAClip)
{
    GameWorld world;
    world.Launch();
    std::set<std::string> keys = KeysInCodeAndContent();
    EXPECT_TRUE(keys.contains("woman_hit")); // The search finds what it should.
    // This is only the fixed part of the upgrade keys found in the code. The whole ones, upgrade_0
    // and onwards, are added below, one for each upgrade.
    keys.erase("upgrade_");
    // These are put together, or handed on, before they are played.
    keys.insert({"take_money", "take_diamond", "pickup_ticket"});
    for (std::size_t i = 0; i < UpgradeController::Instance->upgrades.size(); i++)
        keys.insert("upgrade_" + std::to_string(i));
    const auto config = Core::Config().GetConfigNode<AudioConfigNode>();
    keys.insert(config->predefinedSounds.buttonClick.key);
    // With the records' own keys in the same set, one loop checks both directions: a used key
    // without a record fails, and so does a record whose clip cannot be played.
    for (const auto& record : config->soundsData)
        keys.insert(record.key);

    for (const std::string& key : keys) {
        const SoundHandle sound = PlaySound(key);
        EXPECT_TRUE(sound && sound->IsPlaying()) << key;
    }
    // Started anew every four seconds and never stopped.
    for (const char* key : {"building", "building_loop", "shredder"}) {
        const SoundHandle sound = PlaySound(key);
        // A clip that looped or lasted longer than the interval would still be sounding at the
        // next start, and the copies would pile up.
        EXPECT_TRUE(!sound->Loop() && sound->Clip()->Length() <= 4) << key;
    }
}

TEST(GameSounds, NearThingsAreLouderAndOnTheirSide)
{
    GameWorld world;
    SceneObject::Create("Ears").AddComponent<Engine::AudioListener>();
    world.StartServices();
    const auto hearHornAt = [&world](float x) {
        SceneObject& car = SceneObject::Create("Car");
        // Equal x and z put the car 45 degrees to one side. Its distance is about 7 m for -5 and
        // about 35 m for 25.
        car.SetPosition({x, 0, std::abs(x)});
        const auto file = world.folders.root / "Heard.wav";
        Engine::Mixer::Current().RecordTo(file);
        PlaySound("car_horn", &car);
        world.Run(1s);
        Engine::Mixer::Current().RecordTo("");
        // Decoded before returning, since the next call records to the same file.
        const auto values = Engine::AudioClip::Decode(TestFolders::Read(file)).samples.value().values;
        std::array<int, 2> leftAndRight{};
        for (std::size_t i = 0; i < values.size(); i++)
            leftAndRight[i % 2] = std::max<int>(leftAndRight[i % 2], values[i]);
        return leftAndRight;
    };
    const auto nearLeft = hearHornAt(-5);
    const auto farRight = hearHornAt(25);
    EXPECT_GT(nearLeft[0], 2 * nearLeft[1]);
    EXPECT_GT(farRight[1], 2 * farRight[0]);
    EXPECT_GT(nearLeft[0], 4 * farRight[1]);
}

TEST(GameSounds, LeftAndRightAreThoseOfThePictureOnFootAndInAMachine)
{
    MachineYard yard;
    // Looks up both the listener and the main camera at each call, so the answer is about
    // whichever camera is the main one at that moment.
    const auto isOfThePicture = [] {
        return Engine::AudioListener::Current()->view == &Engine::Camera::Main()->Object();
    };
    EXPECT_TRUE(isOfThePicture());
    yard.Board("SkidSteer");
    EXPECT_TRUE(isOfThePicture());
    Player::Instance->playerInteraction->InstantExitVehicle();
    yard.RunFrames(2);
    EXPECT_TRUE(isOfThePicture());
}

TEST(GameSounds, TheRadioIsHeardWhenSoundIsSwitchedOnDuringADrive)
{
    GameWorld world;
    world.StartServices();
    Core::Audio()->SetMute(true);
    // Started while muted: the sound has to run on unheard instead of being dropped, or there
    // would be nothing to hear once the mute is lifted.
    const SoundHandle radio = PlaySound("radio");
    world.Run(1s);
    Core::Audio()->SetMute(false);
    EXPECT_TRUE(radio->IsPlaying());
}

TEST(GameSounds, EveryClipHasARecipeAndNeitherClipsNorClicks)
{
    GameWorld world;
    auto clips = Resources::List("Sounds", ".ogg");
    std::ranges::copy(Resources::List("Sounds", ".flac"), std::back_inserter(clips));
    // Two sorted lists joined are no longer in order, and the comparison below goes entry by
    // entry. It fails for a clip without a recipe, for a recipe without a clip, and for a name
    // present in both formats.
    std::ranges::sort(clips);
    ASSERT_FALSE(clips.empty());
    EXPECT_EQ(clips, Resources::List("Sounds", ".recipe"));

    for (const std::string& path : clips) {
        const auto& values = Resources::Load<Engine::AudioClip>(path)->Samples()->values;
        // The lowest value is negated as an int, so -32768 does not overflow.
        const int peak = std::max<int>(std::ranges::max(values), -std::ranges::min(values));
        EXPECT_TRUE(peak > 2000 && peak < 30000) << path << " " << peak;
        // The step at the seam of a loop must not stand out from those around it.
        const int usualStep =
            std::max(LargestStep(std::span(values).first(500)), LargestStep(std::span(values).last(500)));
        // Clips stored as .flac are held to the rule for loops: with a usual step of 200, the jump
        // from the last value back to the first may be 300 at most. The others must simply end
        // near silence.
        if (Resources::Locate(path, {".flac"}))
            EXPECT_LE(std::abs(values.front() - values.back()), usualStep * 3 / 2) << path;
        else
            EXPECT_LT(std::abs(values.back()), 100) << path;
    }
}

TEST(GameSounds, AnEffectLeavesNoLoopBehindWhenItIsResetOrPlayedAgain)
{
    GameWorld world;
    world.StartServices();
    // A reference to the live registry, so each size() below tells how many sounds are playing at
    // that moment.
    const auto& playing = dynamic_cast<Halvern::Audio::AudioService&>(*Core::Audio()).Registry();
    const auto sound = std::make_shared<Halvern::Effects::PlaySoundEffectorData>();
    sound->soundKey = "radio"; // It loops.
    auto& effect = SceneObject::Create("Phone").AddComponent<Halvern::Effects::Effect>();
    // Much shorter than the second that is run, so the loop is counted after the effect's own time
    // is over.
    effect.durationTime = 0.2f;
    effect.data.effectorData = {sound};

    effect.Play();
    world.Run(1s);
    EXPECT_EQ(playing.size(), 1u);
    effect.ResetEffect();
    world.RunFrames(2);
    EXPECT_EQ(playing.size(), 0u);

    // The second round starts while the first loop is still playing. A count of 1 means that the
    // old one was replaced and not joined by another.
    for (int play = 0; play < 2; play++) {
        effect.Play();
        world.Run(1s);
        EXPECT_EQ(playing.size(), 1u);
    }
    effect.ResetEffect();
    world.RunFrames(2);
    EXPECT_EQ(playing.size(), 0u);
}

TEST(CoreAudioWrapper, PlaysAtItsStartAndOnRequest)
{
    GameWorld world;
    auto& wrapper = SceneObject::Create("Kiosk").AddComponent<CoreAudioWrapper>();
    wrapper.clipNamesOnStart = {"car_horn"};
    wrapper.clipNames = {"radio"};
    // The wrapper gets its first frame before the audio service exists, and its start sound must
    // still be there once the services run.
    world.RunFrames(1);
    world.StartServices();
    EXPECT_EQ(wrapper.Object().ChildCount(), 1);

    wrapper.PlayAudio();
    // Each playing sound is a child of the wrapper. After nine seconds the horn has ended and only
    // the looping radio is left.
    world.Run(9s);
    EXPECT_EQ(wrapper.Object().ChildCount(), 1);
    wrapper.StopAudio();
    // The switch belongs to the class and not to this wrapper. With it off, a request must add no
    // child.
    CoreAudioWrapper::AudioEnabled() = false;
    wrapper.PlayAudio();
    world.RunFrames(1);
    EXPECT_EQ(wrapper.Object().ChildCount(), 0);
}
