/*
 * Follows the player and bots in and out of cars: through the door, by theft, by a leap at speed,
 * on foot after a car, and when something interrupts them. Input goes in through keys, the mouse
 * or direct requests to the seats; the tests then let a measured time pass and look at the
 * character, the seats and the car together. Two helpers state what a clean end means, the player
 * fully on foot and the car fully empty, because either side could keep a stale flag. Times such
 * as 1.4 or 4.6 seconds follow the length of the boarding and theft sequences, so changing those
 * sequences means changing the tests.
 */
#include "CarYard.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Render/Camera.h"
#include "Engine/Store/Preferences.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/ManageTPController.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"

#include <functional>

namespace {

using State = ButtonVehicle::ButtonState;

// Asks every holder of the in-vehicle state separately, the static flag, the interaction and the
// inventory, since they could disagree. Control, collision and the camera must be back too.
void ExpectOnFoot()
{
    const Player& player = *Player::Instance;
    EXPECT_FALSE(
        PlayerInteraction::PlayerInVehicle() || player.playerInteraction->inVehicle() || player.inventory->inCar());
    EXPECT_FALSE(player.playerInteraction->IsBlocked() || player.healthModule->IsUnconscious());
    EXPECT_TRUE(player.Object().GetComponent<CharacterController>()->IsActiveAndEnabled());
    EXPECT_EQ(CameraManager::Ins->GetActiveCamera(), ManageTPController::GetPlayerCamera());
}

// Covers both kinds of driver: no player or bot may hold the wheel, the controller may follow
// neither, and the radio object must be gone from the car.
void ExpectEmpty(const CarYard& yard)
{
    EXPECT_FALSE(yard.seats.isPlayerInside() || yard.seats.AI || yard.seats.IsDriverSeatTaken());
    EXPECT_FALSE(yard.car.canDrive || yard.car.isControlledByCarAi || yard.object.Find("Radio"));
}

float FromPoint(const PlayerInteraction& character, const SceneObject* point)
{
    return Distance(character.Object().Position(), point->Position());
}

} // namespace

TEST(VehicleSync, ThePlayerGetsInThroughTheDoorAndStepsOutOfAStandingCar)
{
    CarYard yard;
    const VehicleSync::Seat& seat = yard.seats.seats[0];
    // Each event adds its word here, so one comparison at the end checks the order as well as the
    // number of calls.
    std::string told;
    Subscriptions listening;
    yard.seats.OnPlayerEntering.Subscribe(listening, [&] { told += "entering "; });
    yard.seats.OnPlayerEntered.Subscribe(listening, [&] { told += "entered "; });
    yard.seats.OnPlayerExit.Subscribe(listening, [&] { told += "exit "; });
    PlayerInteraction::PlayerInOutVehicleEvent().Subscribe(listening, [&](bool in) { told += in ? "in " : "out "; });

    yard.Tap(Key::G);
    yard.Run(0.6s);
    // About 0.6 seconds in, the door stands open and the car cannot be driven yet. It is shut
    // again when the next check comes, a second later.
    EXPECT_NEAR(seat.Door->LocalEulerAngles().y, 65, 0.1f);
    EXPECT_FALSE(yard.car.canDrive);
    yard.Tap(Key::G); // Nobody turns round half way in.
    yard.Run(1s);
    EXPECT_NEAR(Angle(seat.Door->LocalRotation(), {}), 0, 0.1f);
    EXPECT_TRUE(yard.car.canDrive && Player::IsPlayer(*seat.Door) && Player::Instance->animator->IsPlaying("Seated1"));
    EXPECT_EQ(CameraManager::Ins->GetActiveCamera(), ManageTPController::GetVehicleCamera());

    yard.Tap(Key::G);
    yard.Run(2.3s);
    // Getting out has its own length: he still counts as inside after 2.3 seconds and has to be
    // out 0.3 later.
    EXPECT_TRUE(CarYard::Me().inVehicle());
    yard.Run(0.3s);
    ExpectOnFoot();
    ExpectEmpty(yard);
    EXPECT_LT(FromPoint(CarYard::Me(), seat.EnterPoint.Get()), 0.1f);
    EXPECT_EQ(told, "in entering entered exit out ");
    // Boarding once more shows that the first round left nothing behind that blocks the seat.
    yard.GetIn();
}

