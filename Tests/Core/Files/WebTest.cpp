#include "Core/Files/FileDownloadRequest.h"
#include "Core/Files/WebRequest.h"
#include "TestSupport/LocalServer.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Halvern::Web;
using Halvern::Utility::TargetDirectory;

namespace {

LocalServer::Answer Say(const LocalServer::Request& request)
{
    const std::string path = request.path.substr(0, request.path.find('?'));
    if (path == "/moved")
        return {.status = 302, .headers = {"Location: /hello", "Old: yes"}};
    if (path == "/missing")
        return {.status = 404, .body = "There is no such page."};
    if (path == "/broken")
        return {.status = 503, .body = "Later."};
    if (path == "/half")
        return {.body = "hello", .breaksOffAfter = 2};
    if (path == "/silent")
        return {.body = "hello", .breaksOffAfter = 2, .fallsSilent = true};
    if (path == "/trickle")
        return {.body = std::string(50, 'x'), .pauseBeforeEachByte = std::chrono::milliseconds(50)};
    if (path == "/nothing")
        return {};
    return {.body = "hello", .headers = {"Version: 7"}};
}

} // namespace

struct WebTest : testing::Test {
    WebTest() { setenv("no_proxy", "127.0.0.1", 1); }

    // Until an answer has come, or far too long.
    template<class Condition>
    void WaitFor(Condition isDone)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (!isDone() && std::chrono::steady_clock::now() < end) {
            world.RunFrames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(isDone());
    }

    TestWorld world;
    TestFolders folders;
    LocalServer server{Say};
};

TEST_F(WebTest, RequestsTellTheirOutcomeOnce)
{
    struct Case {
        std::string path;
        bool success;
        int code;
        std::string text;
    };
    for (const auto& [path, success, code, text] :
        {Case{"/hello", true, 200, "hello"}, {"/hello you", true, 200, "hello"}, {"/moved", true, 200, "hello"},
            {"/missing", false, 404, "There is no such page."}, {"/half", false, 200, "he"},
            {"/silent", false, 200, "he"}, {"/nothing", true, 200, ""}}) {
        WebRequest request(server.Address(path));
        request.timeout = 300;
        std::string told;
        const auto succeeded = request.Succeeded.Subscribe([&] { told += "succeeded "; });
        const auto failed = request.Failed.Subscribe([&] { told += "failed "; });
        const auto executed = request.Executed.Subscribe([&] { told += "executed "; });
        request.Send([&] { told += "called"; });
        EXPECT_FALSE(request.HasResponse());
        WaitFor([&] { return request.HasResponse(); });
        EXPECT_EQ(told, success ? "succeeded executed called" : "failed executed called") << path;
        EXPECT_EQ(request.Response().code, code) << path;
        EXPECT_EQ(request.Response().text, text) << path;
        EXPECT_EQ(request.Response().message.empty(), success) << path;
        EXPECT_EQ(request.GetResponseHeader("Old"), std::nullopt);
    }
}

TEST_F(WebTest, RequestsCarryPayloadAndHeaders)
{
    WebRequest post(server.Address("/post"), {.payload = "{\"a\":1}", .contentType = "application/json"});
    post.authorization = "Bearer x";
    post.SetRequestHeader("User-Agent", "Town");
    post.Send();
    WaitFor([&] { return post.HasResponse(); });
    post.Send(); // Again, as it is.
    WaitFor([&] { return post.HasResponse(); });
    EXPECT_EQ(post.GetResponseHeader("version"), "7");
    ASSERT_EQ(server.Requests().size(), 2u);
    for (const auto& request : server.Requests()) {
        EXPECT_EQ(request.method, "POST");
        EXPECT_EQ(request.body, "{\"a\":1}");
        for (const char* line :
            {"Content-Type: application/json\r\n", "Authorization: Bearer x\r\n", "User-Agent: Town\r\n"})
            EXPECT_NE(request.head.find(line), std::string::npos) << request.head;
    }

    const auto query = UrlEncodedPayload::CreateFromDictionary({{"a", "1 2&3"}, {"b", "x"}});
    EXPECT_EQ(WebRequest("http://x/y", query).FullUrl(), "http://x/y?a=1%202%263&b=x");
    EXPECT_EQ(WebRequest("http://x/y?z=1", query).FullUrl(), "http://x/y?z=1&a=1%202%263&b=x");

    WebRequest empty(server.Address(), query);
    empty.method = "POST";
    empty.Send();
    WaitFor([&] { return empty.HasResponse(); });
    ASSERT_EQ(server.Requests().size(), 3u);
    EXPECT_EQ(server.Requests().back().method, "POST");
    EXPECT_NE(server.Requests().back().head.find("Content-Length: 0"), std::string::npos);

    WebRequest smuggling(server.Address());
    smuggling.SetRequestHeader("Language", "de\r\nAuthorization: stolen");
    smuggling.Send();
    WaitFor([&] { return smuggling.HasResponse(); });
    EXPECT_FALSE(smuggling.Response().success);
    EXPECT_EQ(server.Requests().size(), 3u);
}

