/*
 * Checks that companions and outfits follow what lies in the player's slots, through walks,
 * drives, reloads, death, changes of character and a guest's session. An item moved into its slot
 * makes the manager on the player's body send a command to the host, which spawns the companion or
 * sets the outfit's name. Nothing has changed at once, so the tests run frames after each step.
 * KitWorld has one local player; the guest's test runs two peers in a SessionWorld.
 */
#include "Core/Logging/Logger.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Network/Network.h"
#include "Game/Front/Multiplayer/Companions/CompanionManager.h"
#include "Game/Front/Multiplayer/Companions/OutfitManager.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "ScreenWorld.h"
#include "SessionWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// The accessors look things up anew at each call, because a reload or a change of character can
// put another body in place of the old one. Do not keep their results across either.
struct KitWorld : ScreenWorld {
    KitWorld()
    {
        Start();
        // The spawn messages that the tests look for are of severity Info. The setting belongs to
        // the shared logger and outlives this world, so the destructor has to set it back.
        Log::Logger().SetAlwaysShown(Halvern::Severity::Info);
    }
    ~KitWorld() { Log::Logger().SetAlwaysShown(Halvern::Severity::None); }

    static SceneObject& Body() { return Player::Instance->Object(); }
    static PlayerInventoryModule& Bag() { return *Player::Instance->inventory; }
    static CompanionManager& Manager() { return *Body().GetComponent<CompanionManager>(); }
    static std::size_t Dogs() { return Scenes::FindAll<Companion>().size(); }
    // Dereferences the first companion found, so a test must know that there is one, as by an
    // ASSERT on Dogs().
    static Companion& Dog() { return *Ref(Scenes::FindFirst<Companion>()); }
    static float DogsDistance() { return Distance(Dog().Object().Position(), Body().Position()); }
    static bool DogDoes(const char* gait) { return Dog().Object().GetComponent<Animator>()->IsPlaying(gait); }
    static bool WearsOveralls() { return Body().Find("Overalls")->IsActive(); }

    void Put(const char* item, int slot, int frames = 6)
    {
        // A failed ASSERT returns from Put alone: the calling test goes on, without the frames.
        ASSERT_TRUE(Bag().Move(Bag().GetSlotIndex(item), slot));
        RunFrames(frames);
    }
    void Reload()
    {
        SceneLoader::Ins->ReloadLevel();
        // Waits for the end of the scene change, so that callers find the new body and not the old
        // one.
        ASSERT_TRUE(RunUntil([] { return !SceneLoader::IsChangingScene(); }));
    }
};

// A slot that equips nothing; moving an item here takes it off.
constexpr int FreeSlot = 20;

} // namespace

TEST(Companion, ComesWithItsItemAndLeavesWithIt)
{
    KitWorld world;
    // framesAway is how long the item is out of its slot before the next round puts it back. After
    // one to three frames the old dog's removal may still be under way, and still there must be
    // one dog, neither two nor none.
    for (const int framesAway : {6, 1, 2, 3}) {
        world.Put("Dog", Inventory::CompanionSlot, 10);
        ASSERT_EQ(world.Dogs(), 1u);
        // The dog appears 2 to the side of its owner and must still be within 0.3 of that spot
        // when the frames have run.
        EXPECT_LT(Distance(world.Dog().Object().Position(), world.Body().Position() + Vector3{-2, 0, 0}), 0.3f);
        EXPECT_EQ(world.Dog().companionText->text, "Bruno's companion");
        EXPECT_TRUE(world.Dog().HasAuthority());
        world.Put("Dog", FreeSlot, framesAway);
    }
    world.RunFrames(5);
    EXPECT_EQ(world.Dogs(), 0u);
    EXPECT_FALSE(world.Manager().isCompanionInstantiated);
    EXPECT_TRUE(world.HasLogged("Companion ''Dog'' of the player ''Bruno'' has been spawned."));
}

TEST(Companion, WalksAfterItsOwnerAndStandsWhenNear)
{
    KitWorld world;
    world.Put("Dog", Inventory::CompanionSlot);
    // At 0 the dog does not run, even for an owner 15 away. It must be seen walking at 4 units a
    // second.
    world.Dog().runsBeyond = 0;
    Player::Instance->Teleport({0, 0, 15});
    world.Run(2s);
    EXPECT_TRUE(world.DogDoes("Walk"));
    EXPECT_NEAR(world.Dog().Object().GetComponent<NavigationAgent>()->Velocity().Length(), 4, 0.1f);
    // At that pace the way takes less than four seconds, so five in all are enough to arrive. It
    // stops short of the owner, between 1.2 and 2 from him.
    world.Run(3s);
    EXPECT_TRUE(world.DogDoes("Idle") && world.Dog().isStopped);
    EXPECT_NEAR(world.DogsDistance(), 1.6f, 0.4f);
}

