/*
 * Follows a construction site from its first delivery to the finished house. The fixture holds a
 * sleeping site and a truck that stands in its trigger; a test sets the fields, enables the site,
 * loads the truck and lets time run while the site draws the cargo. The callbacks write into one
 * string, which shows the order of the events and whether any came twice. The last test uses a
 * story world instead, to see when the player's controls return.
 */
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Store/Preferences.h"
#include "Game/Missions/Construction/ConstructionBuildingController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"
#include "GameWorld.h"
#include "Missions/Demolition/BlockFrame.h"
#include "Missions/Story/StoryWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// A site of ten steps that needs 20 units, with an empty truck in it.
struct Construction : testing::Test {
    Construction()
    {
        site->materialNeededSize = 20;
        site->triggerLayerMask = LayerMask::Everything();
        site->finalBuildings = {house};
        site->buildStepsParents = {steps};
        // Nine children and their parent make the ten steps, each worth 2 of the 20 units.
        for (int i = 0; i < 9; i++)
            SceneObject::Create("Step", steps.Get());
        site->OnBuildingCompletedEvent.Subscribe(listening, [this] { events += "completed "; });
        site->OnBuildingAnimationsFinishedEvent.Subscribe(listening, [this] { events += "finished "; });
        truck.Object().AddComponent<BoxCollider>();
        // The truck has a collider and a body so that the site's trigger can notice it; being
        // kinematic, it stays where it is.
        truck.Object().AddComponent<RigidBody>().SetKinematic(true);
    }

    // The object is switched off before the site is added, so the site wakes only after the test
    // has filled in its fields.
    static ConstructionBuildingController& SleepingSite()
    {
        SceneObject& object = SceneObject::Create("Plot");
        object.SetActive(false);
        object.AddComponent<BoxCollider>().SetTrigger(true);
        return object.AddComponent<ConstructionBuildingController>();
    }
    // The site takes a load bit by bit, so the cargo needs these ten seconds to arrive.
    void Deliver(float amount)
    {
        truck.LoadCargo(CargoKinds::BuildingMaterials, amount);
        world.Run(10s);
    }
    int ShownSteps() const
    {
        // The parent counts as a step of its own, next to its children.
        int shown = steps->IsActive();
        for (int i = 0; i < steps->ChildCount(); i++)
            shown += steps->Child(i).IsActive();
        return shown;
    }
    float Progress() const { return site->GetMissionProgress(MissionTypes::TransportConstructionMaterials); }

    // Members are built in this order, so the world must come first: the objects below are created
    // in it. The subscriptions come last and are destroyed first, before the string that their
    // callbacks write to.
    GameWorld world;
    Ref<ConstructionBuildingController> site = SleepingSite();
    Ref<SceneObject> house = SceneObject::Create("House");
    Ref<SceneObject> steps = SceneObject::Create("Steps");
    TransportingVehicleController& truck = SceneObject::Create("Truck").AddComponent<TransportingVehicleController>();
    std::string events;
    Subscriptions listening;
};

} // namespace

TEST_F(Construction, AsksForMaterialsAtItsEdgeAndWhereverTheTruckStandsWithin)
{
    // A place outside is pulled in to the edge, here from x = 30 to 9 with z kept. A place within
    // comes back unchanged.
    EXPECT_EQ(site->NextWorkFrom({30, 0, 4}), Vector3(9, 0, 4));
    EXPECT_EQ(site->NextWorkFrom({7, 0, -8}), Vector3(7, 0, -8));
}

TEST_F(Construction, BeginsWithTrucksThatTheWarehouseCanFill)
{
    for (const auto& [cargo, left] : {std::pair{CargoKinds::Rubble, 0.0f}, {CargoKinds::BuildingMaterials, 1}}) {
        truck.ClearCargo("");
        truck.LoadCargo(cargo, 1);
        site->EnableConstruction();
        // Enabling the site empties a truck that carries the wrong cargo but leaves building
        // materials on board.
        EXPECT_EQ(truck.cargoLoadedSize, left) << cargo;
    }
}

