/*
 * Tests the advertising boards in the town: which title they show, when they hide, which clicks
 * they take and which one a mission switches on. Most tests write remote values through Start,
 * wait for GadsmeBinding, then spawn boards and read their state. The click tests replace the
 * opening of addresses with a counter or a list, so a click that reaches a board shows up there.
 */
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Render/Camera.h"
#include "Game/Front/Monetisation/Billboards/GadsmeBinding.h"
#include "Game/Front/Monetisation/Billboards/GadsmeCrossPromoObject.h"
#include "Game/Front/Monetisation/Billboards/GadsmeSceneObject.h"
#include "Game/Front/Monetisation/Billboards/MissionsAds.h"
#include "Game/Front/Screens/Menus/SettingsWindow.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/Player.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

#include <set>

using namespace std::chrono_literals;

namespace {

class Billboards : public testing::Test {
protected:
    // The override outlives a test's body while its lambda refers to locals of that body, so it is
    // taken back here before the next test.
    ~Billboards() override { Engine::Application::OverrideOpenAddress({}); }

    // The values are spliced into the JSON as they are: pass nothing, or whole members that each
    // end with a comma. The file has to be there before the world starts.
    void Start(const std::string& values = {}, const std::string& liveVersion = "1.0.0")
    {
        TestFolders::Write(world.folders.content / "Core/RemoteValues.json",
            R"({"CORE_CONFIG_DIFF": "",)" + values + "\"_GAME_VERSION_ON_STORE\": \"" + liveVersion + "\"}");
        world.Start();
        ASSERT_TRUE(world.RunUntil([] { return GadsmeBinding::Instance()->IsInitialized(); }));
    }
    GadsmeSceneObject& Board(Vector3 position = {0, 0, 60})
    {
        auto& board = *world.Spawn("Town/Street/Billboard", position).GetComponent<GadsmeSceneObject>();
        world.RunFrames(3);
        return board;
    }
    static DisplayAppEnumType TitleOn(const GadsmeSceneObject& board) { return board.crossPromoObject->DisplayApp(); }
    static bool ShowsTitle(const GadsmeSceneObject& board)
    {
        return board.crossPromoObject->crossPromoContent->IsActiveInTree();
    }

    ScreenWorld world;
};

} // namespace

TEST_F(Billboards, PromoteEachTitleOnceInARound)
{
    Start(
        R"("GADSME_CROSSPROMO_ORDER": "ks_kiteseason;TW_Town;2;NONE;KS_KiteSeason;Elsewhere", "GADSME_USE_ALL_CROSSPROMO": "False",)");
    world.ExpectProblem("[Vortle] [GadsmeBinding] Cross Promo order: There is no title \"Elsewhere\".");
    // A set drops equal titles, so two boards showing the same one would fail the comparison. Both
    // spellings of KS_KiteSeason are expected to count once.
    const std::set firstRound{TitleOn(Board()), TitleOn(Board())};
    EXPECT_EQ(firstRound, (std::set{DisplayAppEnumType::KS_KiteSeason, DisplayAppEnumType::TO_TileOrchard}));
    // The round of two is used up, so the third board starts over with one of the same titles.
    EXPECT_TRUE(firstRound.contains(TitleOn(Board())));
    EXPECT_TRUE(ShowsTitle(Board()));
}

TEST_F(Billboards, AreHiddenWhenSwitchedOff)
{
    Start(R"("GADSME_ENABLED": "false",)");
    EXPECT_FALSE(Board().content->IsActive());
}

TEST_F(Billboards, AreHiddenInReview)
{
    // A live version of 0.9 in place of the default 1.0.0 is all that differs from a normal start.
    Start({}, "0.9");
    EXPECT_FALSE(Board().content->IsActive());
}

