/*
 * Tests the page of module versions against a local web server: what it shows and copies, the
 * request it sends, and how it words an answer or a failure. The modules come from a JSON file
 * that has to be written into the content folder before the console is opened.
 */
#include "ConsoleWorld.h"
#include "TestSupport/LocalServer.h"
#include "TestSupport/WaitFor.h"

using namespace Halvern::TesterGUI;

namespace {

std::string ConfigFor(const LocalServer& server)
{
    std::string address = server.Address();
    address.pop_back();
    return R"({"versionReportServer":")" + address + "\"}";
}

constexpr const char* Modules = R"([
    {"id":"core","version":"1.4.2/beta","displayName":"Core","subscriptionStream":"alpha"},
    {"id":"audio","version":"2.0.0","displayName":"Audio","subscriptionStream":"public"}])";

} // namespace

TEST(ModuleInfoFoldout, MarksModulesAsTheServerSays)
{
    const LocalServer server([](const LocalServer::Request&) {
        // One entry names a module that is not installed and has to be passed over. The one for
        // "audio" has no dates.
        return LocalServer::Answer{200, R"({"entries":[
            {"moduleId":"core","currentVersion":"1.4.2","currentVersionReleaseDate":"2025-01-01T00:00:00Z",
             "latestNewerPublicVersionReleaseDate":"2025-02-10T00:00:00Z","newerPublicVersionsCount":3,"status":2,
             "statusDetails":"Loses texts"},
            {"moduleId":"unknown","status":3},
            {"moduleId":"audio","currentVersion":"2.0.0","newerPublicVersionsCount":1,"status":0}]})"};
    });
    ConsoleWorld world(ConfigFor(server));
    TestFolders::Write(world.folders.content / "Core/CoreModuleVersions.json", Modules);
    world.Open();
    world.OpenPage("Core Module Versions");
    // The part after the slash is cut off for display, while the request below sends "1.4.2/beta"
    // in full.
    EXPECT_NE(world.Find("core 1.4.2 / alpha"), nullptr);
    world.Press("Copy versions to clipboard");
    EXPECT_EQ(Engine::Input::Clipboard(), "Core Module Versions:\nAudio : 2.0.0\nCore : 1.4.2 / alpha\n");

    auto& check = world.Get<Button>("Check online for updates");
    check.Click();
    // The button hides once the answer is in. Frames have to run while waiting, or the page could
    // not take the answer up.
    ASSERT_TRUE(WaitFor([&] { return !check.isVisible; }, [&] { world.RunFrames(1); }));
    EXPECT_EQ(server.Requests().at(0).path, "/api/v2/modules/version-report");
    EXPECT_EQ(server.Requests().at(0).body,
        "{\"entries\": [\n{\n\t\"moduleId\": \"audio\",\n\t\"version\": \"2.0.0\",\n\t\"stream\": \"public\"\n},"
        "\n{\n\t\"moduleId\": \"core\",\n\t\"version\": \"1.4.2/beta\",\n\t\"stream\": \"alpha\"\n}\n]}");
    EXPECT_NE(world.Find("Loses texts"), nullptr);
    // From 1 January to 10 February are 40 days, which makes five full weeks.
    EXPECT_NE(world.Find("Module is 3 versions behind (5 weeks older than newest) "), nullptr);
    EXPECT_NE(world.Find("Audio [2.0.0] (No known major issues)"), nullptr);
    EXPECT_NE(world.Find("Module is 1 versions behind"), nullptr); // Nobody knows since when.
}

TEST(ModuleInfoFoldout, SaysWhenNoAnswerCanBeUsed)
{
    const LocalServer server([](const LocalServer::Request&) { return LocalServer::Answer{503, "Closed today"}; });
    ConsoleWorld world(ConfigFor(server));
    // Status, body and summary are reported separately, and the page itself has to say it too.
    world.ExpectProblem("Installer api returned a response with status : 503");
    world.ExpectProblem("Closed today");
    world.ExpectProblem("No response from installer backend.");
    world.Open();
    world.OpenPage("Core Module Versions");
    world.Press("Check online for updates");
    EXPECT_TRUE(WaitFor([&] { return world.Find("No response") != nullptr; }, [&] { world.RunFrames(1); }));
}
