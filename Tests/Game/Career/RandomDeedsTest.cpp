/*
 * Plays each title by chance, deed after deed, and looks after them whether the player can still
 * move and whether the world around him is sound. A Dabbler chooses a deed by weight, writes it
 * into his story and carries it out with keys, clicks or direct calls; with each frame he also
 * checks the money and the rings of the machines. At the end he has to win one more mission. Any
 * fault is thrown as an exception with the last deeds in it, and DabbleIn turns it into a failed
 * test for that seed. A seed fixes the choices, but waits in real time may still shift them.
 */
#include "Career/Me.h"
#include "Career/Pilot.h"
#include "Career/Playthrough.h"
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Camera.h"
#include "Engine/Sound/Mixer.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/GameLayers.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Monetisation/Billboards/GadsmeSceneObject.h"
#include "Game/Front/Screens/Kit/KeyCap.h"
#include "Game/Front/Screens/Kit/UIButton.h"
#include "Game/Front/Screens/Stores/GunStoreWindow.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/RewardSpots/ATMController.h"
#include "Game/Town/RewardSpots/MoneyPile.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "Game/Town/Shell/World/TriggerChangeScene.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "Game/Town/Vehicles/Pads/TriggerInGameButton.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <deque>
#include <limits>
#include <random>
#include <set>
#include <span>

using Engine::StandInScreen;

namespace {

// Given to the game for odd seeds; even ones get an empty text instead.
constexpr const char* ManyAdvertisements = R"({
    "BANNERS_ENABLED": "True",
    "CORE_CONFIG_DIFF": "",
    "_GAME_CROSSPROMO_DISABLED": "False",
    "_GAME_DISABLE_QUOMB_CROSSPROMO": "False",
    "_GAME_END_AD_TIME_INTERVAL": "20",
    "_GAME_FORCED_INTERSTITIAL_FIRST_SHOWING": "20",
    "_GAME_FORCED_INTERSTITIAL_INTERVAL": "40",
    "_GAME_FORCED_INTERSTITIAL_UNTIL_MISSION": "100",
    "_GAME_INTERSTITIAL_BLOCK_BANNER": "False",
    "_GAME_VERSION_ON_STORE": "99.0"
})";

// Does whatever comes to his mind, by keys and clicks, and expects after each deed that he can go on.
class Dabbler {
public:
    Dabbler(const std::string& title, unsigned seed)
        : game(title, seed, seed % 2 ? ManyAdvertisements : "")
        , random(seed)
    {
        // He wastes any amount of time, so the limit for a mission is lifted; WinTheNextMission
        // has its own patience.
        game.allowedSeconds = [](int) { return std::numeric_limits<double>::infinity(); };
        // The wallet is filled only after he has shown that he can move, when a world is surely
        // there.
        ExpectToGoOn();
        // Either nothing or 5000, so both a poor and a rich beginning are played.
        Wallet::SetMoneyAmount(Below(2) * 5000);
        Wallet::SetRedDiamondsAmount(Below(2) * 100);
        // Taken anew after setting the money, or CheckMoney could see the set amount as a loss.
        lastMoney = Wallet::MoneyAmount();
    }

    void Dabble(double seconds)
    {
        for (const double end = game.seconds + seconds; game.seconds < end;) {
            Do(Choose());
            // Often one comes in the middle of another.
            if (Below(2))
                continue;
            Wait(Upto(2));
            ExpectToGoOn();
        }
    }

    // He has learned enough, and begins to play in earnest. Where he gets nowhere he tries something else.
    void WinTheNextMission()
    {
        constexpr double patience = 300; // Seconds.
        constexpr int attempts = 4;
        // Fixed before the attempts, so a win that comes while he dabbles between them counts as
        // well.
        const auto wanted = game.wins.size() + 1;
        for (int i = 0; i < attempts; i++) {
            ExpectToGoOn();
            const double end = game.seconds + patience;
            game.PlayUntil([&] { return game.wins.size() >= wanted || game.seconds > end; });
            if (game.wins.size() >= wanted)
                return;
            Dabble(30);
        }
        Fail("He can win nothing any more.");
    }

private:
    struct Deed {
        std::string_view name;
        // The chance of a deed is its weight out of the sum of all, which is 48: a visit comes 10
        // times in 48.
        int weight;
        void (Dabbler::*act)();
    };