TEST_F(Billboards, TakeClicksThatReachThem)
{
    std::vector<std::string> opened;
    Engine::Application::OverrideOpenAddress([&](const std::string& address) {
        opened.push_back(address);
        return true;
    });
    Start();
    // Beside the player, who stands in the middle of the picture.
    constexpr Vector2 place(420, 480);
    const Engine::Ray ray = Camera::Main()->ScreenRay(place);
    // Puts the board 15 units along the ray through the clicked point and lowers it by 4.3, so
    // that the ray passes above its origin.
    Board(ray.origin + ray.direction * 15 - Vector3(0, 4.3f, 0));
    const auto click = [&] {
        world.Settle();
        world.ClickAt(place);
    };
    // An open window keeps the click from the board behind it; the same click counts once the
    // window is hidden.
    auto& settings = world.Open<SettingsWindow>();
    click();
    EXPECT_TRUE(opened.empty());
    settings.Hide();
    click();
    ASSERT_EQ(opened.size(), 1u);
    EXPECT_NE(opened[0].find("c=gadsme_billboard"), std::string::npos);

    // A finger trembles, while another one turns the view.
    using Engine::TouchPhase;
    world.Run(4s);
    // Finger 0 drags 60 pixels and back while finger 1 taps the board, and lifts one frame later.
    // Only the slip of finger 1 may decide whether this is a tap.
    const auto tap = [&](float slip) {
        Input::SetTouch(0, TouchPhase::Began, {1000, 400});
        Input::SetTouch(1, TouchPhase::Began, place);
        world.RunFrames(1);
        Input::SetTouch(0, TouchPhase::Moved, {1000, 460});
        Input::SetTouch(1, TouchPhase::Moved, place + Vector2(slip, 0));
        world.RunFrames(1);
        Input::SetTouch(0, TouchPhase::Moved, {1000, 400});
        Input::SetTouch(1, TouchPhase::Ended, place + Vector2(slip, 0));
        world.RunFrames(1);
        Input::SetTouch(0, TouchPhase::Ended, {1000, 400});
        world.RunFrames(1);
    };
    // A slip of 20 pixels is a drag and opens nothing, while one of 5 still counts as a tap.
    tap(20);
    EXPECT_EQ(opened.size(), 1u);
    tap(5);
    EXPECT_EQ(opened.size(), 2u);
}

TEST_F(Billboards, LeaveAClickToWhatItBeganOnThoughThatIsGoneAtTheRelease)
{
    int opened = 0;
    Engine::Application::OverrideOpenAddress([&](const std::string&) { return ++opened > 0; });
    Start();
    constexpr Vector2 place(420, 480);
    const Engine::Ray ray = Camera::Main()->ScreenRay(place);
    Board(ray.origin + ray.direction * 15 - Vector3(0, 4.3f, 0));

    SceneObject& button = SceneObject::Create("Button", &world.Window<GameplayWindow>().Object());
    button.AddComponent<Picture>();
    button.SetPosition({place.x, place.y, 0});
    // At 8 units the sign stands between the camera and the board at 15.
    SceneObject& sign = *world.Spawn("Vehicles/Button", ray.origin + ray.direction * 8).Find("Locked");
    // Each round shows one obstacle alone, presses on it, hides it and releases over the bare
    // board. Deciding by what lies under the pointer at the release would open the address.
    for (SceneObject* inTheWay : {&button, &sign}) {
        button.SetActive(false);
        sign.SetActive(false);
        inTheWay->SetActive(true);
        world.RunFrames(2);
        Input::MoveMouse(place);
        Input::Press(MouseButton::Left);
        world.RunFrames(2);
        inTheWay->SetActive(false);
        world.RunFrames(1);
        Input::Release(MouseButton::Left);
        world.RunFrames(2);
        EXPECT_EQ(opened, 0) << inTheWay->Name();
    }
    // With both obstacles hidden the same point opens the board, which proves that the zeros above
    // were not due to a board out of reach.
    world.ClickAt(place);
    EXPECT_EQ(opened, 1);
}

TEST_F(Billboards, OneBelongsToTheMission)
{
    Start();
    auto& row = SceneObject::Create("Row").AddComponent<MissionsAds>();
    for (int i = 0; i < 5; ++i)
        row.gadsmeAds.emplace_back(SceneObject::Create("Board"));
    if (!MissionController::Ins)
        SceneObject::Create("Missions").AddComponent<MissionController>();
    // Missions and boards are both counted from zero: mission 2 leaves the third of the five
    // boards active and the others hidden.
    MissionController::Ins->SetCurrentMission(2);
    world.Run(2s);
    for (std::size_t i = 0; i < row.gadsmeAds.size(); ++i)
        EXPECT_EQ(row.gadsmeAds[i]->IsActive(), i == 2) << i;
}