TEST_F(Construction, GrowsWithItsDeliveriesToTheFinishedHouse)
{
    site->EnableConstruction();
    EXPECT_FALSE(house->IsActive());
    truck.LoadCargo(CargoKinds::BuildingMaterials, 9);
    world.Run(3s);
    // Three seconds are too short for the 9 units, which is why the site still counts as in
    // progress. The tolerance allows for the timing of frames.
    EXPECT_NEAR(site->materialDeliveredSize, 4, 0.7f);
    EXPECT_TRUE(ConstructionBuildingController::BuildingInProgress());
    world.Run(7s);
    // 9 of 20 units give 0.45. That is 4.5 of the ten steps, and the step that was begun shows
    // too, which makes 5.
    EXPECT_NEAR(Progress(), 0.45f, 1e-4f);
    EXPECT_EQ(site->GetMissionProgress("mining"), 0.333f);
    EXPECT_EQ(ShownSteps(), 5);
    EXPECT_FALSE(ConstructionBuildingController::BuildingInProgress());

    Deliver(10);
    // 9 + 10 = 19 is one unit short of 20, yet the site completes. The second event must not have
    // come yet, as the closing animations are still to run.
    EXPECT_EQ(events, "completed ");
    EXPECT_TRUE(house->IsActive());
    // The reference turns false once its object is destroyed, so the steps are gone and not just
    // hidden.
    EXPECT_FALSE(steps);
    EXPECT_EQ(Preferences::GetInt("BuildingCompleted Plot"), 1);
    world.Run(7s);
    EXPECT_EQ(events, "completed finished ");
    EXPECT_FALSE(site->Object().IsActive());
}

TEST_F(Construction, ALoadFinishesItWhenLessThanHalfOfThatIsMissing)
{
    site->materialNeededSize = 24;
    site->EnableConstruction();
    // After these loads 14, 6 and 5 of the 24 units are missing, and the site stays open each
    // time. The 4 that follow leave one missing, and that completes it.
    for (const float load : {10, 8, 1}) {
        Deliver(load);
        EXPECT_EQ(events, "") << load;
    }
    Deliver(4);
    EXPECT_TRUE(events.starts_with("completed"));
}

TEST_F(Construction, GrowsAlsoByStepsWithoutAMeshOrWithAnEmptyOne)
{
    Mesh empty;
    site->brick = SceneObject::Create("Brick");
    // Even children get a renderer without a mesh, odd ones a mesh without content. Neither offers
    // a surface, and the delivery must still count in full.
    for (int i = 0; i < steps->ChildCount(); i++)
        steps->Child(i).AddComponent<MeshRenderer>().mesh = i % 2 ? &empty : nullptr;
    site->EnableConstruction();
    Deliver(10);
    EXPECT_NEAR(Progress(), 0.5f, 1e-4f);
}

TEST_F(Construction, WakesAsCompletedAndThenLeavesTrucksAlone)
{
    // The stored mark has to be there before the site wakes, since nobody calls EnableConstruction
    // here. The site then takes the finished state without raising its events again, as listeners
    // would otherwise see a second completion.
    Preferences::SetInt("BuildingCompleted Plot", 1);
    house->SetActive(false);
    BlockFrame old({"a"});
    site->preDemolitionBuildings = {old.Wake()};
    site->Object().SetActive(true);
    Deliver(10);
    EXPECT_TRUE(house->IsActive());
    EXPECT_FALSE(old.building);
    EXPECT_EQ(Progress(), 1);
    EXPECT_EQ(events, "");
    EXPECT_EQ(truck.cargoLoadedSize, 10);
    EXPECT_FALSE(ConstructionBuildingController::CurrentConstruction);
}