    static std::span<const Deed> Deeds()
    {
        // Work looks up four of these by name, so a changed name has to be changed there too.
        static constexpr Deed deeds[] = {{"works", 6, &Dabbler::Work}, {"strolls", 4, &Dabbler::Stroll},
            {"visits", 10, &Dabbler::Visit}, {"presses keys", 6, &Dabbler::PressKeys},
            {"clicks", 6, &Dabbler::ClickButtons}, {"clicks before a billboard", 5, &Dabbler::ClickBeforeABillboard},
            {"dies", 2, &Dabbler::Die}, {"wrecks", 2, &Dabbler::WreckACar},
            {"buys a machine", 2, &Dabbler::BuyAMachine}, {"leaves", 2, &Dabbler::LeaveForAnotherWorld},
            {"restarts the services", 1, &Dabbler::RestartServices},
            {"loses or finds the network", 1, &Dabbler::ChangeNetwork},
            {"restarts the game", 1, &Dabbler::RestartGame}};
        return deeds;
    }

    const Deed& Choose()
    {
        int sum = 0;
        for (const Deed& deed : Deeds())
            sum += deed.weight;
        int left = Below(sum);
        const Deed* deed = Deeds().data();
        // Takes weights off until the number falls below zero. With the first weights 6 and 4, a 7
        // becomes 1 and then -3, which chooses the second deed. Since the number starts below the
        // sum, the loop ends within the list.
        while ((left -= deed->weight) >= 0)
            deed++;
        return *deed;
    }

    void Do(const Deed& deed)
    {
        // Written before the deed is done, because the deeds add their details to the last entry
        // and a fault has to show the deed that led to it.
        story.push_back(fmt::format("{:.0f} {}", game.seconds, deed.name));
        (this->*deed.act)();
    }

    // From 0 to one less than the count, which must not be 0.
    int Below(std::size_t count) { return static_cast<int>(random() % count); }
    // Goes in thousandths and stays below the most.
    double Upto(double most) { return most * static_cast<double>(random() % 1000) / 1000; }

    [[noreturn]] void Fail(const std::string& fault)
    {
        std::string text = fault + " " + game.Situation() + "\n  Near him:";
        if (Player::Instance) {
            constexpr float near = 3; // Metres.
            // A set, so that each path is told once and in order, however many colliders it has.
            std::set<std::string> things;
            for (const Collider* collider :
                Physics::OverlapSphere(Me::Body().Position(), near, Physics::QueryLayers, Triggers::Ignore)) {
                // What belongs to his own body, or to what he drives, is left out.
                if (!collider->Object().IsBelow(Me::Body()))
                    things.insert(collider->Object().Path());
            }
            for (const std::string& thing : things)
                text += "\n    " + thing;
        }
        text += "\n  What he did:";
        constexpr std::size_t told = 25;
        // With fewer than 25 deeds it begins at the first one; the smaller number is taken off so
        // that the index cannot wrap round.
        for (std::size_t i = story.size() - std::min(told, story.size()); i < story.size(); i++)
            text += "\n    " + story[i];
        throw std::runtime_error(text);
    }

    void Pass()
    {
        // The keys are handed over before the frame, so that the frame sees them, and the checks
        // look at what it left behind.
        hands.Commit();
        game.PassFrame();
        CheckMoney();
        CheckRings();
    }

    // The arrow leads to it, and he looks for what is not there.
    void CheckRings()
    {
        constexpr double patience = 4; // Seconds.
        const auto isMissing = [](const VehicleDriver* machine) {
            const VehicleStats* stats = machine->vehicleStats.Get();
            // The ring is lit, yet there is neither a pad to get in nor one to buy.
            return stats && machine->inGameButtonHighlight->IsActiveInTree() && !stats->getInButton->IsActiveInTree()
                && !stats->buyButton->IsActiveInTree();
        };
        const std::vector<VehicleDriver*> machines = Scenes::FindAll<VehicleDriver>();
        const auto found = std::ranges::find_if(machines, isMissing);
        // The time starts anew whenever all is well or he could not use a pad anyway, so only four
        // unbroken seconds are a fault.
        if (!CanAct() || GameManager::IsGamePaused() || found == machines.end())
            ringsWereWell = game.seconds;
        else if (game.seconds > ringsWereWell + patience)
            Fail("A lit ring has no pad: " + (*found)->Object().Name() + ".");
    }

