#include "Core/Configuration/SettingsCheck.h"
#include "Core/Services/Core.h"
#include "Engine/Objects/Resources.h"
#include "Game/Base/Economy/VehicleParameter.h"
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
    Halvern::CheckSettings();
}

// A vehicle belongs to the first record whose key is part of its object's name.
TEST(GameContent, NoVehicleKeyStandsInsideAnother)
{
    GameWorld world;
    std::vector<std::string> keys;
    for (const std::string& path : Resources::List("Vehicles", ".json")) {
        if (const auto* record = path.ends_with("Record") ? Resources::Load<VehicleParameter>(path) : nullptr)
            keys.push_back(record->keyHashName);
    }
    EXPECT_GE(keys.size(), 8u);
    for (const std::string& key : keys) {
        for (const std::string& other : keys)
            EXPECT_TRUE(&key == &other || other.find(key) == std::string::npos) << key << " stands in " << other;
    }
}

// Whoever writes a scene forgets something now and then: what a component misses beside it must not end the program.
TEST(GameContent, EveryComponentMayStandAlone)
{
    GameWorld world;
    world.StartServices();
    for (const Type* type : Types::Registry().Deriving(TypeOf<Component>())) {
        const Ref object = SceneObject::Create(type->FullName());
        object->AddComponent(*type);
        world.RunFrames(2);
        Destroy(object.Get());
    }
    world.TakeProblems();
}