TEST(VehicleSync, WhereAHouseBarsTheDoorHeStepsOutOnTheOtherSide)
{
    CarYard yard;
    yard.GetIn();
    SceneObject& house = SceneObject::Create("House");
    // The box spans x from -7.1 to -1.1 beside the car, right at the driver's door. The way out is
    // then on the right, where x is positive.
    house.SetPosition(yard.object.ToWorld({-4.1f, 2, 0}));
    house.AddComponent<BoxCollider>().SetSize({6, 6, 12});
    yard.Tap(Key::G);
    yard.Run(3s);
    ExpectOnFoot();
    EXPECT_GT(yard.object.ToLocal(CarYard::Me().Object().Position()).x, 1.2f);
}

TEST(VehicleSync, WhoLeapsOutAtALowWallComesDownOnTheOtherSide)
{
    CarYard yard;
    yard.GetIn();
    SceneObject& rim = SceneObject::Create("Rim");
    // Stands on the ground, 0.7 high, and its edge is 1.1 from the car's middle. It is low, but
    // still bars the leap on that side.
    rim.SetPosition(yard.object.ToWorld({-2.6f, 0.35f, 0}));
    rim.AddComponent<BoxCollider>().SetSize({3, 0.7f, 12});
    yard.SetSpeed(25);
    yard.RunFrames(2);
    yard.Tap(Key::G);
    // Stops the car once he is leaving, so that his place relative to it shows the side he took
    // and not the distance it has driven on.
    yard.SetSpeed(0);
    yard.Run(0.6s);
    ASSERT_TRUE(CarYard::MyHealth().isKnockedOver);
    EXPECT_GT(yard.object.ToLocal(CarYard::Me().Object().Position()).x, 1.2f);
    yard.Run(9s);
    ExpectOnFoot();
    EXPECT_NEAR(CarYard::Me().Object().Position().y, 0, 0.05f);
}

TEST(VehicleSync, OutOfAFastCarHeTumblesAndGetsUpWhileItRollsToAStop)
{
    CarYard yard;
    CarYard::Widen();
    yard.GetIn();
    yard.Hold({Key::W}, 3s);
    // Pressed directly because Hold would release it. The throttle is still down while he leaps,
    // and the car must roll to a stop without him all the same.
    Input::Press(Key::W);
    yard.Tap(Key::G);
    yard.Run(0.6s);
    Input::Release(Key::W);
    EXPECT_TRUE(CarYard::MyHealth().isKnockedOver);
    const float leftAt = CarYard::Me().Object().Position().z;
    yard.Run(9s);
    ExpectOnFoot();
    ExpectEmpty(yard);
    // He has to be carried on by at least two metres from where he was when knocked over, and not
    // drop on the spot.
    EXPECT_GT(CarYard::Me().Object().Position().z, leftAt + 2);
    EXPECT_NEAR(CarYard::Me().Object().Position().y, 0, 0.1f);
    EXPECT_NEAR(yard.Speed(), 0, 0.1f);
}

TEST(VehicleSync, ThePlayerDragsTheDriverOutAndTakesOverAtAnyFrameRate)
{
    for (const double rate : {24.0, 50.0, 144.0}) {
        CarYard yard;
        const PlayerInteraction& driver = yard.SeatBot(0);
        EXPECT_TRUE(yard.seats.AI && yard.car.isControlledByCarAi && !yard.car.canDrive);
        yard.Tap(Key::G);
        // Set only after the theft has begun, so the drivers are seated alike and just the
        // sequence runs at the tested rate.
        yard.SetFrameSeconds(1 / rate);
        yard.Run(4.6s);
        // Late in the theft the player is still outside, the theft camera is on and the driver
        // lies exactly at the point he is thrown to. Some 1.1 seconds later the player has the
        // wheel.
        EXPECT_FALSE(yard.seats.isPlayerInside());
        EXPECT_TRUE(Player::Instance->manageTPController->carTheftCamera->IsActive());
        EXPECT_LT(FromPoint(driver, yard.seats.seats[0].GetKickedOutPoint()), 0.01f);
        yard.Run(1.1s);
        EXPECT_TRUE(yard.car.canDrive && yard.seats.isPlayerInside());
        EXPECT_FALSE(yard.seats.AI || yard.car.isControlledByCarAi || driver.inVehicle() || driver.IsBlocked());
        yard.Hold({Key::W}, 2s);
        EXPECT_GT(yard.Speed(), 25);
        // The car has driven off by now; the driver must have stayed behind and not still be
        // attached to it.
        EXPECT_LT(driver.Object().Position().z, 1);
    }
}