    // Real time.
    void Wait(double seconds)
    {
        for (const double end = Clock::RealTime() + seconds; Clock::RealTime() < end;)
            Pass();
    }

    // Something was got for whatever has left the wallet.
    void CheckMoney()
    {
        const int money = Wallet::MoneyAmount();
        std::vector<int> goods = Goods();
        // The exchange stands first so that it happens in every call, whatever the goods are.
        // Money that falls from 5000 to 4700 is a fault only if the goods are the same as before.
        if (money < std::exchange(lastMoney, money) && goods == lastGoods)
            Fail("Money is gone for nothing.");
        lastGoods = std::move(goods);
    }

    // One by one: an instalment of one coin must not hide behind a store that goes with the services.
    static std::vector<int> Goods()
    {
        std::vector<int> goods;
        if (UpgradeController::Instance) {
            for (const Upgrade& upgrade : UpgradeController::Instance->upgrades)
                goods.push_back(upgrade.UpgradeLevel());
        }
        // A bought vehicle is told by -1, because its instalments are cleared to 0 when it is
        // bought and it would look like an untouched one.
        for (const VehicleParameter* vehicle : VehicleCatalogue::GetAllVehicles())
            goods.push_back(vehicle->IsBought() ? -1 : vehicle->PartialPaymentAmount());
        // A store or controller that is absent makes the list shorter, which counts as a change
        // and raises no fault.
        if (const auto* store = FindWindow<GunStoreWindow>())
            std::ranges::transform(store->items, std::back_inserter(goods), &WeaponParameters::IsBought);
        if (CharactersController::Ins)
            std::ranges::transform(CharactersController::Ins->charactersParameters, std::back_inserter(goods),
                &CharactersController::CharactersParameters::IsUnlocked);
        return goods;
    }

    void Work()
    {
        const bool stopsAtTheEnd = Below(2);
        const auto isOver = [] { return MissionOutcome::Current().IsPending() || SceneLoader::IsChangingScene(); };
        // An end that was there before he began does not count; only one that comes while he works
        // is used.
        const bool wasOver = isOver();
        for (const double end = game.seconds + 5 + Upto(60); game.seconds < end;) {
            // This step does not go through Pass, so the checks are made here by hand.
            game.Step();
            CheckMoney();
            CheckRings();
            if (!stopsAtTheEnd || wasOver || !isOver())
                continue;
            // Where two things happen at once, most goes wrong.
            Wait(Upto(4));
            constexpr std::string_view drastic[] = {"dies", "leaves", "restarts the services", "restarts the game"};
            // Begins another deed inside this one, with its own entry in the story. The name is
            // always found, since the four stand in the list of deeds.
            return Do(*std::ranges::find(Deeds(), drastic[Below(std::size(drastic))], &Deed::name));
        }
    }

    void Stroll()
    {
        const DrivingKeys::Steering steering{Below(4) ? 1 : -1, Below(3) - 1};
        for (const double end = game.seconds + Upto(5); game.seconds < end;) {
            hands.Steer(steering);
            if (GameInput::IsPlayerInControl())
                Pass();
            else
                return;
        }
    }

    template<class T>
    void Collect(std::vector<SceneObject*>& places) const
    {
        for (const T* component : Scenes::FindAll<T>()) {
            SceneObject& object = component->Object();
            // Leaves out what belongs to his body and what he himself is inside of, such as the
            // car he drives.
            if (!object.IsBelow(Me::Body()) && !Player::Instance->Object().IsBelow(object))
                places.push_back(&object);
        }
    }

    // Where something is about to appear.
    static SceneObject* NextSite()
    {
        const MissionDetails* next =
            MissionController::Ins ? MissionController::Ins->GetCurrentMissionDetails() : nullptr;
        return next ? next->missionProgressInterface.Get() : nullptr;
    }

