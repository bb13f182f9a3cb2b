#include "DrivingKeys.h"
#include "Engine/Application/Application.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Screenshot.h"
#include "Engine/Store/Preferences.h"
#include "Game/Economy/Wallet.h"
#include "Game/Missions/Cargo/TransportingVehicleController.h"
#include "Game/Missions/Construction/ConstructionBuildingController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Ground/BulldozerAreaController.h"
#include "Game/Missions/Ground/CompactorVehicleController.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/Story/MissionPart.h"
#include "Game/People/PlayerAI.h"
#include "Game/Screens/Menus/RateMeWindow.h"
#include "Game/Shell/Cameras/CameraManager.h"
#include "Game/Shell/Character/Health.h"
#include "Game/Vehicles/Machines/VehicleDriver.h"
#include "StoryWorld.h"
#include "Wrecker.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <memory>

using namespace std::chrono_literals;

namespace {

// With SAVE_STORY=folder it leaves pictures to look at.
class LongTownStory : public testing::Test {
protected:
    void Photograph(const std::string& name) const
    {
        if (folder)
            Engine::SavePicture(std::string(folder) + "/" + name + ".png");
    }
    template<class T>
    static T& Site()
    {
        return *StoryWorld::Current().missionDetails.missionProgressInterface->GetComponent<T>();
    }
    static void FellEnemies()
    {
        for (const PlayerAI* enemy : StoryWorld::Current().Object().GetComponentsInChildren<PlayerAI>())
            enemy->Object().GetComponent<Health>()->TakeDamage(1000, AttackType::MMA, Vector3::Up(), true);
    }
    void WalkTo(Vector3 place)
    {
        world.RunUntil([&] {
            const Vector3 way = place - Player::Instance->Object().Position();
            const SceneObject& camera = CameraManager::Ins->GetActiveCamera()->Object();
            const float turn = DrivingKeys::TurnTo(camera, camera.Position() + way);
            const float size = std::abs(turn);
            DrivingKeys::Hold((size < 67) - (size > 112), size > 22 && size < 157 ? (turn > 0 ? 1 : -1) : 0);
            return std::hypot(way.x, way.z) < 0.5f;
        });
        DrivingKeys::Hold(0, 0);
    }
    // In a truck, which backs off when it gets nowhere. It ends at rest.
    bool DriveTo(Vector3 place)
    {
        const SceneObject& truck = VehicleDriver::CurrentVehicleDriver->Object();
        Vector3 last = truck.Position();
        double nextLook = Clock::Time() + 2;
        bool isBacking = false;
        const bool isThere = world.RunUntil(
            [&] {
                if (Clock::Time() > nextLook) {
                    isBacking = !isBacking && Distance(last, truck.Position()) < 1;
                    last = truck.Position();
                    nextLook = Clock::Time() + 2;
                }
                const float turn = DrivingKeys::TurnTo(truck, place);
                const int right = (turn > 5) - (turn < -5);
                const bool isSlow = truck.GetComponent<TransportingVehicleController>()->VehicleSpeed() < 14;
                DrivingKeys::Hold(isBacking ? -1 : isSlow, isBacking ? -right : right);
                return Distance(truck.Position().Flat(), place) < 4;
            },
            60);
        DrivingKeys::Hold(0, 0);
        if (!isThere)
            Photograph(Format("Stuck at {0} {1}", truck.Position().x, truck.Position().z));
        return isThere;
    }
    // Stands in for the player's work; the sites have tests of their own.
    void DoTheWork(int id);

    const char* folder = std::getenv("SAVE_STORY");
    std::unique_ptr<Engine::Application> application = folder
        ? std::make_unique<Engine::Application>(Engine::ApplicationOptions{.isHeadless = true, .drawsHeadless = true})
        : nullptr;
    StoryWorld world{"Brevantor", "Town"};
};

void LongTownStory::DoTheWork(int id)
{
    switch (id) {
    case 1:
    case 9:
        return Site<DemolitionBuilding>().DestroyingRubble(Site<DemolitionBuilding>().LeftRubbleSize);
    case 2:
        return Site<ConstructionBuildingController>().CompleteBuilding();
    case 3:
        return FellEnemies();
    case 4:
        return Site<BulldozerAreaController>().BulldozerAreaCompleted();
    case 5:
        return Site<CompactorVehicleController>().CompactorCompleted();
    case 6: {
        const SceneObject& van = *world.Current().missionParts[0]->Object().GetComponent<MissionPath>()->missionTarget;
        const Vector3 before = van.Position();
        world.Run(5s);
        EXPECT_GT((van.Position() - before).Length(), 10) << "The thief does not drive.";
        world.Current().MissionPartCompleted(0);
        return world.Current().MissionPartCompleted(1);
    }
    case 7:
        Player::Instance->Teleport({49, 0.2f, 13});
        world.Run(0.5s);
        Photograph("Guards");
        EXPECT_TRUE(world.Controller().IsMissionInitialized());
        return FellEnemies();
    default:
        return Site<DemolitionBuilding>().DestroyAll();
    }
}

} // namespace