TEST_F(Construction, WaitsForTheOldBuildingToBeCleared)
{
    BlockFrame old({"a"});
    site->preDemolitionBuildings = {old.Wake()};
    site->EnableConstruction();
    Deliver(5);
    old.building->DestroyAll();
    world.Run(3s);
    // The old building has fallen but its rubble still lies there, so no step may show yet.
    EXPECT_EQ(ShownSteps(), 0);
    old.building->ClearAllRubble();
    world.Run(3s);
    // 5 of 20 units are 2.5 steps, shown as 3.
    EXPECT_EQ(ShownSteps(), 3);
}

TEST_F(Construction, NeitherTakesNorSpillsOtherCargo)
{
    site->EnableConstruction();
    truck.LoadCargo(CargoKinds::GoldOre, 10);
    world.Run(1s);
    EXPECT_EQ(Progress(), 0);
    // Set by hand to the needed amount, so the site completes without a delivery and the gold ore
    // on the truck can be seen to stay.
    site->materialDeliveredSize = 20;
    world.Run(2s);
    EXPECT_EQ(events, "completed ");
    EXPECT_EQ(truck.cargoLoadedSize, 10);
}

TEST_F(Construction, MeshesGrowTooAndItCompletesOnce)
{
    auto& frame = SceneObject::Create("Frame").AddComponent<SkinnedMeshRenderer>();
    frame.mesh = Resources::Load<Mesh>("Meshes/Tests/SinkingBox");
    site->skinnedMeshRenderersBuildingSteps = {frame};
    // Keeps the frame after completion, so that its weight can still be read below.
    site->dontDestroySkinnedMeshRenderersAfterCompleted = true;
    site->showAnimationOnCompleted = false;
    site->EnableConstruction();
    Deliver(10);
    EXPECT_NEAR(frame.blendShapeWeights.at(0), 0.5f, 1e-4f);
    Deliver(10);
    world.Run(8s);
    EXPECT_EQ(frame.blendShapeWeights.at(0), 1);
    // With the closing animation switched off no second event follows, and eight more seconds do
    // not complete the site again.
    EXPECT_EQ(events, "completed ");
}

TEST_F(Construction, ANewSiteDoesNotInheritTheCompletionOfItsName)
{
    Preferences::SetInt("BuildingCompleted Job 1", 1);
    site->EnableConstruction();
    // The name already carries a completion mark; beginning under it must start from zero.
    site->BeginUnderName("Job 1");
    EXPECT_EQ(Progress(), 0);
}

TEST_F(Construction, NeedingNothingItIsDone)
{
    // With zero needed there is no share to work out, so the site has to complete without any
    // delivery.
    site->materialNeededSize = 0;
    site->EnableConstruction();
    world.Run(1s);
    EXPECT_EQ(events, "completed ");
}

TEST(FinishedHouse, GivesHimBackHisControlsUnlessThePageOfHisJobDoes)
{
    for (const bool winsJob : {false, true}) {
        SCOPED_TRACE(winsJob);
        StoryWorld world;
        world.Start();
        world.Controller().ActivateMission(1);
        auto& site = *world.Spawn("Sites/BuildEdnasHouse", {0, 0, 30})
                          .GetComponentInChildren<ConstructionBuildingController>(true);
        site.EnableConstruction();
        site.CompleteBuilding();
        if (winsJob)
            world.Current().MissionCompleted();
        world.Run(6.5s);
        world.Window<ResultsWindow>().ButtonNormal();
        const auto hasControls = [&] { return !world.Window<GameplayWindow>().IsHidden(); };
        EXPECT_FALSE(hasControls());
        world.Run(0.8s);
        // Both flags must differ: without a won job the controls are back within 0.8 seconds, with
        // one they stay away until the wait after this.
        EXPECT_NE(hasControls(), winsJob) << "The page still counts his money.";
        world.Run(1s);
        EXPECT_TRUE(hasControls());
    }
}