TEST_F(WebTest, DownloadsLeaveAWholeFileOrNone)
{
    struct Case {
        std::string path;
        int code;
        std::string error;
    };
    for (const auto& [path, code, error] :
        {Case{"/hello", FileDownloaderStatusCode::Success, ""}, {"/nothing", FileDownloaderStatusCode::Success, ""},
            {"/missing", FileDownloaderStatusCode::BadWebRequest, "404"},
            {"/broken", FileDownloaderStatusCode::ServerError, "503"},
            {"/half", FileDownloaderStatusCode::UnknownError, ""},
            {"/silent", FileDownloaderStatusCode::Timeout, "Request timed out."},
            {"/trickle", FileDownloaderStatusCode::Timeout, "Request timed out."}}) {
        FileDownloadRequest request(server.Address(path + "?x=/y"), "", TargetDirectory::Cache, 300);
        EXPECT_EQ(request.DestinationPath(), folders.cache.string() + path);
        int ended = 0;
        const auto executed = request.Executed.Subscribe([&] { ended++; });
        request.StartDownload();
        WaitFor([&] { return request.Completed(); });
        EXPECT_EQ(request.StatusCode(), code) << path;
        EXPECT_NE(request.Error().find(error), std::string::npos) << request.Error();
        EXPECT_EQ(ended, 1);
        const std::string wanted = path == "/hello" ? "hello" : path == "/nothing" ? "" : "(none)";
        EXPECT_EQ(TestFolders::Read(request.DestinationPath()), wanted);
        EXPECT_EQ(TestFolders::Read(request.DestinationPath() + ".part"), "(none)");
    }
}

TEST_F(WebTest, DownloadsReadNoLocalFileUnaskedAndNeverWriteAmongTheDeliveredOnes)
{
    TestFolders::Write(folders.cache / "secret", "mine");
    const std::string local = "file://" + (folders.cache / "secret").string();
    struct Case {
        std::string address;
        TargetDirectory folder;
        bool allowsLocalFiles, succeeds;
    };
    for (const auto& [address, folder, allowsLocalFiles, succeeds] :
        {Case{local, TargetDirectory::Cache, false, false}, {local, TargetDirectory::Cache, true, true},
            {server.Address(), TargetDirectory::StreamingAssets, false, false}}) {
        FileDownloadRequest request(address, "copy", folder);
        request.allowsLocalFiles = allowsLocalFiles;
        request.StartDownload();
        WaitFor([&] { return request.Completed(); });
        EXPECT_EQ(request.StatusCode() == FileDownloaderStatusCode::Success, succeeds) << address;
    }
    EXPECT_EQ(Engine::Web::Escape(std::string("a\0", 2)), "a%00");
}

TEST_F(WebTest, DownloadsReplaceAFileOnlyWhenTold)
{
    TestFolders::Write(folders.cache / "file", "old");
    FileDownloadRequest refused(server.Address(), "file", TargetDirectory::Cache);
    refused.StartDownload();
    EXPECT_TRUE(refused.Completed());
    EXPECT_EQ(refused.StatusCode(), FileDownloaderStatusCode::FileAlreadyExist);

    FileDownloadRequest replacing(server.Address(), "file", TargetDirectory::Cache);
    replacing.overwriteIfExists = true;
    float progress = 0;
    const auto changed = replacing.DownloadProgressChangedTo.Subscribe([&](float value) { progress = value; });
    replacing.StartDownload();
    WaitFor([&] { return replacing.Completed(); });
    EXPECT_EQ(TestFolders::Read(folders.cache / "file"), "hello");
    EXPECT_EQ(progress, 1);
    EXPECT_EQ(replacing.ResponseHeaders().at("version"), "7");
}

TEST_F(WebTest, ADownloadCanBeRepeated)
{
    LocalServer recovering([status = 503](const auto&) mutable {
        return LocalServer::Answer{.status = std::exchange(status, 200), .body = "At last."};
    });
    FileDownloadRequest request(recovering.Address(), "file", TargetDirectory::Cache);
    for (const int code : {FileDownloaderStatusCode::ServerError, FileDownloaderStatusCode::Success}) {
        request.StartDownload();
        EXPECT_FALSE(request.Completed());
        WaitFor([&] { return request.Completed(); });
        EXPECT_EQ(request.StatusCode(), code);
        EXPECT_EQ(request.Error().empty(), code == FileDownloaderStatusCode::Success);
    }
    EXPECT_EQ(TestFolders::Read(folders.cache / "file"), "At last.");
}

TEST_F(WebTest, TwoDownloadsNeverMixInOneFile)
{
    const auto part = folders.cache / "file.part";
    FileDownloadRequest first(server.Address("/silent"), "file", TargetDirectory::Cache, 1'000);
    first.StartDownload();
    WaitFor([&] { return std::filesystem::exists(part); });
    FileDownloadRequest second(server.Address("/hello"), "file", TargetDirectory::Cache);
    second.StartDownload();
    WaitFor([&] { return second.Completed(); });
    EXPECT_EQ(second.StatusCode(), FileDownloaderStatusCode::FileSaveFailed);
    EXPECT_TRUE(std::filesystem::exists(part));

    first.CancelDownload();
    second.StartDownload();
    WaitFor([&] { return first.Completed() && second.Completed(); });
    EXPECT_EQ(TestFolders::Read(folders.cache / "file"), "hello");
    EXPECT_FALSE(std::filesystem::exists(part));
}

TEST_F(WebTest, WhatIsGivenUpEnds)
{
    FileDownloadRequest cancelled(server.Address("/silent"), "file", TargetDirectory::Cache);
    cancelled.StartDownload();
    WaitFor([&] { return !server.Requests().empty(); });
    cancelled.CancelDownload();
    WaitFor([&] { return cancelled.Completed(); });
    EXPECT_EQ(cancelled.StatusCode(), FileDownloaderStatusCode::WebRequestCanceled);
    EXPECT_EQ(cancelled.Error(), "Request has been cancelled.");

    bool isHeard = false;
    {
        WebRequest dropped(server.Address());
        dropped.Send([&] { isHeard = true; });
    }
    WebRequest next(server.Address());
    next.Send();
    WaitFor([&] { return next.HasResponse(); });
    EXPECT_FALSE(isHeard);
}
