#include "DataRun.h"

#include "Engine/Objects/World.h"

#include <gtest/gtest.h>

using namespace Halvern;
using Data::SaveUrgency;
using Engine::Preferences;
using Engine::World;

TEST(DataService, KeepsValuesOverRuns)
{
    enum class End { Pause, Quit, KillAfterSave, Kill };
    const Disk disk;
    int expected = 0;
    for (const End end : {End::Pause, End::Quit, End::KillAfterSave, End::Kill, End::Pause}) {
        const auto atKill = disk.folder / "at-kill";
        {
            DataRun run(disk.preferences);
            const auto runs = run.Get<int>("runs", 0, run.Data().DefaultLocalContainerKey());
            const auto name = run.Get<std::string>("name", "nobody");
            const auto isOn = run.Get<bool>("isOn", true);
            const auto volume = run.Get<float>("volume", 1);
            EXPECT_EQ(runs->Value(), expected);
            EXPECT_EQ(name->Value(), expected ? "\xC3\xA4;\"\n" : "nobody");
            EXPECT_EQ(isOn->Value(), expected == 0);
            EXPECT_EQ(volume->Value(), expected ? 0.25f : 1);
            runs->SetValue(expected + 1);
            name->SetValue("\xC3\xA4;\"\n");
            isOn->SetValue(false);
            volume->SetValue(0.25f);
            run.world.RunFrames(2);
            if (end == End::Pause)
                World::Current().Pause(true);
            if (end == End::Quit)
                World::Current().Quit();
            if (end == End::KillAfterSave)
                run.Data().Save("Local", {}, SaveUrgency::Immediate);
            std::filesystem::copy_file(disk.preferences, atKill, std::filesystem::copy_options::overwrite_existing);
            EXPECT_FALSE(run.world.HasLogged("rror")) << testing::PrintToString(run.world.log);
        }
        std::filesystem::rename(atKill, disk.preferences);
        expected += end != End::Kill;
    }
}
