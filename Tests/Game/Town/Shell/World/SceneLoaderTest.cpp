/*
 * Gives the loader scene lists that name a missing scene and checks the index it settles on.
 * Asking for 2 while 1 is loaded goes back to 1, and a stored 1 that is missing falls to 0 at the
 * start, even when 0 is missing too.
 */
#include "Game/Town/Shell/World/SceneLoader.h"
#include "Engine/Store/Preferences.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(SceneLoader, GoesBackWhenAWorldCannotBeLoaded)
{
    struct Case {
        std::vector<std::string> scenes;
        int stored;
        int asked;
        int endsIn;
        bool hasWorld;
    };
    for (const auto& [scenes, stored, asked, endsIn, hasWorld] : {Case{{"FlatGround", "Lawn", "Lost"}, 1, 2, 1, true},
             {{"FlatGround", "Lost"}, 1, -1, 0, true}, {{"Lost", "Lost"}, 1, -1, 0, false}}) {
        GameWorld world;
        world.ExpectProblem("Lost");
        Engine::Preferences::SetInt("LastLoadedSceneIndex", stored);
        SceneObject& shell = SceneObject::Create("Shell");
        // Kept inactive while the component is added, so that the scene list is filled in before
        // the loader is switched on.
        shell.SetActive(false);
        auto& loader = shell.AddComponent<SceneLoader>();
        loader.scenes = scenes;
        shell.SetActive(true);
        world.Run(1s);
        const auto change = loader.LoadScene(asked);
        world.Run(2s);
        EXPECT_TRUE(!change || change->IsDone());
        EXPECT_EQ(SceneLoader::LastLoadedSceneIndex(), endsIn);
        EXPECT_EQ(Engine::Scenes::Find(scenes[endsIn]) != nullptr, hasWorld);
        EXPECT_FALSE(SceneLoader::IsChangingScene());
    }
}