    void Visit()
    {
        if (!CanAct())
            return Wait(1);
        std::vector<SceneObject*> places;
        // Of nine equal chances two go to pads, two to seats, one to people, one to ways into
        // other worlds, two to the next site and one to cash.
        switch (Below(9)) {
        case 0:
        case 1:
            Collect<TriggerInGameButton>(places);
            break;
        case 2:
        case 3:
            Collect<VehicleSync>(places);
            break;
        case 4:
            Collect<PlayerAI>(places);
            break;
        case 5:
            Collect<TriggerChangeScene>(places);
            break;
        case 6:
        case 7:
            if (SceneObject* site = NextSite())
                places.push_back(site);
            break;
        default:
            Collect<ATMController>(places);
            Collect<MoneyPile>(places);
        }
        constexpr float sight = 80; // Metres.
        // Only what is within 80 metres can be reached in the time given below.
        std::erase_if(places, [](const SceneObject* place) { return Me::WayTo(place->Position()) > sight; });
        // Held by a Ref, since the thing may go while he is on his way. With nothing in sight he
        // makes for the corner of the mission path instead.
        const Ref<SceneObject> place = places.empty() ? nullptr : places[Below(places.size())];
        const Vector3 corner = MissionPath::missionPosition();
        const bool leavesFirst = Below(2);
        story.back() += " " + (place ? place->Name() : "the mission");
        for (const double end = game.seconds + 30; game.seconds < end;) {
            if (!GameInput::IsPlayerInControl() || SceneLoader::IsChangingScene() || !Player::Instance)
                return Wait(1);
            // While he has to get out first, the way is not begun until he has. He need come only
            // within 2.5 of a vehicle, but within 0.6 of anything else.
            const bool isThere = (!leavesFirst || pilot.GetOut())
                && pilot.GoTo(place ? place->Position() : corner,
                    place && place->GetComponent<VehicleSync>() ? 2.5f : 0.6f, place.Get());
            Pass();
            if (isThere)
                break;
        }
        // The site is answered with Return and a vehicle with G; elsewhere he takes G two times in
        // three and otherwise holds Space.
        if (place && place == NextSite())
            hands.Tap(Key::Return);
        else if (Below(3) || (place && place->GetComponent<VehicleSync>()))
            hands.Tap(Key::G);
        else
            hands.Hold(Key::Space);
        Wait(Upto(8));
    }

    void PressKeys()
    {
        constexpr Key keys[] = {Key::Escape, Key::Return, Key::Tab, Key::Space, Key::B, Key::C, Key::G, Key::H, Key::I,
            Key::J, Key::Q, Key::V, Key::Digit1, Key::Digit2, Key::Digit3};
        for (int presses = 1 + Below(4); presses > 0; presses--) {
            // Mostly one that does something.
            Key key = keys[Below(std::size(keys))];
            // After ten tries he takes what he has, so now and then a key is pressed that nothing
            // offers.
            for (int tries = 0; tries < 10 && !KeyCap::IsOffered(key); tries++)
                key = keys[Below(std::size(keys))];
            story.back() += " " + Engine::TypeOf<Key>().MemberOf(static_cast<int>(key))->name;
            hands.Hold(key);
            // One frame passes in any case, because the wait after it may be zero and would then
            // pass none.
            Pass();
            Wait(Below(3) ? Upto(1.5) : 0);
        }
    }

    void ClickButtons()
    {
        // Notes the addresses in place of opening them, which also shows what a click has reached.
        Engine::Application::OverrideOpenAddress([this](const std::string& address) {
            opened += address + " ";
            return true;
        });
        for (int clicks = 1 + Below(5); clicks > 0; clicks--) {
            std::vector<UIButton*> buttons = Scenes::FindAll<UIButton>();
            // Many buttons are hidden or covered and cannot be clicked, so he tries up to 50
            // before he gives up this click.
            for (int tries = 0; tries < 50 && !buttons.empty(); tries++) {
                const SceneObject& button = buttons[Below(buttons.size())]->Object();
                if (hands.Click(button)) {
                    story.back() += " " + button.Path();
                    break;
                }
            }
            Pass();
            Wait(Below(3) ? Upto(1.5) : 0);
        }
        // He clicked only on buttons, so an address of the billboard means that the click went
        // through one.
        if (opened.find("gadsme_billboard") != std::string::npos)
            Fail("A click on a button reached the billboard behind it.");
    }

