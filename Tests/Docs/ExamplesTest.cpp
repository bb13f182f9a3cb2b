/*
 * Runs the documentation's examples: their types are described, their content is copied into the
 * test world's folder, and objects and scenes are loaded by name. One frame must turn the sails,
 * and the started services must know the weather property.
 */
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Types/Describe.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

namespace Halvern::Advertisements {
void DescribeHouseVideos(Engine::Types& types);
}

TEST(Examples, DoWhatTheirPagesSay)
{
    GameWorld world;
    Engine::Types& types = Engine::Types::Registry();
    DESCRIBE(Windmill);
    DESCRIBE(Weather);
    DESCRIBE(WeatherPage);
    Halvern::Advertisements::DescribeHouseVideos(types);
    // Copied after the types are described and before the first load, which looks in the world's
    // folder.
    std::filesystem::copy(EXAMPLES_FOLDER "/Content", world.folders.content, std::filesystem::copy_options::recursive);

    for (const char* name : {"Missions/Lookout", "Props/Mill", "Screens/JobBoard", "Vehicles/Cars/Roadster"})
        EXPECT_TRUE(Resources::Load<SceneObject>(name)) << name;
    for (const char* name : {"Hamlet", "Samples/Mill"})
        EXPECT_TRUE(Scenes::Load(name)) << name;
    world.RunFrames(1);
    EXPECT_GT(Scenes::FindObject("Sails")->EulerAngles().z, 0);

    world.StartServices();
    EXPECT_TRUE(Core::Data()->ContainsPropertyKey("rainyDays"));
}