TEST_F(LongTownStory, TheFirstMissionIsWonByTheKeysAlone)
{
    world.Start();
    EXPECT_FALSE(world.WaitFor<PhoneHUD>(6)) << "He has not learnt to walk yet.";
    WalkTo({92, 0, 4.5f});
    ASSERT_TRUE(world.WaitFor<PhoneHUD>());
    Photograph("Call");
    world.Press(Key::Return);
    world.Press(Key::Return);

    WalkTo({95.6f, 0, 2.5f}); // The pad.
    ASSERT_TRUE(world.RunUntil([] { return static_cast<bool>(VehicleDriver::CurrentVehicleDriver); }));
    {
        Wrecker wrecker(VehicleDriver::CurrentVehicleDriver->Object(), Site<DemolitionBuilding>());
        const auto wreckUntil = [&](float progress) {
            return world.RunUntil(
                [&] {
                    wrecker.Steer();
                    return world.Current().missionDetails.GetProgress() >= progress || world.Current().isCompleted;
                },
                240);
        };
        ASSERT_TRUE(wreckUntil(0.4f));
        Photograph("Demolition");
        ASSERT_TRUE(wreckUntil(2));
    }
    ASSERT_TRUE(world.WaitFor<ResultsWindow>());
    world.Run(1s);
    Photograph("First results");
    world.Press(Key::V);
    EXPECT_GE(Wallet::MoneyAmount(), 300);
    world.Run(7s);
    Photograph("Hub");
    world.TakeAStep();
    EXPECT_TRUE(world.WaitFor<PhoneHUD>());
}

TEST_F(LongTownStory, TheTipperGetsToShredderWarehouseAndPlot)
{
    Preferences::SetInt("Tutorial Use Joystick_Completed", 1);
    world.Start();
    world.Controller().ActivateMission(0);
    DoTheWork(0);
    ASSERT_TRUE(world.WaitFor<ResultsWindow>());
    world.Press(Key::V);
    world.Run(3s);
    Player::Instance->SetInsideVehicle(*Scenes::FindObject("Machines/Tipper")->GetComponent<VehicleDriver>());
    const auto& hold = *VehicleDriver::CurrentVehicleDriver->Object().GetComponent<TransportingVehicleController>();

    using Way = std::vector<Vector3>;
    const auto haul = [&](int id, const Way& toLoad, const Way& toUnload) {
        world.Controller().ActivateMission(id);
        for (int trip = 0; trip < 4 && !world.Current().isCompleted; trip++) {
            for (const Way* way : {&toLoad, &toUnload}) {
                for (const Vector3& place : *way)
                    ASSERT_TRUE(DriveTo(place)) << id << " " << trip << ": " << place.x << ", " << place.z;
                world.Run(3s);
                Photograph(Format("Haul {0} {1} {2}", id, trip, way == &toLoad ? "load" : "unload"));
                world.Run(6s);
                ASSERT_TRUE(hold.hasCargo() == (way == &toLoad) || world.Current().missionDetails.GetProgress() >= 1);
            }
            if (world.Controller().CurrentMission() != id || world.Current().missionDetails.GetProgress() >= 1)
                break;
        }
        ASSERT_TRUE(world.WaitFor<ResultsWindow>());
        world.Window<ResultsWindow>().ButtonNormal();
        world.Run(3s);
    };
    ASSERT_NO_FATAL_FAILURE(
        haul(1, {{110, 0, 0}, {114, 0, 16}, {130, 0, 25}}, {{114, 0, 14}, {120, 0, 0}, {137, 0, -2}, {145, 0, -10}}));
    ASSERT_NO_FATAL_FAILURE(
        haul(2, {{130, 0, 0}, {114, 0, 4}, {112, 0, 24}, {94, 0, 28}}, {{110, 0, 24}, {124, 0, 25}}));
    EXPECT_EQ(world.Controller().CurrentMission(), 3);
}

TEST_F(LongTownStory, EveryMissionIsEndedByItsSite)
{
    world.Start();
    for (int id = 0; id < std::ssize(world.Controller().missions); id++) {
        SCOPED_TRACE(id);
        world.Controller().ActivateMission(id);
        world.Run(3s);
        ASSERT_FALSE(world.Current().isCompleted);
        DoTheWork(id);
        ASSERT_TRUE(world.WaitFor<ResultsWindow>(20));
        ASSERT_EQ(world.Controller().CurrentMission(), id + 1);
        world.Run(2.5s);
        Photograph("Results " + std::to_string(id));
        world.Window<ResultsWindow>().ButtonNormal();
        world.Run(3s);
        HideWindow<RateMeWindow>();
    }
    EXPECT_TRUE(world.Controller().AllNormalMissionsCompleted());
}

TEST_F(LongTownStory, ASiteThatWasDoneBeforeTheGameWasClosedStillWins)
{
    Preferences::SetInt("IsMissionInitialized", 5);
    world.Start();
    const Ref<MissionController> first = MissionController::Ins;
    Site<DemolitionBuilding>().SetDemolitionCurrentStep(DemolitionBuilding::Demolished);
    GameManager::Ins->ReloadLevel();
    ASSERT_TRUE(world.WaitFor<ResultsWindow>(20));
    EXPECT_FALSE(first);
    EXPECT_EQ(MissionController::MissionsCompletedAmount(), 1);
}
