/*
 * Follows downloads from the request to the outcome that their callbacks report. Note makes
 * callbacks that append to outcomes whether the download succeeded or failed; Download starts one,
 * runs the world until such an entry is there and returns it. What is left in the persistent
 * folder and the number of requests the server saw show the rest.
 */
#include "AssetsRun.h"

#include "Assets/Cache/AssetsUtility.h"

#include <latch>

using namespace Halvern::Assets;

namespace {

struct AssetDownload : AssetsRun {
    struct Outcome {
        Status status;
        std::string error;
        std::string location;
    };

    DownloadCallbacks Note()
    {
        const auto note = [this](IAssetFileDownloadRequest& request) {
            outcomes.push_back({request.StatusCode(), request.Error(), request.DownloadedFileLocation()});
        };
        return {.succeeded = note, .failed = note};
    }
    Outcome Download(const std::string& url, std::uint32_t version = 1)
    {
        // Entries of earlier downloads would end the wait below at once.
        outcomes.clear();
        Core::Assets()->DownloadTemporaryResource(url, version, Note());
        RunUntil([this] { return !outcomes.empty(); });
        return outcomes.at(0);
    }

    std::vector<Outcome> outcomes;
};

// Sends 10 of 100 bytes and then nothing more, so a download of it makes progress but ends only by
// the timeout or when it is stopped.
const LocalServer::Answer Endless{.body = std::string(100, 'x'), .breaksOffAfter = 10, .fallsSilent = true};
const std::string OneResource = R"("resources":[{"identifier":"a","defaultVariant":{"serverRelativePath":"a"}}],)";

} // namespace

TEST_F(AssetDownload, GetsItsExtensionAndRecordInPlaceOfAnOlderVersion)
{
    struct Case {
        std::string type, extension;
    };
    Start();
    const std::string url = server.Address("/banner.bin");
    const std::string base = AssetsUtility::GetTemporaryCachePathForUrl(url);
    std::uint32_t version = 0;
    for (const auto& [type, extension] :
        {Case{"image/jpeg", ".jpg"}, {"text/html; charset=utf-8", ""}, {"video/mp4", ".mp4"}}) {
        Serve("/banner.bin", {.body = type, .headers = {"Content-Type: " + type}});
        // Each round asks for the next version, as the cached one would be taken otherwise. The
        // whole list of files then shows that the copy with the former extension is gone.
        EXPECT_EQ(Download(url, ++version).location, base + extension);
        EXPECT_EQ(CachedFiles(), (Paths{base + extension, base + ".meta"}));
        EXPECT_EQ(TestFolders::Read(Core::Assets()->GetCachedTemporaryResourcePath(url).value_or("")), type);
        EXPECT_EQ(TestFolders::Read(folders.persistent / (base + ".meta")),
            fmt::format(R"({{"fileVersion":{},"mimeType":"{}","fileExtension":"{}"}})", version, type, extension));
    }
    EXPECT_EQ(Download(url, version).status, Status::Success);
    EXPECT_EQ(server.Requests().size(), version) << "The last one came from the cache.";
}

TEST_F(AssetDownload, ThatFailsTellsWhyAndLeavesNoFile)
{
    struct Case {
        LocalServer::Answer answer;
        Status status;
    };
    // Endless runs into this timeout, and 1001 bytes are one more than allowed.
    Start(R"("timeout":300,"largestDownload":1000,)");
    for (const auto& [answer, status] :
        {Case{{.status = 503}, Status::ServerError}, {{.status = 404}, Status::BadWebRequest},
            {{.body = "cut short", .breaksOffAfter = 3}, Status::UnknownError}, {Endless, Status::UnknownError},
            {{.body = std::string(1001, 'x')}, Status::ResourceSaveFailed}}) {
        Serve("/a", answer);
        const Outcome outcome = Download(server.Address("/a"));
        EXPECT_EQ(outcome.status, status) << outcome.error;
        // Stricter than CachedFiles, which would overlook an empty folder.
        EXPECT_TRUE(std::filesystem::is_empty(folders.persistent)) << outcome.error;
    }
    EXPECT_EQ(Download("").error, "Request failed during processing.");
    EXPECT_TRUE(world.HasLogged("Invalid url"));
}

