/*
 * Plays sounds that come out of an asset bundle. MemoryBundle keeps its files in a map, and
 * BundleSounds configures four sounds on it and collects the answers of asynchronous loads: the
 * loaded keys, or nothing when a load is refused or fails. Loads at once and loads over several
 * frames share the same keys, so either can meet duplicates.
 */
#include "AudioRun.h"
#include "Core/Services/Interfaces/IAssetBundle.h"

#include <map>
#include <stdexcept>

namespace Halvern::Audio {
namespace {

using Keys = std::vector<std::string>;

struct MemoryBundle final : Assets::IAssetBundle {
    const std::string& Name() const override { return name; }
    std::vector<std::string> GetAllAssetNames() const override
    {
        Keys names;
        for (const auto& [assetName, content] : files)
            names.push_back(assetName);
        return names;
    }
    std::optional<std::string> Read(const std::string& assetName) const override
    {
        std::string lowered = assetName;
        std::ranges::transform(lowered, lowered.begin(), ::tolower);
        // The map's names have to be in lower case, and an unknown one throws std::out_of_range.
        return files.at(lowered);
    }

    std::string name = "farm";
    // "pig.txt" holds a sound too, yet the tests expect it to be left out, so the choice goes by
    // the name.
    std::map<std::string, std::string> files = {
        {"assets/cow.wav", WaveOf(1)}, {"assets/hen.wav", WaveOf(1)}, {"assets/pig.txt", WaveOf(1)}};
};

struct BundleSounds : AudioRun {
    BundleSounds()
    {
        // "Hen.wav" differs in case from its file, and "fox.wav" has none.
        for (const auto& [key, path] :
            {std::pair{"hen", "Hen.wav"}, {"cow", "cow.wav"}, {"pig", "pig.txt"}, {"fox", "fox.wav"}})
            Settings().soundsData.push_back({key, path, SoundSource::AssetBundle});
    }

    void LoadAsync()
    {
        Audio().LoadAssetBundleSoundsAsync(bundle, [this](const LoadedSoundKeys& keys) { answers.push_back(keys); });
    }

    std::shared_ptr<MemoryBundle> bundle = std::make_shared<MemoryBundle>();
    std::vector<LoadedSoundKeys> answers;
};

} // namespace

TEST_F(BundleSounds, PlayFromTheirLoadToTheirUnload)
{
    Audio().Play("cow");
    EXPECT_TRUE(world.HasLogged("you forgot to load the Asset Bundle first. Requested asset: 'cow.wav'."));
    EXPECT_EQ(Audio().LoadAssetBundleSounds(bundle.get()), (Keys{"cow", "hen"}));
    EXPECT_FALSE(Audio().LoadAssetBundleSounds(bundle.get()));
    EXPECT_TRUE(world.HasLogged("Duplicated keys: cow, hen."));
    Audio().Play("fox");
    EXPECT_TRUE(world.HasLogged("a key: 'fox'"));
    ExpectNothingInUse();

    const auto cow = Audio().Play("cow");
    const auto hen = Audio().Play("hen");
    Audio().UnloadAssetBundleSounds(Keys{"cow"});
    world.RunFrames(1);
    EXPECT_FALSE(cow->IsPlaying());
    EXPECT_TRUE(hen->IsPlaying());
    Audio().UnloadAssetBundleSounds(Keys{"cow"});
    EXPECT_TRUE(world.HasLogged("No sounds to unload!"));
}

TEST_F(BundleSounds, LoadsWaitForEachOther)
{
    LoadAsync();
    LoadAsync();
    EXPECT_THAT(answers, testing::IsEmpty());
    world.RunFrames(5);
    // The second load waited for the first and so met its keys, which makes it fail as a
    // duplicate.
    EXPECT_EQ(answers, (std::vector<LoadedSoundKeys>{Keys{"cow", "hen"}, std::nullopt}));
    EXPECT_TRUE(world.HasLogged("Duplicated keys: 'cow, hen'"));
    EXPECT_TRUE(Audio().Play("hen")->IsPlaying());
}

TEST_F(BundleSounds, AFailedLoadAnswersKeepsNothingAndHoldsNobodyUp)
{
    // One broken file fails the whole load: the intact "cow" is not kept either, or the last load
    // would find it a duplicate.
    bundle->files["assets/hen.wav"] = "No sound.";
    LoadAsync();
    world.RunFrames(5);

    bundle->files["assets/hen.wav"] = WaveOf(1);
    Settings().soundsData.push_back({"cow", "hen.wav", SoundSource::AssetBundle});
    LoadAsync();
    EXPECT_FALSE(Audio().LoadAssetBundleSounds(bundle.get()));
    EXPECT_TRUE(world.HasLogged("have the key 'cow'"));

    // No frame has run since the second load was asked for. Its answer must rest on the
    // configuration as it was then, or it would succeed and the third would find duplicates.
    Settings().soundsData.pop_back();
    LoadAsync();
    world.RunFrames(5);
    EXPECT_EQ(answers, (std::vector<LoadedSoundKeys>{std::nullopt, std::nullopt, Keys{"cow", "hen"}}));
}

TEST_F(BundleSounds, EachLoadIsAnsweredWhenTheServicesRestart)
{
    // The middle callback throws during the restart, and the loads around it are still answered,
    // hence two answers.
    world.ExpectProblem("An exception left a callback that waited for its answer: Deaf.");
    LoadAsync();
    Audio().LoadAssetBundleSoundsAsync(bundle, [](const LoadedSoundKeys&) { throw std::runtime_error("Deaf."); });
    LoadAsync();
    // It lasts a minute, so only the restart can have ended it.
    const auto music = Audio().Play("long");
    Restart();
    EXPECT_EQ(answers, (std::vector<LoadedSoundKeys>{std::nullopt, std::nullopt}));
    EXPECT_FALSE(music->IsPlaying());
}

} // namespace Halvern::Audio
