/*
 * Checks how machines damage a block building by contact, how fixed props are knocked loose and
 * put back, and how an object removes itself on a timer. Box makes a bare collider; Prop and Tool
 * add the behaviour to be tested. Each test builds its own world, sets these pieces down by hand
 * and runs the clock, so their places and the seconds together decide what touches what.
 */
#include "BlockFrame.h"
#include "Engine/Physics/RigidBody.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Props/DemolitionRigidbodyActivator.h"
#include "Game/Town/Shell/Props/DemolitionRigidbodyController.h"
#include "Game/Town/Shell/Props/DestroyObjects.h"
#include "Game/Town/Shell/Props/KinematicRigidbodyController.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Tools/DemolitionVehicleController.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

SceneObject& Box(Vector3 position, SceneObject* parent = nullptr)
{
    SceneObject& box = SceneObject::Create("Box", parent);
    box.SetPosition(position);
    box.AddComponent<BoxCollider>();
    return box;
}

DemolitionRigidbodyController& Prop(Vector3 position, SceneObject* parent = nullptr)
{
    auto& prop = Box(position, parent).AddComponent<DemolitionRigidbodyController>();
    prop.Rigid();
    return prop;
}

// A trigger that stands still round a place.
DemolitionVehicleController& Tool(Vector3 position, bool isDriven)
{
    SceneObject& machine = Box(position);
    machine.GetComponent<BoxCollider>()->SetTrigger(true);
    // Nine wide, so a tool at x = 1 reaches from -3.5 to 5.5 and touches the blocks and a prop at
    // x = 4 together.
    machine.GetComponent<BoxCollider>()->SetSize({9, 3, 3});
    machine.AddComponent<RigidBody>().SetKinematic(true);
    auto& driver = machine.AddComponent<VehicleDriver>();
    driver.SetEnabled(false);
    // A tool counts as driven by this field alone; with nobody in it, it neither damages blocks
    // nor frees props.
    if (isDriven)
        driver.driver = machine.AddComponent<PlayerInteraction>();
    return machine.AddComponent<DemolitionVehicleController>();
}

} // namespace

TEST(DemolitionTool, SteadyContactDealsTwiceItsStrengthASecond)
{
    struct Case {
        bool isDriven;
        bool mayDemolish;
        double frameSeconds;
        float damage;
    };
    // The first block loses 12 over 20 hits, 0.6 a hit, at 50 and at 144 frames a second alike:
    // damage goes by time and not by frames. Forbidding demolition spares the building but still
    // frees the prop.
    for (const auto [isDriven, mayDemolish, frameSeconds, damage] :
        {Case{true, true, 0.02, 12}, {true, true, 1 / 144.0, 12}, {true, false, 0.02, 0}, {false, true, 0.02, 0}}) {
        GameWorld world("FlatGround");
        world.SetFrameSeconds(frameSeconds);
        // The curve runs from 1 to 1, so the engine's level does not change the damage.
        Upgrade engine{.upgradeName = "engine", .upgradeCurve = Curve::Linear(0, 1, 200, 1)};
        SceneObject::Create("Upgrades").AddComponent<UpgradeController>().upgrades = {engine};
        UpgradeController::Instance->SetEnabled(false);
        BlockFrame frame({"aaa"}, 300);
        frame.Wake().EnableDemolition();
        auto& prop = Prop({4, 0.5f, 0});
        auto& tool = Tool({1, 1, 0}, isDriven);
        tool.baseDps = 2;
        tool.allowBuildingDemolition = mayDemolish;
        int hits = 0;
        const Subscription counting = tool.OnHitDestructiblePartEvent.Subscribe([&] { hits++; });

        // Half a hit's interval more than two seconds, so that the twentieth hit is surely in and
        // the twenty-first is not.
        world.Run(2.05s);
        EXPECT_NEAR(300 - frame.At(0, 0).demolitionChunk->currentDurability, damage, 0.01f);
        EXPECT_EQ(hits, damage > 0 ? 20 : 0);
        EXPECT_EQ(prop.IsFixed(), !isDriven);
    }
}

TEST(DemolitionTool, TriggersPauseAfterAHitByTheMachineItself)
{
    GameWorld world("FlatGround");
    BlockFrame frame({"aaa"}, 300);
    frame.Wake().EnableDemolition();
    auto& tool = Tool({1, 1, 0}, true);
    tool.hitInterval = 0.02f;
    world.Run(0.5s);
    world.RunFrames(1);
    tool.hitInterval = 0;
    // With the interval at 0 only the pause after this direct hit can hold the triggers back. It
    // lasts more than 0.08 and less than 0.14 seconds.
    tool.Collision(frame.At(frame.At(2, 0).IsFixed() ? 2 : 1, 0).Object(), false);
    // A reference, so it follows the block as it wears; afterHit is the copy to compare with.
    const float& left = frame.At(0, 0).demolitionChunk->currentDurability;
    const float afterHit = left;
    world.Run(0.08s);
    EXPECT_EQ(left, afterHit);
    world.Run(0.06s);
    EXPECT_LT(left, afterHit);
}

