/*
 * Follows the game from launch until the player is in control: which window comes first, how long
 * the loading cover stays, and what a reload or a restart of the services does to both. Some tests
 * launch the complete game; others write a small scene or a changed configuration into the world's
 * content folder first, which has to happen before loading. Progress is read from the focused
 * window, the cover and GameInput.
 */
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IStoreService.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Screens/Play/LoadingWindow.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// A game scene with the loading cover, the play screen, and plain windows under these keys.
void WriteGame(const GameWorld& world, bool beginsWithPlay, const std::vector<std::string>& keys)
{
    // The scene is joined from pieces of JSON. The cover is the first child in all cases, so each
    // further window can begin with a comma, and the brackets left open here are closed when the
    // file is written. Keys go in unescaped and must not contain quotes.
    std::string scene =
        R"({ "objects": [ { "name": "Shell", "components": [ { "type": "GameManager", "showGameplayWindowOnFirstShow": )";
    scene += beginsWithPlay ? "true" : "false";
    scene +=
        R"( } ] }, { "name": "Windows", "template": "Samples/PlayScreen", "children": [ { "name": "Cover", "template": "Screens/LoadingWindow" })";
    for (const std::string& key : keys) {
        scene += R"(, { "name": ")" + key + R"(", "template": "Screens/Kit/Window", )";
        scene += R"("components": [ { "type": "Halvern.UI.StandardWindow", "key": ")" + key + R"(" } ] })";
    }
    TestFolders::Write(world.folders.content / "Scenes/Bare.json", scene + " ] } ] }");
}

} // namespace

TEST(StartSequence, TheFirstWindowDependsOnWhatTheTitleHasAndOnTheSave)
{
    using namespace WindowKeys;
    constexpr const char* Play = "Gameplay Window";
    // Stands for a save without the entry. It also serves as the default when reading back, which
    // keeps "not stored" apart from a stored 0.
    constexpr int Fresh = -1;
    struct Case {
        std::vector<std::string> windows;
        bool beginsWithPlay;
        int stored;
        std::string first;
        int storedAfterwards;
    };
    // With a main menu and beginsWithPlay, a fresh save starts in play and stores 0; the next
    // launch finds that 0 and shows the menu. The choice of character comes first only on a fresh
    // save and leaves the entry unwritten, while a stored 1 skips it.
    const Case cases[] = {{{}, false, Fresh, Play, 0}, {{MainMenu}, false, Fresh, MainMenu, 0},
        {{MainMenu}, true, Fresh, Play, 0}, {{MainMenu}, true, 0, MainMenu, 0},
        {{ChooseCharacter}, false, Fresh, ChooseCharacter, Fresh}, {{ChooseCharacter}, false, 1, Play, 1},
        {{ChooseCharacter, MainMenu}, true, 1, MainMenu, 1}};
    for (const Case& start : cases) {
        SCOPED_TRACE(&start - cases);
        GameWorld world;
        WriteGame(world, start.beginsWithPlay, start.windows);
        if (start.stored != Fresh)
            Preferences::SetInt("IsFirstShow", start.stored);
        world.Launch("Bare");
        world.Run(4s);
        // Fatal, because the next line dereferences the focused window.
        ASSERT_TRUE(Core::UI()->GetCurrentFocusedWindow());
        EXPECT_EQ(Core::UI()->GetCurrentFocusedWindow()->Key(), start.first);
        EXPECT_EQ(Preferences::GetInt("IsFirstShow", Fresh), start.storedAfterwards);
    }
}

TEST(StartSequence, TheCoverIsUpFromTheFirstFrameAndKeepsTheKeys)
{
    ScreenWorld world;
    world.Launch();
    world.RunFrames(1);
    EXPECT_TRUE(world.Window<LoadingWindow>().IsVisible());
    // The key stays down from here on. The cover keeps it from the player, and once play begins it
    // takes effect without being pressed again.
    Input::Press(Key::W);
    world.Run(2.5s);
    EXPECT_TRUE(world.Window<LoadingWindow>().IsVisible());
    EXPECT_FALSE(GameInput::Ins->isMovingInput());
    world.Run(1.5s);
    EXPECT_TRUE(world.Window<GameplayWindow>().IsVisible());
    EXPECT_TRUE(GameInput::Ins->isMovingInput());
}