    void ClickBeforeABillboard()
    {
        const std::vector<GadsmeSceneObject*> boards = Scenes::FindAll<GadsmeSceneObject>();
        if (!CanAct() || boards.empty() || !pilot.GetOut())
            return;
        const Ref<SceneObject> board = &boards[Below(boards.size())]->Object();
        // With the board behind the buttons at the right.
        constexpr float aside = -5;
        // In the board's own directions: five to the side and nine before it.
        const Vector3 place = board->ToWorld({aside, 0.2f, -9});
        if (Physics::CheckSphere(place + Vector3::Up(), 0.5f, Physics::QueryLayers, Triggers::Ignore))
            return; // A car waits there.
        Player::Instance->Teleport(place);
        // He walks towards the board for up to two seconds, so that he faces it when he clicks.
        for (const double end = game.seconds + 2; game.seconds < end && CanAct(); Pass())
            pilot.GoTo(board->ToWorld({aside, 0, 0}), 4);
        ClickButtons();
    }

    void Die()
    {
        // Far more damage than any health, so one blow is enough.
        if (Player::Instance)
            Player::Instance->healthModule->TakeDamage(1e6f, AttackType::Gun, {}, false);
        Wait(Upto(8));
    }

    // Often the one that he needs.
    void WreckACar()
    {
        std::vector<VehicleHealth*> cars = Scenes::FindAll<VehicleHealth>();
        // Keeps the cars within 10 metres and, at any distance, those that carry the path of the
        // mission.
        std::erase_if(cars, [](const VehicleHealth* car) {
            return Me::WayTo(car->Object().Position()) > 10 && !car->Object().GetComponentInChildren<MissionPath>();
        });
        if (!cars.empty())
            cars[Below(cars.size())]->DestroyVehicle();
        Wait(Upto(8));
    }

    // With a gift, so that any may come first.
    void BuyAMachine()
    {
        std::vector<VehicleParameter*> records = VehiclesController::Instance
            ? VehiclesController::Instance->VehicleRecords()
            : std::vector<VehicleParameter*>();
        // Empty records and machines that he owns already are no choice.
        std::erase_if(records, [](const VehicleParameter* record) { return !record || record->IsBought(); });
        if (records.empty())
            return;
        const VehicleParameter& record = *records[Below(records.size())];
        story.back() += " " + record.keyHashName;
        Wallet::AddMoney(record.GetPrice());
        // The gift is noted before buying, so that the purchase shows as a fall. With 200 coins
        // and a price of 300, CheckMoney compares the 200 left with 500 and asks for the goods;
        // against the old 200 it would see nothing.
        lastMoney = Wallet::MoneyAmount();
        VehicleCatalogue::TryBuy(record);
    }

    void LeaveForAnotherWorld()
    {
        const auto* way = Scenes::FindFirst<TriggerChangeScene>();
        if (way && Player::Instance)
            Player::Instance->Teleport(way->Object().Position());
        Wait(Upto(6));
    }

    void RestartServices()
    {
        game.RestartServices();
        Wait(0.1);
    }

    void ChangeNetwork()
    {
        using Engine::Application;
        using Engine::Reachability;
        // Turns the network off if it is there and on again if it is not.
        const bool isOffline = Application::NetworkReachability() == Reachability::None;
        Application::OverrideReachability(isOffline ? Reachability::LocalNetwork : Reachability::None);
    }

    void RestartGame()
    {
        Wait(Upto(3));
        // The game ends either in an orderly way or suddenly, with even chances.
        Below(2) ? game.Restart() : game.Kill();
    }

    // By any key, on foot or with what he drives.
    bool Moves()
    {
        // Six directions with up to 1.5 seconds each, so about nine seconds before he counts as
        // stuck.
        for (const DrivingKeys::Steering steering :
            {DrivingKeys::Steering{1, 0}, {-1, 0}, {1, 1}, {-1, -1}, {1, -1}, {-1, 1}}) {
            const double end = game.seconds + 1.5;
            const Ref<SceneObject> body = Me::Body();
            const Vector3 before = body->Position();
            while (game.seconds < end) {
                if (!CanAct())
                    return false;
                // If he got in or out meanwhile, the old place belongs to another body, so the
                // next direction begins with a new one.
                if (body != &Me::Body())
                    break;
                if (Distance(before, body->Position()) > 0.5f)
                    return true;
                hands.Steer(steering);
                Pass();
            }
        }
        return false;
    }