TEST(VehicleSync, ATheftAndTheDriveCountForAchievements)
{
    CarYard yard;
    yard.Spawn("Shell/Economy");
    yard.SeatBot(0);
    yard.Tap(Key::G);
    // As long as the whole theft takes, 4.6 and 1.1 seconds. The walked distance is read only now,
    // so the steps to the door do not count against the drive.
    yard.Run(5.7s);
    const float walked = Preferences::GetFloat("CurrentValuewalker");
    yard.Hold({Key::W}, 2s);
    EXPECT_EQ(Preferences::GetFloat("CurrentValuethief"), 1);
    // The car starts near z = 0 and runs straight, so its z is the distance driven.
    EXPECT_NEAR(Preferences::GetFloat("CurrentValuedriver"), yard.object.Position().z, 0.5f);
    EXPECT_EQ(Preferences::GetFloat("CurrentValuewalker"), walked);
}

TEST(VehicleSync, APolicemanStaysOutside)
{
    CarYard yard;
    // Under this title the player pulls the driver out but does not take the seat. The car ends up
    // empty and he is free to walk.
    MultiProjectTypeConfig::ChooseTitle("Farrowind");
    const PlayerInteraction& driver = yard.SeatBot(0);
    yard.Tap(Key::G);
    yard.Run(5.5s);
    ExpectOnFoot();
    ExpectEmpty(yard);
    EXPECT_FALSE(driver.inVehicle());
}

TEST(VehicleSync, ARefusedSeatChangesNothing)
{
    // In turn: a seat number past the end, a negative one, a locked car, one not bought, one whose
    // driver is just getting out, the seat beside a bot at the wheel, and a seat already taken.
    const std::pair<int, std::function<void(CarYard&)>> cases[] = {
        {2, [](CarYard&) {}},
        {-1, [](CarYard&) {}},
        {0, [](CarYard& yard) { yard.seats.LockVehicle(); }},
        {0, [](CarYard& yard) { yard.seats.isLockedNoBought = true; }},
        {0, [](CarYard& yard) { yard.seats.RequestExiting(yard.SeatBot(0), false); }},
        {1, [](CarYard& yard) { yard.SeatBot(0); }},
        {1, [](CarYard& yard) { yard.SeatBot(1); }},
    };
    for (const auto& [seatID, prepare] : cases) {
        CarYard yard;
        prepare(yard);
        // Preparing a case may itself have marked the car as used, so the mark is cleared just
        // before the request under test.
        yard.seats.wasUsed = false;
        yard.seats.RequestEntering(seatID, CarYard::Me());
        yard.Run(2s);
        ExpectOnFoot();
        EXPECT_FALSE(yard.seats.wasUsed || yard.seats.isPlayerInside() || yard.object.Find("Radio"));
    }
}

TEST(VehicleSync, APassengerNeitherTakesNorGivesUpTheWheel)
{
    CarYard yard;
    yard.GetIn();
    PlayerInteraction& passenger = yard.SeatBot(1);
    // A bot beside the player must not switch the car over to its own control, and his leaving
    // must not take the wheel from the player.
    EXPECT_FALSE(yard.seats.AI || yard.car.isControlledByCarAi);
    yard.seats.RequestExiting(passenger, false);
    yard.Hold({Key::W}, 3s);
    EXPECT_GT(yard.Speed(), 30);
}