TEST(StartSequence, ASecondShowOfTheCoverIsNotCutShortByTheFirst)
{
    ScreenWorld world;
    world.Start();
    auto& cover = world.Window<LoadingWindow>();
    cover.Show(2);
    world.Run(1.5s);
    cover.Show();
    world.Run(1.5s);
    // Three seconds after the first show its 2 seconds are over, but the second show is only 1.5
    // seconds old and must keep the cover up. One more second ends it.
    EXPECT_TRUE(cover.IsVisible());
    world.Run(1s);
    EXPECT_TRUE(cover.IsHidden());
}

TEST(StartSequence, AReloadAndAChangeOfWorldsAreCoveredThroughout)
{
    ScreenWorld world;
    world.Start();
    auto& cover = world.Window<LoadingWindow>();
    const auto isCoveredThroughout = [&] {
        bool wasSeen = false;
        bool hasChanged = false;
        const bool isOver = world.RunUntil([&] {
            // Both flags, once set, stay set. The cover counts as missing only after the old scene
            // has gone and while the loader is still at work, and the wait cannot end before the
            // scene was really unloaded, even if the cover starts out hidden.
            hasChanged |= !Scenes::Find("Lawn");
            wasSeen |= hasChanged && SceneLoader::IsChangingScene() && !cover.IsVisible();
            return hasChanged && cover.IsHidden();
        });
        return isOver && !wasSeen;
    };
    GameManager::Ins->ReloadLevel();
    EXPECT_TRUE(isCoveredThroughout());
    EXPECT_TRUE(world.Window<GameplayWindow>().IsVisible());

    // A cover already up for 60 seconds must be taken over by the change of scene and leave when
    // that is done.
    cover.Show(60);
    world.Settle();
    SceneLoader::Ins->LoadScene("Lawn");
    EXPECT_TRUE(isCoveredThroughout());
}

TEST(StartSequence, TheGameGetsItsWindowsBackAfterARestartOfTheServices)
{
    ScreenWorld world;
    world.Start();
    world.ExpectProblem("Unload the scene before deinitializing Core");
    Core::Deinitialize();
    // Shutting down takes further frames, and the services may be started again only when it has
    // ended.
    ASSERT_TRUE(world.RunUntil([] { return !Core::IsDeinitializing(); }));
    world.RunFrames(3);
    world.StartServices();
    EXPECT_TRUE(world.RunUntil([] { return FindWindow<GameplayWindow>() && GameInput::IsPlayerInControl(); }));
    EXPECT_TRUE(Scenes::Find("Lawn"));
    EXPECT_TRUE(Player::Instance);
}

TEST(StartSequence, TheWindowsComeAlsoWhenAServiceAfterThemHasFailed)
{
    // A store that reports failure at once. Both methods still call their callback, since the
    // facade learns from it that the step is over.
    struct ClosedStore final : Halvern::AsyncCoreService<Halvern::Store::IStoreService> {
        void Initialize(std::function<void(bool)> callback) override { callback(false); }
        void Deinitialize(std::function<void()> callback) override { callback(); }
    };
    ScreenWorld world;
    Engine::Types ownTypes;
    // The declared order puts the store after the UI service, so the windows are already available
    // when the failure arrives.
    ownTypes.Add<ClosedStore>("Tests.ClosedStore")
        .Base<Halvern::Store::IStoreService>()
        .With(Halvern::InitializeAfterServices<Halvern::UI::IUIService>());
    std::string settings = Resources::Read("Core/config", {".json"}).value();
    const std::string_view node = "\"servicesFacade\": {";
    // The entry goes directly behind the opening brace, with a comma for the members that follow.
    // The configuration must contain the searched text with exactly this spacing.
    settings.insert(
        settings.find(node) + node.size(), R"("servicesConfig": { "storeServiceType": "Tests.ClosedStore" },)");
    TestFolders::Write(world.folders.content / "Core/config.json", settings);
    Scenes::Load("Game");
    EXPECT_TRUE(world.RunUntil([] { return FindWindow<GameplayWindow>() && GameInput::IsPlayerInControl(); }));
    // The start as a whole counts as failed, yet the player is in control.
    EXPECT_FALSE(Core::IsInitialized());
    world.ExpectProblem("Service that failed to initialize is 'Tests.ClosedStore'");
}