TEST(Companion, TheDogKeepsUpWithARunnerAndTurnsUpAfterADrive)
{
    KitWorld world;
    world.Put("Dog", Inventory::CompanionSlot);
    Input::Press(Key::W);
    world.Run(8s);
    EXPECT_LT(world.DogsDistance(), 6);
    Input::Release(Key::W);

    Player::Instance->Teleport({0, 0, -80});
    SceneObject& car = world.Spawn("Vehicles/Cars/Hatchback", {3, 0, -80});
    world.RunFrames(5);
    Player::Instance->playerInteraction->GetInVehicle(*car.GetComponent<VehicleSync>());
    world.Run(2s);
    Input::Press(Key::W);
    world.Run(8s);
    // The dog does not keep up with a car and is left more than 30 behind. Two frames after the
    // exit it is back beside the player, which it could not manage on foot.
    EXPECT_GT(world.DogsDistance(), 30);
    Input::Release(Key::W);
    Player::Instance->playerInteraction->InstantExitVehicle();
    world.RunFrames(2);
    EXPECT_LT(world.DogsDistance(), 3);
}

TEST(Companion, DogAndOverallsOutlastReloadDeathAndEveryChangeOfCharacter)
{
    KitWorld world;
    world.Put("Dog", Inventory::CompanionSlot);
    world.Put("Overalls", Inventory::OutfitSlot);
    const auto expectBoth = [&](const std::string& after) {
        SCOPED_TRACE(after);
        world.Run(0.5s);
        EXPECT_TRUE(world.WearsOveralls());
        ASSERT_EQ(world.Dogs(), 1u);
        EXPECT_EQ(world.Dog().owner.Get(), &world.Body());
        // Moving the player 8 away shows that the dog follows the present body, and does not
        // merely exist.
        Player::Instance->Teleport(world.Body().Position() + Vector3{0, 0, 8});
        world.Run(3s);
        EXPECT_LT(world.DogsDistance(), 2);
    };
    world.Reload();
    expectBoth("reload");
    Player::Instance->healthModule->Death();
    world.Run(1s);
    world.Reload();
    expectBoth("death");
    // The list returns to 1 at the end, so a body that was already worn and left is taken up a
    // second time.
    for (const int character : {1, 2, 3, 4, 0, 1}) {
        CharactersController::Ins->SelectCharacter(character);
        expectBoth(world.Body().Name());
    }

    // A body that was put away in them does not keep them.
    world.Put("Overalls", FreeSlot);
    world.Put("Dog", FreeSlot + 1);
    // Character 0 was left while it had both. On its return it has to go by the slots, emptied
    // since, and not by what it wore.
    CharactersController::Ins->SelectCharacter(0);
    world.RunFrames(6);
    EXPECT_FALSE(world.WearsOveralls());
    EXPECT_EQ(world.Dogs(), 0u);
}

TEST(Companion, TheHostBelievesNoOwnerAndMakesOneForEachPlayer)
{
    KitWorld world;
    SceneObject& door = world.Spawn("Multiplayer/Companions/SlidingDoor", {30, 0, 0});
    ASSERT_TRUE(Engine::Network::Spawn(door));
    CompanionManager& manager = world.Manager();
    manager.inventoryModule = nullptr; // It asks for nothing by itself.
    world.Put("Dog", Inventory::CompanionSlot);

    // Cat is no known companion. The host must spawn nothing for it, not even the Dog that lies in
    // the slot.
    manager.CmdInstantiateCompanion(world.Body(), "", "Cat", true, {}, {});
    world.RunFrames(4);
    EXPECT_EQ(world.Dogs(), 0u);

    // Nine commands without a frame between them, with the door given as owner. They must come to
    // a single dog, and it belongs to the body whose manager took the command, whatever the
    // argument says.
    for (int i = 0; i < 3; i++) {
        manager.CmdClearCompanion("", false);
        manager.CmdInstantiateCompanion(door, "", "Dog", true, {}, {});
        manager.CmdInstantiateCompanion(door, "", "Dog", true, {}, {});
    }
    world.RunFrames(4);
    ASSERT_EQ(world.Dogs(), 1u);
    EXPECT_EQ(world.Dog().owner.Get(), &world.Body());

    const Ref<SceneObject> body = world.Body();
    // Passes the identity on the player's own body, which must still exist afterwards.
    world.Dog().RpcDestroyCompanion(manager.Identity());
    world.RunFrames(4);
    ASSERT_TRUE(body);

    CharactersController::Ins->SelectCharacter(1);
    world.RunFrames(10);
    // Empties the log, so the last check sees nothing of earlier spawns. manager is still the one
    // on the body of the former character, and its commands must have no effect.
    world.TakeLog();
    manager.CmdClearCompanion("", false);
    manager.CmdInstantiateCompanion(world.Body(), "", "Dog", true, {}, {});
    world.RunFrames(4);
    EXPECT_FALSE(world.HasLogged("has been spawned")) << "The body that he has left got one.";
}