    static bool CanAct()
    {
        // False also without a player, which guards the code that reads him afterwards.
        return Player::Instance && !SceneLoader::IsChangingScene() && !StandInScreen::Current()
            && GameInput::IsPlayerInControl();
    }

    // As somebody does who wants to be rid of them.
    void AnswerWindows()
    {
        if (auto* screen = StandInScreen::Current()) {
            // Closes the screen where it allows that and otherwise takes its first button; a
            // screen with neither is left to go by itself.
            if (screen->MayBeClosed())
                screen->Answer(Engine::StandInAnswer::Closed);
            else if (!screen->Request().buttons.empty())
                screen->Answer(0);
            return;
        }
        // The list of jobs leads out of a menu that insists on the first one.
        static const std::vector<Key> ways[] = {{Key::Escape}, {Key::Return}, {Key::J, Key::Return}, {Key::Digit1}};
        // One way is drawn in each call. ExpectToGoOn calls again until he is free, so a way that
        // does not help is followed by others.
        for (const Key key : ways[Below(std::size(ways))]) {
            hands.Hold(key);
            Pass();
            Wait(0.5);
        }
    }

    void ExpectToGoOn()
    {
        constexpr double patience = 45; // Seconds.
        // Each round ends with a wait, so a menu or a door has time to react before he tries
        // again.
        for (const double end = game.seconds + patience; game.seconds < end; Wait(0.5)) {
            if (CanAct() && Moves())
                return ExpectToBeWell();
            if (!CanAct())
                AnswerWindows();
            else if (PlayerInteraction::PlayerInVehicle())
                hands.Tap(Key::G);
        }
        Fail("Nothing that he does leads on.");
    }

    void ExpectToBeWell()
    {
        Wait(0.5);
        // Something may have taken the control away in the meantime; then there is nothing to
        // judge, and the next deed checks again.
        if (!CanAct())
            return;
        const auto isUnpaid = [](const Playthrough::Win& win) { return win.id >= 0 && win.pay == 0; };
        // While an outcome is pending its pay may still come, so the wins are judged only
        // afterwards.
        if (!MissionOutcome::Current().IsPending() && std::ranges::any_of(game.wins, isUnpaid))
            Fail("A win was not paid.");
        const SceneObject& body = Me::Body();
        if (std::abs(body.Position().y) > 12)
            Fail("He is neither on the ground nor on anything else.");
        // A name that is already in the set cannot be inserted again, which shows that the same
        // world is loaded twice.
        if (std::set<std::string> names; !std::ranges::all_of(
                Scenes::All(), [&](const Engine::Scene* scene) { return names.insert(scene->Name()).second; }))
            Fail("Two worlds lie on top of each other.");
        if (GameManager::IsGamePaused())
            Fail("He plays, but the machines rest.");
        if (Engine::Mixer::Current().Silence().IsHeld())
            Fail("He plays, but hears nothing.");
        // After a leap to another place the camera gets three seconds to follow.
        if (!IsInView())
            Wait(3);
        if (CanAct() && !IsInView())
            Fail("The camera looks elsewhere.");
        // What follows holds for somebody on foot; in a vehicle the body is that of the vehicle.
        if (&body != &Player::Instance->Object())
            return;
        // Below 0.9 he leans by more than about 26 degrees.
        if (body.Up().y < 0.9f)
            Fail("He walks as nobody stands.");
        // A small ball at the height of his chest, so that the ground and things he merely touches
        // do not count.
        if (const Collider* thing = SolidAt(body.Position() + Vector3::Up() * 1.1f, 0.12f))
            Fail("He stands inside " + thing->Object().Path() + ".");
        if (IsShutIn())
            Fail("He is shut in.");
    }

    static bool IsInView()
    {
        constexpr float farthest = 25; // Metres.
        const Camera* camera = Camera::Main();
        return camera && Me::WayTo(camera->Object().Position()) < farthest;
    }

