/*
 * Checks how the assets service names, fills and cleans its cache in the persistent folder. Files
 * are laid there before Start, because the cleaning happens as the service starts, and what is
 * left is compared afterwards. A further Start restarts the service on the same folders, so what
 * an earlier round cached is still there.
 */
#include "AssetsRun.h"

#include "Assets/Cache/AssetsUtility.h"

#include <fcntl.h>
#include <sys/stat.h>

using namespace Halvern::Assets;

using AssetsCache = AssetsRun;

TEST(AssetsUtility, NamesTemporaryFilesByTheirAddress)
{
    // Fixed values: with another hash, files cached under the old names would no longer be found.
    EXPECT_EQ(AssetsUtility::GetTextHash(""), 371857150);
    EXPECT_EQ(AssetsUtility::GetTextHash("abc"), 1099313834);
    EXPECT_EQ(AssetsUtility::GetTemporaryCachePathForUrl("banner"), "Temp/banner_1222408196");
    EXPECT_TRUE(AssetsUtility::GetTemporaryCachePathForUrl("http://a/b/banner.png?v=2").starts_with("Temp/banner_"));
    // Leaves room for endings such as ".meta" below the 255 bytes that common file systems allow a
    // name.
    EXPECT_LT(AssetsUtility::GetTemporaryCachePathForUrl("http://a/" + std::string(1000, 'x')).size(), 240u);
    EXPECT_EQ(AssetsUtility::CombineUri("http://a//", "//b"), "http://a/b");
}

TEST_F(AssetsCache, RefusesNamesThatLeadOutOfIt)
{
    PutIntoCache("precious", Picture(1));
    // Each of these would lead out of "AssetBundles" to the file above it:
    // "AssetBundles/variant/../../precious", for one, is "precious". The third does so by its path
    // on the server, which also names its place in the earlier layout.
    auto& assets = Start(R"("resources":[
        {"identifier":"../precious","defaultVariant":{"serverRelativePath":"a"}},
        {"identifier":"variant","variants":[{"identifier":"../../precious","serverRelativePath":"a"}]},
        {"identifier":"earlier","defaultVariant":{"serverRelativePath":"b/../../precious"}}],)");
    EXPECT_EQ(world.TakeProblems().size(), 3u);
    EXPECT_THROW(assets.DeleteCachedResource({"../precious"}), std::invalid_argument);
    EXPECT_THROW(assets.DownloadResource({"variant", "../../precious"}), std::invalid_argument);
    EXPECT_THROW(assets.LoadTexture({"earlier"}), std::invalid_argument);
    EXPECT_EQ(CachedFiles(), (Paths{"precious", "precious.meta"}));
}

