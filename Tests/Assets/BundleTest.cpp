/*
 * Takes asset bundles from the server through the service and checks when they are shared, refused
 * or kept. Zip builds an archive, Serve offers it under the path that OneBundle configures for the
 * resource "a", and the status, the log and the cached files tell the outcome. The last test
 * instead runs an example program twice on one persistent folder.
 */
#include "AssetsRun.h"

#include "Core/Services/Interfaces/IAssetBundle.h"

#include <zip.h>

namespace {

struct AssetBundles : AssetsRun {
    // With one file, stored as it is.
    std::string Zip(const std::string& name, const std::string& content, std::size_t listedSize) const
    {
        // The listed size is a parameter of its own, so that the manifest can contradict the
        // content.
        const std::string manifest =
            fmt::format(R"({{"name":"sample","assets":[{{"name":"{}","size":{}}}]}})", name, listedSize);
        const auto file = folders.cache / "bundle";
        zip_t* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        for (const auto& [entry, bytes] : {std::pair{"manifest.json", &manifest}, {name.c_str(), &content}}) {
            const auto index =
                zip_file_add(archive, entry, zip_source_buffer(archive, bytes->data(), bytes->size(), 0), 0);
            // Uncompressed, the text can be found and altered in the archive's bytes.
            zip_set_file_compression(archive, static_cast<zip_uint64_t>(index), ZIP_CM_STORE, 0);
        }
        // libzip reads the buffers only now, so both strings have to live until here.
        zip_close(archive);
        return TestFolders::Read(file);
    }
};

const std::string OneBundle =
    R"("resources":[{"identifier":"a","defaultVariant":{"serverRelativePath":"a","resourceName":"sample"}}],)";

} // namespace

TEST_F(AssetBundles, AreLoadedOnceForAsLongAsTheyAreHeld)
{
    auto& assets = Start(OneBundle);
    Serve("/a", {.body = Zip("assets/note.txt", "hello", 5)});
    auto bundle = Finish(assets.LoadBundle({"a"}))->Bundle();
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->GetAllAssetNames(), std::vector<std::string>{"assets/note.txt"});
    EXPECT_EQ(bundle->Read("Assets/Note.txt"), "hello");
    // No wait is needed while the bundle is held: the same object comes back at once.
    EXPECT_EQ(assets.LoadBundle({"a"})->Bundle(), bundle);
    // The same bytes under another address are refused, until the reset below lets the first
    // bundle go.
    EXPECT_EQ(Finish(assets.LoadTemporaryBundle(server.Address("/a"), 1))->StatusCode(), Status::ResourceLoadFailed);
    EXPECT_TRUE(world.HasLogged("Make sure it has not been loaded already."));

    bundle.reset();
    EXPECT_TRUE(Finish(assets.LoadTemporaryBundle(server.Address("/a"), 1))->IsSuccessful());
}

TEST_F(AssetBundles, AreRefusedAndNotKeptWhenAnythingIsAmiss)
{
    struct Case {
        std::string bytes;
        const char* reason;
    };
    const std::string sound = Zip("assets/note.txt", "hello", 5);
    std::string huge = sound;
    // The last such header belongs to the asset, which was added after the manifest. The bytes
    // make its size 0x7FFFFFFF, nearly 2 GiB.
    huge.replace(huge.rfind("PK\1\2") + 24, 4, "\xFF\xFF\xFF\x7F"); // The unpacked size in the list of entries.
    auto& assets = Start(OneBundle);
    // Half an archive lacks the list of entries at its end, "jello" no longer fits the checksum of
    // "hello", and the last manifest lists 4 for five bytes.
    for (const auto& [bytes, reason] : {Case{sound.substr(0, sound.size() / 2), "no zip file"},
             {std::string(sound).replace(sound.find("hello"), 1, "j"), "is damaged"}, {huge, "too large"},
             {Zip("assets/../note.txt", "hello", 5), "no name of an asset"},
             {Zip("assets/note.txt", "hello", 4), "size"}}) {
        SCOPED_TRACE(reason);
        Serve("/a", {.body = bytes});
        EXPECT_EQ(Finish(assets.LoadBundle({"a"}))->StatusCode(), Status::ResourceLoadFailed);
        EXPECT_TRUE(world.HasLogged(reason));
        EXPECT_TRUE(world.HasLogged("Requested asset bundle cannot be loaded."));
        EXPECT_EQ(CachedFiles(), Paths());
    }
}

TEST_F(AssetBundles, TheExampleDownloadsOnceAndShowsWhatItGot)
{
    const auto output = folders.cache / "output";
    const auto screenshot = folders.cache / "shown.png";
    // The second round finds what the first left in the persistent folder, so its output may tell
    // of no request.
    for (const std::string source : {"server", "cache"}) {
        const std::string command =
            fmt::format("SHOW_DOWNLOADS='{}' '{}/Examples/show-downloads' '{}' '{}' > '{}' 2>&1", SHOW_DOWNLOADS,
                SOURCE_FOLDER, folders.persistent.string(), screenshot.string(), output.string());
        const int result = std::system(command.c_str());
        const std::string told = TestFolders::Read(output);
        ASSERT_EQ(result, 0) << told;
        EXPECT_NE(told.find("sample comes from the " + source + ".\nThe sound is playing."), std::string::npos) << told;
        EXPECT_EQ(told.find("GET /") != std::string::npos, source == "server") << told;

        const std::string file = TestFolders::Read(screenshot);
        const auto shown = Engine::Texture::Decode({reinterpret_cast<const std::uint8_t*>(file.data()), file.size()});
        const auto red = [&](int percent) {
            // Four bytes a pixel, red first, in the middle row: with 200 by 100 pixels, 35 percent
            // is pixel 50 * 200 + 70 = 10070, at byte 40280.
            return shown->Pixels().at(4u * (shown->Height() / 2 * shown->Width() + shown->Width() * percent / 100));
        };
        EXPECT_NE(red(35), red(1));
        EXPECT_NE(red(85), red(1));
    }
}
