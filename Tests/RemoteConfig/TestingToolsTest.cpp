/*
 * Tests the aids for testing remote configuration: a hidden menu that opens when the mouse is
 * dragged through the right corners, and two reports that remote values switch on. Each test that
 * starts the core writes its remote values first. A local server stands in for the configuration
 * service: ServiceSettings points the game at it, and NextRequest hands out its requests in order.
 * The mouse is driven through the engine's input, with frames in between so that the menu sees
 * each step.
 */
#include "RemoteRun.h"

#include "Engine/Canvas/Controls/Button.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"
#include "RemoteConfig/Diff/RemoteDiffConfigNode.h"
#include "RemoteConfig/Testing/DiffDownloadDurationTestHandler.h"
#include "RemoteConfig/Testing/SecretTestMenu.h"
#include "TestSupport/LocalServer.h"
#include "TestSupport/WaitFor.h"

using namespace Halvern;
using WebConfigurator::Testing::SecretTestMenu;

namespace {

struct TestingToolsTest : RemoteRun {
    // Drags the mouse through these places without letting go: corners as "TL", and "-" for the middle.
    void Drag(const std::vector<std::string>& places)
    {
        using Engine::Input;
        const Engine::ScreenInfo& screen = Engine::Display::Screen();
        // Turns a letter into a pixel: one inside the low edge, one inside the high edge, or the
        // middle for anything else. At a width of 800, L gives 1, R gives 799 and "-" gives 400.
        // In a corner such as "TL" the first letter is the height and the last the side; "-" is
        // both at once.
        const auto along = [](char letter, char low, char high, int length) {
            return static_cast<float>(letter == low ? 1 : letter == high ? length - 1 : length / 2);
        };
        for (const std::string& place : places) {
            Input::MoveMouse({along(place.back(), 'L', 'R', screen.width), along(place[0], 'B', 'T', screen.height)});
            world.RunFrames(1);
            // The mouse is moved before the button goes down, so the way starts at the first place
            // and not where the mouse was before.
            Input::Press(Engine::MouseButton::Left);
            world.RunFrames(1);
        }
        Input::Release(Engine::MouseButton::Left);
        world.RunFrames(1);
    }

    // A piece of the configuration without outer braces, as Start takes it. The address is read
    // from the running server, and build1 returns in the path of the upload.
    std::string ServiceSettings() const
    {
        return R"("ConfigServiceConfigNode":{"platformVersionConfigs":[{"platformName":"Linux","versionName":"1.0.0",
            "platformVersionConfigUuid":"build1"}],"webRequestConfiguration":{"requestUrl":")"
            + server.Address("/api/v1/") + "\"}}";
    }
    // The next request, answered.
    LocalServer::Request NextRequest()
    {
        // Frames have to run while waiting, because the game sends its requests as it goes.
        // Requests already handed out are counted in seen, so each call waits for one more.
        EXPECT_TRUE(WaitFor([&] { return server.Requests().size() > seen; }, [&] { world.RunFrames(1); }));
        return server.Requests().at(seen++);
    }

    std::size_t seen = 0;
    LocalServer server{[](const LocalServer::Request&) { return LocalServer::Answer{}; }};
};

} // namespace

TEST_F(TestingToolsTest, TheHiddenMenuOpensOnTheSecretWay)
{
    TestFolders::Write(folders.content / "Core/RemoteValues.json", R"({"ENABLE_SEND_CONFIG_MENU":"true"})");
    Start(ServiceSettings());
    world.RunFrames(2);
    auto* menu = Engine::Scenes::FindFirst<SecretTestMenu>();
    ASSERT_TRUE(menu);
    // A second menu must not survive: one frame after the cloning a single one is left.
    Engine::Clone(menu->Object());
    world.RunFrames(1);
    EXPECT_EQ(Engine::Scenes::FindAll<SecretTestMenu>(true).size(), 1);

    struct Case {
        std::vector<std::string> way;
        bool opens;
    };
    // The way is TR, BL, TL, BR, TR in one drag. The first case lacks the last corner, and the
    // second shows that lifting the button starts over. The third enters BR twice and so breaks
    // the order. The last still opens: a wrong corner before the start, staying in TR and crossing
    // the middle do no harm.
    for (const auto& [way, opens] : {
             Case{{"TR", "BL", "TL", "BR"}, false},
             Case{{"TR"}, false}, // Lifted in between.
             Case{{"TR", "BL", "TL", "BR", "-", "BR", "TR"}, false},
             Case{{"BL", "TR", "TR", "-", "BL", "TL", "BR", "TR"}, true},
         }) {
        Drag(way);
        EXPECT_EQ(menu->IsHidden(), !opens);
    }

    ConfigTools::ApplyPatch(R"({"limit":5})", true);
    auto* upload = menu->menu->GetComponentInChildren<Engine::Button>();
    upload->Press();
    const auto request = NextRequest();
    EXPECT_EQ(request.method + " " + request.path, "POST /api/v1/test/upload-config-diff/build1");
    EXPECT_EQ(request.body, R"({"limit":5})");
    // The same way closes the menu when it is open.
    Drag({"TR", "BL", "TL", "BR", "TR"});
    EXPECT_TRUE(menu->IsHidden());

    Engine::Input::Press(Engine::MouseButton::Left);
    Engine::Input::CaptureMouse(true); // It only tells its movements now.
    // Each movement is far larger than the screen, so it ends in a corner wherever it began: TR,
    // BL, TL, BR, TR, the same way as above. The frame before each one lets the menu see every
    // corner.
    for (const Vector2 movement : {Vector2(5000, 5000), {-5000, -5000}, {0, 5000}, {5000, -5000}, {0, 5000}}) {
        world.RunFrames(1);
        Engine::Input::MoveMouseBy(movement);
    }
    world.RunFrames(1);
    EXPECT_FALSE(menu->IsHidden());
}

