/*
 * Feeds small JSON texts to SceneReader::ReadAsset and checks the filled LampText and the logged
 * places, then spawns a template by its folder path. LampText has to be registered with its fields
 * before the first read.
 */
#include "Engine/Names.h"
#include "Engine/Objects/SceneReader.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

struct LampText {
    std::string name;
    std::vector<Vector3> places;
    Ref<SceneObject> owner;
};

TEST(AssetText, IsReadByTheRulesOfSceneFiles)
{
    TestWorld world;
    world.ExpectProblem("Lamps/Cut.json:1");
    Engine::Types::Registry()
        .Add<LampText>("LampText")
        .Field("name", &LampText::name)
        .Field("places", &LampText::places)
        .Field("owner", &LampText::owner);

    LampText lamp;
    EXPECT_TRUE(Engine::SceneReader::ReadAsset("Lamps/Street", R"({ "name": "Street", "places": [[1, 2, 3]] })", lamp));
    EXPECT_EQ(lamp.name, "Street");
    EXPECT_EQ(lamp.places, std::vector<Vector3>{Vector3(1, 2, 3)});
    EXPECT_TRUE(world.log.empty());

    // The line breaks put one mistake on each of three lines, so every message can be matched to
    // its line. Wrong fields are logged and the read still returns true, while the text that
    // breaks off below returns false.
    EXPECT_TRUE(
        Engine::SceneReader::ReadAsset("Lamps/Bad", "{ \"name\": 7,\n \"colour\": 1,\n \"owner\": \"Square\" }", lamp));
    EXPECT_TRUE(world.HasLogged("Lamps/Bad.json:1: \"LampText.name\" must be a text"));
    EXPECT_TRUE(world.HasLogged("Lamps/Bad.json:2:"));
    EXPECT_TRUE(world.HasLogged("Lamps/Bad.json:3: an asset cannot refer to the object \"Square\""));
    EXPECT_FALSE(Engine::SceneReader::ReadAsset("Lamps/Cut", "{ \"name\":", lamp));
}

TEST(Templates, LieInTheirOwnFolder)
{
    TestWorld world;
    EXPECT_EQ(world.Spawn("Samples/Lamp").Find("Bulb")->Position(), Vector3(0, 2, 0));
}
