// What was downloaded: pictures, GIFs, sounds, films, bundles, and the records of the cache. An input is such a file.

#include "Assets/AssetBundle.h"
#include "Assets/Cache/Cache.h"
#include "Assets/Describe.h"
#include "Core/Describe.h"
#include "CrossPromo/InteractiveIcons/GifDecoder.h"
#include "Engine/Render/DecodedPicture.h"
#include "Engine/Sound/AudioClip.h"
#include "Engine/Video/Film.h"
#include "TestSupport/TestFolders.h"

using namespace Halvern;

namespace {

void ShowGif(const std::string& file)
{
    // The limit keeps a file with very many images from holding up a single run.
    constexpr int mostFrames = 10;
    CrossPromo::GifDecoder decoder(file);
    for (int i = 0; i < mostFrames && decoder.NextImage(); i++) { }
}

void ShowFilm(const std::string& path)
{
    const auto film = Engine::Film::Open(path);
    for (int i = 0; i < 4 && film; i++) {
        // Asks for the moments 0, 0.1 and 0.2 s, then rewinds, so that 0.3 s is reached from the
        // beginning again.
        film->Next(0.1 * i);
        if (i == 2)
            film->Rewind();
    }
    if (film)
        film->Sound();
}

} // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***)
{
    Engine::PlainLog::SetSink([](auto...) { });
    DescribeCore(Engine::Types::Registry());
    DescribeAssets(Engine::Types::Registry());
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    static const TestFolders folders;
    const std::string file(reinterpret_cast<const char*>(data), size);
    // The same bytes serve as a record of the cache too: FindFile below is asked for this name
    // without its ending.
    const std::string path = folders.persistent / "File.meta";
    TestFolders::Write(path, file);

    Engine::DecodedPicture::Of({data, size}, CrossPromo::GifDecoder::LargestSide);
    Engine::AudioClip::Decode(file);
    ShowFilm(path);
    Assets::Cache::FindFile("File");
    // The plus signs turn both lambdas into function pointers of one type, which the list needs.
    // Each reader has its own try, so a broken GIF does not keep the bundle from being opened.
    // Only runtime errors are expected; another exception ends the process and is reported as a
    // find.
    for (const auto read : {+[](const std::string& file, const std::string&) { ShowGif(file); },
             +[](const std::string&, const std::string& path) { Assets::AssetBundle::Open(path); }}) {
        try {
            read(file, path);
        } catch (const std::runtime_error&) { // It is broken, as most are.
        }
    }
    return 0;
}
