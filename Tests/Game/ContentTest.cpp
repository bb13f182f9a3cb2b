#include "Core/Services/Core.h"
#include "Engine/Objects/Resources.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(GameContent, EverySceneAndTemplateIsReadWithoutComplaint)
{
    GameWorld world;
    // The game's own folder alone: the one of the tests holds broken files too.
    Resources::SetFolders({Resources::Locate("Scenes/Game", {".json"}).value().parent_path().parent_path()});
    const auto scenes = Resources::List("Scenes", ".json");
    const auto templates = Resources::List("Templates", ".json");
    EXPECT_FALSE(scenes.empty() || templates.empty());
    for (const std::string& path : templates)
        EXPECT_TRUE(Resources::Load<SceneObject>(path.substr(path.find('/') + 1))) << path;
    for (const std::string& path : scenes)
        EXPECT_TRUE(Scenes::Load(path.substr(path.find('/') + 1))) << path;
    EXPECT_EQ(world.problems, std::vector<std::string>());
}

TEST(GameContent, TheServicesOfTheConfigurationStartBesideTheGame)
{
    GameWorld world;
    world.Launch();
    EXPECT_TRUE(Core::Data());
}