TEST(VehicleSync, EveryInterruptionAtEveryMomentLeavesHimOnFoot)
{
    // Getting in, sitting at the wheel, getting out, and dragging a driver out. Each is left
    // unfinished or seated, so the player is blocked when the interruption comes.
    const std::function<void(CarYard&)> moments[] = {
        [](CarYard& yard) { yard.Tap(Key::G); },
        [](CarYard& yard) { yard.GetIn(); },
        [](CarYard& yard) { yard.GetIn(), yard.Tap(Key::G); },
        [](CarYard& yard) { yard.SeatBot(0), yard.Tap(Key::G); },
    };
    const std::function<void(CarYard&)> interruptions[] = {
        [](CarYard&) { Player::Instance->Teleport({20, 0, 0}); },
        [](CarYard&) { CharactersController::Ins->SelectCharacter(1); },
        [](CarYard& yard) { yard.object.SetActive(false); },
        [](CarYard& yard) { CarYard::MyHealth().UpdateHealth(500), yard.health.DestroyVehicle(); },
    };
    for (const auto& moment : moments) {
        for (const auto& interrupt : interruptions) {
            // The distance from the start of each array is the index, so a failure names its pair
            // among the 16.
            SCOPED_TRACE(Format("moment {0}, interruption {1}", &moment - moments, &interrupt - interruptions));
            CarYard yard;
            moment(yard);
            ASSERT_TRUE(CarYard::Me().IsBlocked());
            interrupt(yard);
            // Nine seconds are enough for the longest way back, being thrown from the exploding
            // car and getting up again.
            yard.Run(9s);
            ExpectOnFoot();
            ExpectEmpty(yard);
        }
    }
}

TEST(VehicleSync, AReloadWhileDrivingLeavesOneLivingPlayerOnFoot)
{
    GameWorld world("Game");
    world.Run(2s);
    SceneObject& car = world.Spawn("Vehicles/Cars/Coupe", Player::Instance->Object().Position() + Vector3::Up() * 3);
    Scenes::All().back()->Adopt(car);
    CarYard::Me().GetInVehicle(*car.GetComponent<VehicleSync>());
    world.Run(1.5s);
    ASSERT_TRUE(PlayerInteraction::PlayerInVehicle());
    SceneLoader::Ins->ReloadLevel();
    world.Run(2s);
    ExpectOnFoot();
    // Counts the players flagged as the user's own. Exactly one may be left, neither a leftover
    // from the old level nor none.
    EXPECT_EQ(std::ranges::count(Scenes::FindAll<Player>(), true, &Player::isPlayer), 1);
}

TEST(ButtonVehicle, ShowsNearAnOpenCarAndIsTappedThroughThePicture)
{
    for (const auto [title, getsIn] : {std::pair{"Brevantor", true}, {"Glenmorvy", false}}) {
        CarYard yard;
        MultiProjectTypeConfig::ChooseTitle(title);
        const ButtonVehicle& button = *yard.seats.buttonVehicle;
        EXPECT_TRUE(button.getInButton->IsActive() && button.getInHandTutorial->IsActive());
        const Camera& camera = *CameraManager::Ins->GetActiveCamera();
        const Vector3 sign = camera.WorldToScreen(button.Object().Position());
        Input::MoveMouse({sign.x, sign.y});
        SceneObject& wall = SceneObject::Create("Wall");
        // A small box halfway between the camera and the sign covers it, so the first press must
        // do nothing.
        wall.SetPosition((camera.Object().Position() + button.Object().Position()) / 2);
        wall.AddComponent<BoxCollider>().SetSize({0.2f, 0.2f, 0.2f});
        Input::Press(MouseButton::Left);
        yard.RunFrames(2);
        EXPECT_FALSE(yard.seats.isPlayerInside());
        // The button has to be let go before the second try, so that it is a new press and not the
        // old one held on.
        Input::Release(MouseButton::Left);
        wall.SetActive(false);
        yard.RunFrames(2);
        Input::Press(MouseButton::Left);
        yard.RunFrames(2);
        // Under the second title the same tap has no effect, and the tutorial hand counts as shown
        // only where the tap got him in.
        EXPECT_EQ(yard.seats.isPlayerInside(), getsIn);
        EXPECT_EQ(ButtonVehicle::isTutorialHandShowed(), getsIn);
    }
}