TEST_F(TestingToolsTest, OnlyCornersMakeAWayToTheHiddenMenu)
{
    // The valid sequence also shows that case does not matter and that U and D stand for top and
    // bottom. The other two log their problem and leave the menu closed.
    for (const auto& [sequence, problem] :
        {std::pair{"ul;DR", ""}, {"", "Sequence is empty!"}, {"TL;MM", "Sequence is invalid."}}) {
        auto& object = Engine::SceneObject::Create("Menu");
        auto& menu = object.AddComponent<SecretTestMenu>();
        menu.sequence = sequence;
        menu.menu = Engine::SceneObject::Create("Shown");
        menu.HideSecretMenu();
        Drag({"TL", "BR"});
        const bool isValid = std::string(problem).empty();
        EXPECT_EQ(menu.IsHidden(), !isValid) << sequence;
        EXPECT_TRUE(isValid || world.HasLogged(problem)) << sequence;
        // Opening the menu directly works even when its sequence is unusable.
        menu.ShowSecretMenu();
        EXPECT_FALSE(menu.IsHidden());
        Engine::DestroyNow(&object);
    }
}

TEST_F(TestingToolsTest, ThePatchIsSentOnceWhenARemoteValueAsksForIt)
{
    TestFolders::Write(folders.content / "Core/RemoteValues.json", R"({"SEND_CONFIG":"true"})");
    Start(ServiceSettings());
    EXPECT_TRUE(world.HasLogged("is read as null, please check if file exist."));
    // The mark in the preferences outlives the restart, so the second start finds the work done
    // and logs no further problem, although the remote value still asks for it.
    Core::Deinitialize([] { Core::Initialize(); });
    world.RunFrames(5);
    EXPECT_TRUE(world.TakeProblems().empty());
    EXPECT_EQ(Preferences::GetText("uploadConfig"), "UPLOADED");
}

TEST_F(TestingToolsTest, TheAgeOfAPatchIsReportedWhenARemoteValueAsksForIt)
{
    TestFolders::Write(folders.content / "Core/RemoteValues.json", R"({"SEND_TIME_DIFF":"true"})");
    Start(ServiceSettings());
    const auto diff = Core::Config().GetConfigNode<WebConfigurator::Configuration::RemoteDiffConfigNode>();
    WebConfigurator::Testing::DiffDownloadDurationTestHandler handler;
    // Not a date, so no report may come of it.
    handler.TrySendDiffDownloadReport("yesterday");
    world.RunFrames(2);
    ConfigTools::ApplyPatch(R"({"diffInfo":{"diffUuid":"d1"}})", true);
    // A readable time, but it is not sent for d1, the patch already in place; it goes out once the
    // next patch has been applied.
    handler.TrySendDiffDownloadReport("12/31/2024 23:59:58");
    world.RunFrames(2);
    ConfigTools::ApplyPatch(R"({"diffInfo":{"diffUuid":"d2"}})", true);
    // The first request the server gets names d2, which proves that neither earlier step sent one.
    // The time has been rewritten from month/day/year to the ISO form.
    const auto request = NextRequest();
    EXPECT_EQ(request.path, "/api/v1/test/upload-time-diff/d2");
    EXPECT_EQ(request.body, R"({"modificationTimeStamp":"2024-12-31T23:59:58"})");
}