TEST_F(AssetsCache, TheStartRemovesWhatIsNeitherConfiguredNorUsed)
{
    const std::string used = AssetsUtility::GetTemporaryCachePathForUrl("http://a/used");
    // Of these only "gone/hd" goes: "my.metadata" is a configured identifier that merely contains
    // ".meta", and "old/place" is the earlier place of "new".
    for (const auto& path : Paths{"AssetBundles/gone/hd", "AssetBundles/my.metadata", "AssetBundles/old/place", used})
        PutIntoCache(path, "content");
    TestFolders::Write(folders.persistent / "AssetBundles/broken.meta", "{");
    world.ExpectProblem("Could not read meta file");
    const auto age = [&](const std::string& path, int days) {
        // Sets the time of the last access and leaves that of the last change alone, so the age
        // given here is the time since the last use.
        const timespec times[2] = {{.tv_sec = std::time(nullptr) - days * 86'400}, {.tv_nsec = UTIME_OMIT}};
        utimensat(AT_FDCWD, (folders.persistent / path).c_str(), times, 0);
    };
    // The limit lies between them: six days are kept, eight are not.
    for (const auto& [path, days] : {std::pair{"Temp/six", 6}, {"Temp/eight", 8}}) {
        PutIntoCache(path, "content");
        age(path, days);
    }
    // What a killed download leaves, and a file whose record is lost.
    for (const char* path : {"Temp/film.part", "AssetBundles/menu/hd"}) {
        TestFolders::Write(folders.persistent / path, "content");
        // Without a record, it is the file's last change that is set back; "fresh.part" below is
        // new and stays.
        std::filesystem::last_write_time(
            folders.persistent / path, std::filesystem::file_time_type::clock::now() - std::chrono::days(8));
    }
    TestFolders::Write(folders.persistent / "Temp/fresh.part", "content");
    // The mark that lets the service clean this folder; the next tests show what happens without
    // it.
    TestFolders::Write(folders.persistent / "Preferences.own", "");
    const std::string members =
        R"("resources":[{"identifier":"my.metadata"},{"identifier":"new","defaultVariant":{"serverRelativePath":"/old/place"}}],)";
    auto& assets = Start(members);
    // The question in the next line counts as a use, so the second start keeps the file despite
    // its eight days.
    age(used, 8);
    EXPECT_TRUE(assets.IsTemporaryResourceUpToDate("http://a/used", 1));
    Start(members);

    EXPECT_EQ(CachedFiles(),
        (Paths{"AssetBundles/broken.meta", "AssetBundles/my.metadata", "AssetBundles/my.metadata.meta",
            "AssetBundles/old/place", "AssetBundles/old/place.meta", "Preferences.own", "Temp/fresh.part", "Temp/six",
            "Temp/six.meta", used, used + ".meta"}));
    EXPECT_FALSE(std::filesystem::exists(folders.persistent / "AssetBundles/gone"));
}

TEST_F(AssetsCache, TheStartLeavesWhatIsNotTheGames)
{
    const auto letter = folders.persistent / "Temp/letter.txt";
    const auto linked = folders.cache / "Elsewhere/letter.txt";
    for (const auto& file : {letter, linked}) {
        TestFolders::Write(file, "Dear");
        std::filesystem::last_write_time(file, std::filesystem::file_time_type::clock::now() - std::chrono::days(90));
    }
    // The cleaning must not follow the link: behind it lies a file that no configuration names.
    std::filesystem::create_directory_symlink(linked.parent_path(), folders.persistent / "AssetBundles");
    Start();
    EXPECT_TRUE(std::filesystem::exists(letter)) << "No mark says that the folder is the game's own.";
    TestFolders::Write(folders.persistent / "Preferences.own", "");
    Start();
    EXPECT_FALSE(std::filesystem::exists(letter));
    EXPECT_TRUE(std::filesystem::exists(linked));
}

TEST_F(AssetsCache, TheStartLeavesTheBundlesOfAnotherGame)
{
    // Not configured, like "gone/hd" above, yet kept, as the folder bears no mark.
    PutIntoCache("AssetBundles/level", "theirs");
    Start();
    EXPECT_EQ(CachedFiles(), (Paths{"AssetBundles/level", "AssetBundles/level.meta"}));
}

TEST_F(AssetsCache, AFileOfTheEarlierLayoutMakesRoomForItsFolder)
{
    Serve("/menu", PictureAnswer(2));
    // The old file stands where "menu" has to become a folder for "menu/hd.png".
    PutIntoCache("AssetBundles/menu", Picture(1));
    auto& assets =
        Start(R"("resources":[{"identifier":"menu","variants":[{"identifier":"hd","serverRelativePath":"menu"}]}],)");
    const auto request = Finish(assets.LoadTexture({"menu", "hd"}));
    ASSERT_TRUE(request->IsSuccessful());
    EXPECT_EQ(request->LoadedTexture()->Width(), 2);
    EXPECT_EQ(CachedFiles(), (Paths{"AssetBundles/menu/hd.meta", "AssetBundles/menu/hd.png"}));
}

TEST_F(AssetsCache, AResourceComesFromTheFirstPlaceThatHasItsVersion)
{
    struct Case {
        int packaged, earlier, cached; // Their versions; 2 is required.
        int width;
    };
    Serve("/old/hd", PictureAnswer(4));
    TestFolders::Write(folders.streamingAssets / "menu.png", Picture(1));
    // The width tells the place: 1 is packaged, 2 the earlier layout, 3 the cache, 4 the server.
    // In {1, 1, 2, 3} only the cache has the required version 2.
    for (const auto [packaged, earlier, cached, width] : {Case{2, 2, 2, 1}, {1, 2, 2, 2}, {1, 1, 2, 3}, {1, 1, 1, 4}}) {
        SCOPED_TRACE(width);
        PutIntoCache("AssetBundles/old/hd", Picture(2), earlier);
        PutIntoCache("AssetBundles/menu/hd", Picture(3), cached);
        auto& assets = Start(R"("resources":[{"identifier":"menu","variants":[{"identifier":"ultra"},{"identifier":"hd",
            "requiredVersion":2,"serverRelativePath":"old/hd","streamingAssetsPath":"menu.png","versionInStreamingAssets":)"
            + std::to_string(packaged) + R"(},{"identifier":"sd"}]}],)");
        // Names added before a restart are forgotten, so each round begins without a default.
        EXPECT_THROW(assets.LoadTexture({"menu"}), std::invalid_argument);
        assets.AddDefaultVariant("sd");
        assets.AddDefaultVariant("hd");
        const auto request = assets.LoadTexture({"menu"});
        // Only a download needs frames; a local copy is ready at once.
        EXPECT_EQ(request->IsDone(), width != 4);
        ASSERT_TRUE(Finish(request)->IsSuccessful());
        EXPECT_EQ(request->LoadedTexture()->Width(), width);
        EXPECT_TRUE(assets.IsResourceUpToDate({"menu"}));
    }
}

TEST_F(AssetsCache, APictureIsFoundAgainAndReplacedByANewerOne)
{
    struct Case {
        int version, served, shown;
        std::size_t requests;
    };
    // The server counts on across restarts. In the second round it has a new picture, but version
    // 1 is cached, so width 1 is shown and the count stays 1; asking for version 2 brings the
    // second request.
    for (const auto [version, served, shown, requests] : {Case{1, 1, 1, 1}, {1, 2, 1, 1}, {2, 2, 2, 2}}) {
        Serve("/poster", PictureAnswer(served));
        auto& assets = Start(
            R"("resources":[{"identifier":"poster","defaultVariant":{"serverRelativePath":"poster","requiredVersion":)"
            + std::to_string(version) + "}}],");
        EXPECT_EQ(Finish(assets.LoadTexture({"poster"}))->LoadedTexture()->Width(), shown);
        EXPECT_EQ(server.Requests().size(), requests);
        EXPECT_EQ(CachedFiles(), (Paths{"AssetBundles/poster.meta", "AssetBundles/poster.png"}));
    }
    Core::Assets()->DeleteCachedResource({"poster"});
    EXPECT_TRUE(std::filesystem::is_empty(folders.persistent));
}