TEST(ButtonVehicle, OnlyAButtonThatShowsAnswersTheKey)
{
    CarYard yard;
    ButtonVehicle& button = *yard.seats.buttonVehicle;
    // Shared by every button and kept beyond this yard, so it has to be set back below or later
    // tests would find no button.
    ButtonVehicle::forceHideGetInButton() = true;
    yard.Tap(Key::G);
    // The offer itself still stands and only its picture is hidden, yet the key must not act on
    // it.
    EXPECT_EQ(button.State(), State::GetIn);
    EXPECT_FALSE(button.getInButton->IsActive());
    ButtonVehicle::forceHideGetInButton() = false;

    yard.seats.isLockedNoBought = true;
    yard.Tap(Key::G);
    EXPECT_TRUE(button.lockedButton->IsActive());
    yard.seats.UnlockVehicle();
    yard.RunFrames(2);
    // Ten metres away the offer ends, so the key has nothing to answer.
    Player::Instance->Teleport({-10, 0, 0});
    yard.Tap(Key::G);
    EXPECT_EQ(button.State(), State::None);
    ExpectOnFoot();

    // Between two cars he takes the one that he faces, and the other one's sign goes.
    const auto& other = *yard.Spawn("Vehicles/Cars/Van", {-4.5f, 0, 0}).GetComponent<VehicleSync>();
    // He stands at x = -2, between the van at -4.5 and the yard's car at 0. Turned to -90 degrees
    // he faces the van, turned to 90 the other car.
    Player::Instance->Teleport({-2, 0, 0});
    yard.Run(0.2s);
    EXPECT_EQ(other.buttonVehicle->State(), State::GetIn);
    Player::Instance->Object().SetEulerAngles({0, -90, 0});
    EXPECT_EQ(CarYard::Me().NearestOffer(), other.buttonVehicle.Get());
    Player::Instance->Object().SetEulerAngles({0, 90, 0});
    yard.GetIn();
    EXPECT_EQ(other.buttonVehicle->State(), State::None);
}

TEST(PlayerAI, RunsToItsSeatAndAfterwardsToTheRefugeIfThereIsOne)
{
    for (const bool freeSeat : {false, true}) {
        CarYard yard;
        const Vector3 refuge{-15, 0, 10};
        if (freeSeat) {
            SceneObject& mark = SceneObject::Create("Refuge");
            // Bots find a refuge by this tag. Without such an object in the scene the bot stays
            // where he stepped out.
            mark.SetTag("BOTWAYPOINT");
            mark.SetPosition(refuge);
        }
        auto& bot = *yard.Spawn("Characters/Pedestrian", {8, 0, 10}).GetComponent<PlayerAI>();
        bot.targetedVehicle = yard.seats;
        bot.takeFreeSeat = freeSeat;
        yard.Run(8s);
        // A bot told to take a free seat sits beside the wheel in seat 1, so the car is not under
        // his control. Otherwise he takes seat 0 and drives.
        const VehicleSync::Seat& seat = yard.seats.seats[freeSeat ? 1 : 0];
        ASSERT_TRUE(seat.PlayerSitting);
        EXPECT_EQ(yard.car.isControlledByCarAi, !freeSeat);

        bot.ForceExitVehicle();
        yard.Run(14s);
        EXPECT_FALSE(seat.Player);
        EXPECT_LT(Distance(bot.Object().Position(), freeSeat ? refuge : seat.EnterPoint->Position()), 2);
    }
}