TEST(DemolitionProp, TheFallSpreadsOnlyAsFarAsItIsTold)
{
    for (const int step : {0, 1, 2, 3}) {
        GameWorld world("FlatGround");
        std::vector<DemolitionRigidbodyController*> tower;
        for (const float height : {0.5f, 1.5f, 2.5f})
            tower.push_back(&Prop({0, height, 0}));
        tower[0]->mass = 60;
        world.RunFrames(1);
        // The step is the number of props that come loose, counted from this one: 0 frees none, 2
        // frees the lower two and leaves the top fixed. A prop gives its body its own mass only
        // when it comes loose.
        tower[0]->ActivateRigidBody(step, true, false);
        for (int i = 0; i < 3; i++)
            EXPECT_EQ(tower[i]->IsFixed(), i >= step) << step;
        EXPECT_EQ(tower[0]->Rigid().Mass(), step > 0 ? 60 : 1);
        EXPECT_EQ(tower[1]->Rigid().Mass(), 1);

        // The middle one is held by the top for as long as that is fixed; the top only by the middle.
        tower[0]->CheckFreeNeighbors();
        EXPECT_EQ(tower[1]->IsFixed(), step < 2);
        tower[1]->CheckFreeNeighbors();
        EXPECT_EQ(tower[2]->IsFixed(), step < 2);
    }
}

TEST(DemolitionProp, AnActivatorKnocksBothKindsOfPropLoose)
{
    GameWorld world("FlatGround");
    auto& prop = Prop({0, 0.5f, 0});
    auto& other = Box({1, 0.5f, 0}).AddComponent<KinematicRigidbodyController>();
    other.addRigidbody = true;
    other.AddRigidbody();
    other.AddRigidbody();
    EXPECT_EQ(other.Object().GetComponents<RigidBody>().size(), 1);
    auto& falling = Prop({0.5f, 3, 0});
    // It falls between the two others and overlaps both. The last argument is true in this call
    // alone, where the prop has to free what it lands on.
    falling.ActivateRigidBody(1, false, true);
    world.Run(1s);
    EXPECT_FALSE(prop.IsFixed());
    EXPECT_FALSE(other.Rigid()->IsKinematic());
}

TEST(DemolitionProp, ReturnsOnceItsGraceIsOverAndThePlayerIsFar)
{
    GameWorld world("FlatGround");
    SceneObject& player = world.Spawn("Characters/Player", {5, 0, 0});
    player.SetActive(false);
    SceneObject& fence = SceneObject::Create("Fence");
    // The fence sleeps while the prop is set up, so the restart flag is already set when both
    // become active.
    fence.SetActive(false);
    auto& prop = Prop({0, 2, 0}, &fence);
    prop.restartComponentAfterTime = true;
    fence.SetActive(true);
    world.SetFrameSeconds(0.25);

    prop.ActivateRigidBody(1, false, false);
    // Long past the grace, yet the prop stays down because the player is only five metres off.
    world.Run(190s);
    EXPECT_LT(prop.Object().Position().y, 1);
    player.SetPosition({80, 0, 0});
    world.Run(3.5s);
    EXPECT_TRUE(prop.IsFixed());
    EXPECT_EQ(prop.Object().Position(), Vector3(0, 2, 0));
    EXPECT_EQ(prop.Object().Parent(), &fence);

    prop.ActivateRigidBody(1, false, false);
    // With the player far away only the grace counts, and it ends between 85 and 95 seconds.
    world.Run(85s);
    EXPECT_FALSE(prop.IsFixed());
    world.Run(10s);
    EXPECT_TRUE(prop.IsFixed());
}

TEST(DestroyObjects, TakesTheColliderFirstByTimesSetAfterItWasMade)
{
    GameWorld world;
    const Ref<SceneObject> box = Box({});
    auto& remover = box->AddComponent<DestroyObjects>();
    remover.disableColliderTime = 1;
    remover.destroyTime = 2;
    world.Run(0.9s);
    EXPECT_TRUE(box->GetComponent<Collider>()->IsEnabled());
    world.Run(1s);
    EXPECT_FALSE(box->GetComponent<Collider>()->IsEnabled());
    world.Run(0.2s);
    EXPECT_FALSE(box);
}