    static bool IsSolid(const Collider& collider)
    {
        const RigidBody* body = collider.Body();
        constexpr float heaviestPushed = 300; // Kilograms.
        // Without a rigid body, or with a kinematic one, nothing gives way. Otherwise it does if
        // it is lighter than 300 or moves faster than 0.5, since then it will soon be elsewhere.
        const bool givesWay =
            body && !body->IsKinematic() && (body->Mass() < heaviestPushed || body->Velocity().Length() > 0.5f);
        return !givesWay && !GameLayers::LetsThrough(collider.Object())
            && !GameLayers::Characters.Has(collider.Layer());
    }

    static const Collider* SolidAt(Vector3 place, float radius)
    {
        const auto there = Physics::OverlapSphere(place, radius, Physics::QueryLayers, Triggers::Ignore);
        const auto solid = std::ranges::find_if(there, [](const Collider* collider) { return IsSolid(*collider); });
        return solid == there.end() ? nullptr : *solid;
    }

    // Nowhere round him is there a gap for his shoulders.
    static bool IsShutIn()
    {
        constexpr float step = 0.4f; // Metres.
        constexpr int far = 40;      // Steps.
        const Vector3 start = Me::Body().Position();
        // Spreads from his place over a grid of 0.4 metres, from each free cell to its four
        // neighbours. If he gets 40 steps out, which is 16 metres, he is free; if the cells run
        // out before, he is shut in.
        std::set<std::pair<int, int>> seen{{0, 0}};
        std::deque<std::pair<int, int>> open{{0, 0}};
        while (!open.empty()) {
            const auto [x, z] = open.front();
            open.pop_front();
            if (std::max(std::abs(x), std::abs(z)) >= far)
                return false;
            for (const auto& [dx, dz] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
                const std::pair next{x + dx, z + dz};
                const Vector3 place = start
                    + Vector3{static_cast<float>(next.first) * step, 0.85f, static_cast<float>(next.second) * step};
                // A cell is marked as seen even if it is blocked, so each is tested once. The ball
                // is half a metre wide, as his shoulders are.
                if (seen.insert(next).second && !SolidAt(place, 0.25f))
                    open.push_back(next);
            }
        }
        return true;
    }

    // Stands before the game, so it is still there while the game is taken down.
    std::string opened; // Addresses, by his clicks.
    Playthrough game;
    std::mt19937 random;
    // Stands before the pilot, which is built on it.
    Hands hands;
    Pilot pilot{hands};
    std::deque<std::string> story;
    // Read when the game above has been made, since members are set in this order.
    int lastMoney = Wallet::MoneyAmount();
    std::vector<int> lastGoods;
    double ringsWereWell = 0; // When, by the game's seconds.
};

// With DEEDS_SEEDS=10-40 in the environment, these seeds in place of the usual ones.
std::vector<unsigned> Seeds()
{
    unsigned first = 1;
    unsigned last = 2;
    // Both ends are played, so 10-40 gives 31 seeds. Without the variable they are 1 and 2, one
    // odd and one even.
    if (const char* range = std::getenv("DEEDS_SEEDS"))
        std::sscanf(range, "%u-%u", &first, &last);
    std::vector<unsigned> seeds;
    for (unsigned seed = first; seed <= last; seed++)
        seeds.push_back(seed);
    return seeds;
}

void DabbleIn(const char* title)
{
    for (const unsigned seed : Seeds()) {
        SCOPED_TRACE(seed);
        // A fault ends only this seed's game; it is reported and the next seed is played all the
        // same.
        try {
            Dabbler player(title, seed);
            player.Dabble(300);
            player.WinTheNextMission();
        } catch (const std::exception& fault) {
            ADD_FAILURE() << fault.what();
        }
    }
}

} // namespace

TEST(LongRandomDeeds, NeverEndInADeadEndInBrevantor)
{
    DabbleIn("Brevantor");
}

TEST(LongRandomDeeds, NeverEndInADeadEndInFarrowind)
{
    DabbleIn("Farrowind");
}

TEST(LongRandomDeeds, NeverEndInADeadEndInGlenmorvy)
{
    DabbleIn("Glenmorvy");
}