TEST(PlayerAI, RunsAfterACarThatHasLeftAndDragsNobodyOutFromAfar)
{
    CarYard yard;
    auto& bot = *yard.Spawn("Characters/Pedestrian", {14, 0, -10}).GetComponent<PlayerAI>();
    yard.GetIn();
    bot.GetInTheVehicle(yard.seats, false);
    yard.Hold({Key::W}, 2s);
    yard.Hold({Key::Space}, 1.5s);
    yard.Run(1s);
    ASSERT_GT(yard.object.Position().z, 10);
    // The bot was sent to the car while it stood near him. It is more than ten metres off by now,
    // and he may not pull the player out before he has caught up.
    EXPECT_TRUE(yard.seats.isPlayerInside());
    // Gives the bot up to 20 seconds to reach the car, and ends as soon as the player is out.
    for (int i = 0; i < 40 && yard.seats.isPlayerInside(); i++)
        yard.Run(0.5s);
    EXPECT_FALSE(yard.seats.isPlayerInside()) << "He is there at last.";
}

TEST(PlayerAI, SentElsewhereHeDoesNotBoardFromThere)
{
    CarYard yard;
    auto& bot = *yard.Spawn("Characters/Pedestrian", {14, 0, 10}).GetComponent<PlayerAI>();
    yard.RunFrames(2);
    bot.GetInTheVehicle(yard.seats, false);
    // A new goal replaces the order to board. He must walk there, and the car must stay without a
    // driver.
    bot.SetMovePosition({14, 0, 20}, 6);
    yard.Run(8s);
    EXPECT_LT(Distance(bot.Object().Position(), {14, 0, 20}), 2);
    EXPECT_FALSE(yard.seats.IsDriverSeatTaken());
}

TEST(PlayerAI, ABoxerBoardsWithoutDelayAndStrikesAgainOnceHeIsOut)
{
    CarYard yard;
    Player::Instance->Teleport({-10, 0, -10});
    auto& boxer = *yard.Spawn("Characters/Pedestrian", {14, 0, 20}).GetComponent<PlayerAI>();
    yard.RunFrames(2);
    boxer.ChangeBotType(PlayerAI::BotTypeEnum::Boxer);
    boxer.GetInTheVehicle(yard.seats, false);
    yard.Run(10s);
    ASSERT_TRUE(yard.seats.seats[0].PlayerSitting);

    // The ride must not change what he is: once out and given an enemy 1.5 metres away, he has to
    // land a blow within five seconds.
    yard.seats.RequestExiting(*yard.seats.seats[0].Player, false);
    yard.Run(3s);
    Player::Instance->Teleport(boxer.Object().Position() + Vector3{-1.5f, 0, 0});
    const float before = CarYard::MyHealth().currentHealth;
    boxer.SetEnemyTarget(&Player::Instance->Object());
    yard.Run(5s);
    EXPECT_LT(CarYard::MyHealth().currentHealth, before);
}

TEST(PlayerAI, AHandcuffedBoxerStopsFighting)
{
    CarYard yard;
    Player::Instance->Teleport({-10, 0, 0});
    auto& boxer = *yard.Spawn("Characters/Pedestrian", {-10, 0, 3}).GetComponent<PlayerAI>();
    yard.RunFrames(2);
    // One blow is enough to turn him on the player. The check after five seconds makes sure that
    // he really fights before he is handcuffed.
    boxer.Object().GetComponent<Health>()->TakeDamage(1, AttackType::MMA, {}, true);
    yard.Run(5s);
    const float left = CarYard::MyHealth().currentHealth;
    ASSERT_LT(left, CarYard::MyHealth().maxHealth);
    boxer.Object().GetComponent<PlayerInteraction>()->isHandcuffed = true;
    yard.Run(3s);
    // May be higher than before, as health can come back, but no new blow may lower it.
    EXPECT_GE(CarYard::MyHealth().currentHealth, left);
}

TEST(VehicleSync, FrightenedDriverLeavesHisCar)
{
    CarYard yard;
    PlayerInteraction& driver = yard.SeatBot(0);
    auto& brain = *driver.Object().GetComponent<PlayerAI>();
    // Raising and lowering his hands is enough to frighten him. He then leaves the car by himself
    // and stays fearful.
    brain.HandsUp();
    brain.EndHandsUp();
    yard.Run(4s);
    EXPECT_FALSE(driver.inVehicle());
    EXPECT_TRUE(brain.isfearful());
}