TEST_F(AssetDownload, LosesItsFolderToNobody)
{
    auto& assets = Start();
    // Holds the server's answer back until the folder has been deleted. It is declared before the
    // server, whose handler waits on it, and nothing may leave the test before count_down, or that
    // handler would wait for good.
    std::latch isFolderGone(1);
    LocalServer slow([&](const LocalServer::Request&) {
        isFolderGone.wait();
        return PictureAnswer(1);
    });
    assets.DownloadTemporaryResource(slow.Address("/icon"), 1, Note());
    // With no other file there, this removes the folder into which the running download is going
    // to write, so that has to be made anew.
    assets.DeleteTemporaryResource(server.Address("/banner")); // As after a failed download.
    EXPECT_TRUE(std::filesystem::is_empty(folders.persistent));
    isFolderGone.count_down();
    RunUntil([this] { return !outcomes.empty(); });
    EXPECT_EQ(outcomes.at(0).status, Status::Success) << outcomes.at(0).error;
}

TEST_F(AssetDownload, FailsWhenItsRecordCannotBeWritten)
{
    Start();
    Serve("/a", PictureAnswer(1));
    const std::string url = server.Address("/a");
    // A folder in the record's place makes writing the record fail. CachedFiles does not list it,
    // so the last check is about the picture alone.
    std::filesystem::create_directories(
        folders.persistent / (AssetsUtility::GetTemporaryCachePathForUrl(url) + ".meta"));
    EXPECT_EQ(Download(url).status, Status::ResourceSaveFailed);
    EXPECT_TRUE(world.HasLogged("The file might be corrupted."));
    EXPECT_EQ(CachedFiles(), Paths());
}

TEST_F(AssetDownload, IsSharedByAllWhoAskAndOutlastsOneWhoCancels)
{
    auto& assets = Start();
    Serve("/a", PictureAnswer(3));
    const std::string url = server.Address("/a");
    const auto cancelled = assets.LoadTemporaryTexture(url, 1);
    const auto loaded = assets.LoadTemporaryTexture(url, 1);
    cancelled->CancelDownload();
    // A third asker joins the same download; once it is answered, "loaded" has its picture too and
    // needs no wait of its own.
    EXPECT_EQ(Download(url).status, Status::Success);
    EXPECT_EQ(loaded->LoadedTexture()->Width(), 3);
    EXPECT_FALSE(cancelled->LoadedTexture());
    EXPECT_EQ(server.Requests().size(), 1u);
}

TEST_F(AssetDownload, OfAVariantRefusesASecondAndEndsOnceWhenCancelled)
{
    auto& assets = Start(OneResource);
    Serve("/a", Endless);
    int ends = 0;
    const auto first = assets.LoadTexture({"a"}, {.ended = [&](ITextureRequest&) { ends++; }});
    // Waits for the first bytes, so that the download is surely under way.
    RunUntil([&] { return first->Progress() > 0; });
    EXPECT_EQ(assets.GetCurrentDownloadRequest({"a"}), first);
    EXPECT_EQ(assets.LoadBundle({"a"})->StatusCode(), Status::AlreadyDownloading);
    EXPECT_TRUE(world.HasLogged("Another request is already downloading"));
    assets.DownloadResource({"a"}, Note());
    // No frame has run since the call, so the refusal comes from within it.
    EXPECT_EQ(outcomes.at(0).status, Status::AlreadyDownloading);

    assets.CancelDownload({"a"});
    Serve("/a", PictureAnswer(2));
    EXPECT_TRUE(Finish(assets.LoadTexture({"a"}))->IsSuccessful()) << "Asked for while the first was still ending.";
    EXPECT_EQ(first->StatusCode(), Status::ClientClosedRequest);
    EXPECT_EQ(ends, 1);
}

TEST_F(AssetDownload, IsAnsweredWhenTheServiceStops)
{
    auto& assets = Start(OneResource);
    Serve("/a", Endless);
    assets.DownloadResource({"a"}, Note());
    assets.DownloadTemporaryResource(server.Address("/a"), 1, Note());
    // Stops the service with both downloads open; their callbacks have run by the time it returns,
    // each once.
    Start();
    ASSERT_EQ(outcomes.size(), 2u);
    for (const Outcome& outcome : outcomes)
        EXPECT_EQ(outcome.status, Status::WebRequestCanceled);
}

TEST_F(AssetDownload, ThatIsNoPictureIsNotKept)
{
    auto& assets = Start(OneResource);
    // Thirty bytes end within the PNG's first chunk (8 bytes of signature, then 25 of header), so
    // the download succeeds but decoding fails.
    Serve("/a", {.body = Picture(9).substr(0, 30)});
    EXPECT_EQ(Finish(assets.LoadTexture({"a"}))->StatusCode(), Status::ResourceLoadFailed);
    EXPECT_TRUE(world.HasLogged("Make sure it is encoded as jpg or png."));
    EXPECT_EQ(CachedFiles(), Paths());
}