TEST(Companion, AGuestKeepsHisDogAndOutfitThoughTheHostCannotSeeHisSlots)
{
    // Describes the players' components: a bag, a manager that knows one companion, and an outfit
    // manager whose outfit has a name but no object. The test therefore reads the outfit's name
    // instead of looking for clothes.
    SessionWorld world(R"({ "type": "PlayerInventoryModule" },
        { "type": "CompanionManager", "inventoryModule": ".",
          "companions": [ { "name": "Dog", "companionTemplate": "template:Multiplayer/Companions/Dog" } ] },
        { "type": "OutfitManager", "inventoryModule": ".", "outfits": [ { "name": "Overalls" } ] })");
    Engine::NetworkManager& host = world.StartHost(true);
    Engine::NetworkManager& guest = SessionWorld::MakeManager(host.Server().Port());
    guest.StartClient();
    ASSERT_TRUE(world.RunUntil([&] {
        const auto* player = guest.Client().LocalPlayer();
        return player && player->Object().IsActive();
    }));
    const SceneObject& body = guest.Client().LocalPlayer()->Object();
    auto& slots = body.GetComponent<PlayerInventoryModule>()->slots;
    // Both peers live in one process, so the scene can hold the host's copy of the dog beside the
    // guest's. The owner tells them apart, since this one must point to the guest's own body.
    const auto hisDog = [&]() -> Companion* {
        for (Companion* dog : Scenes::FindAll<Companion>()) {
            if (dog->owner.Get() == &body)
                return dog;
        }
        return nullptr;
    };

    // Changes the guest's copy of the slots alone, so the host can learn of the dog just from the
    // guest's request.
    slots[Inventory::CompanionSlot] = {Item("Dog"), 1};
    ASSERT_TRUE(world.RunUntil(hisDog));
    const Ref<Companion> dog = hisDog();
    // The answer to this comes behind whatever the host has said of the dog.
    world.RunFrames(5);
    slots[Inventory::OutfitSlot] = {Item("Overalls"), 1};
    ASSERT_TRUE(
        world.RunUntil([&] { return body.GetComponent<OutfitManager>()->currentOutfitName.Get() == "Overalls"; }));
    // The Ref stands for the first dog. One that was destroyed and spawned anew would fail here.
    EXPECT_TRUE(dog);

    slots[Inventory::CompanionSlot] = {};
    // Empty means that the dog is gone from both peers.
    EXPECT_TRUE(world.RunUntil([] { return Scenes::FindAll<Companion>().empty(); }));
}

TEST(OutfitManager, ShowsOneOutfitAndKeepsItForANameThatItDoesNotKnow)
{
    KitWorld world;
    OutfitManager& manager = *world.Body().GetComponent<OutfitManager>();
    SceneObject& clothes = SceneObject::Create("Clothes");
    SceneObject& suit = SceneObject::Create("Suit");
    manager.defaultOutfit = clothes;
    manager.outfits.push_back({"Suit", suit});
    const auto shown = [&] { return std::tuple(clothes.IsActive(), world.WearsOveralls(), suit.IsActive()); };

    world.Put("Overalls", Inventory::OutfitSlot);
    EXPECT_EQ(shown(), std::tuple(false, true, false));
    world.Put("Overalls", FreeSlot);
    // With nothing in the slot the default outfit is shown again.
    EXPECT_EQ(shown(), std::tuple(true, false, false));

    // Without its bag the manager no longer goes by the slot, so the commands alone decide. Tutu
    // is no known outfit, and the suit chosen before it must stay on.
    manager.inventoryModule = nullptr;
    for (const char* name : {"Suit", "Tutu"}) {
        manager.CmdSetOutfit(name);
        world.RunFrames(4);
        EXPECT_EQ(shown(), std::tuple(false, false, true)) << name;
    }
}
