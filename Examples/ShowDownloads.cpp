/*
 * Brings a picture and a bundle from a server through the asset service, and shows and plays what
 * is in them. Run registers the types first, then makes the application and the world, and patches
 * in the settings that name the server and its resources. It waits for both loads before it builds
 * the canvas, and the textures and the bundle stay in its local variables while the application
 * runs.
 */
#include "Assets/Describe.h"
#include "Audio/Describe.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Describe.h"
#include "Core/Serialization/Json.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAssetBundle.h"
#include "Core/Services/Interfaces/IAssetsService.h"
#include "Core/Services/Interfaces/IAudioService.h"
#include "Data/Describe.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Describe.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Screenshot.h"
#include "Engine/Types/Types.h"

#include <fmt/format.h>

using namespace Engine;

namespace {

// A game has this in its configuration.
std::string Settings(const std::string& server)
{
    // The address gets its quotes from Enquote, not from the text around it. Run asks for the same
    // names: "poster", "sample" and "downloaded".
    return R"({
        "CoreAssets": { "serverConfig": { "url": )"
        + Halvern::Json::Enquote(server) + R"( }, "resources": [
            { "identifier": "poster", "defaultVariant": { "serverRelativePath": "poster.png" } },
            { "identifier": "sample", "defaultVariant": { "serverRelativePath": "sample.bundle" } } ] },
        "audio": { "soundsData": [
            { "key": "downloaded", "soundSource": "AssetBundle", "pathToAudioFile": "fanfare.ogg" } ] } })";
}

// The anchors span the picture's place in the canvas, and the offsets of zero add nothing to it.
// The texture is passed as a bare pointer, so the caller keeps it alive.
void Show(SceneObject& canvas, Texture* texture, Vector2 from, Vector2 to)
{
    auto& picture = SceneObject::Create("Picture", &canvas).AddComponent<Picture>();
    picture.texture = texture;
    picture.preservesAspect = true;
    auto& rect = *picture.Object().GetComponent<LayoutRect>();
    rect.SetAnchors(from, to);
    rect.SetOffsets({}, {});
}

// show_downloads SERVER FOLDER [SCREENSHOT]: shows a downloaded picture, and a picture and a sound out of a downloaded
// bundle. The script show-downloads beside this file brings the server.
int Run(int count, char** arguments)
{
    if (count < 3) {
        fmt::print("show_downloads SERVER FOLDER [SCREENSHOT]\n");
        return 1;
    }
    const bool isHeadless = count > 3;

    MainThread::Adopt();
    for (const auto describe :
        {DescribeEngine, Halvern::DescribeCore, Halvern::DescribeData, Halvern::DescribeAudio, Halvern::DescribeAssets})
        describe(Types::Registry());
    Resources::SetFolders({CONTENT_FOLDER});
    Application application({.isHeadless = isHeadless, .drawsHeadless = isHeadless, .dataFolder = arguments[2]});
    World world(std::make_unique<SystemClock>());
    Halvern::ConfigTools::ApplyPatch(Settings(arguments[1]), false);

    auto& assets = *Core::Assets();
    // Asked before the loads begin, as they could change the answer.
    for (const char* name : {"poster", "sample"})
        fmt::print("{} comes from the {}.\n", name, assets.IsResourceUpToDate({name}) ? "cache" : "server");
    const auto poster = assets.LoadTexture({"poster"});
    const auto sample = assets.LoadBundle({"sample"});
    // Frames have to run by hand here, because application.Run comes only later.
    while (!poster->IsDone() || !sample->IsDone())
        world.RunFrame();
    if (!poster->IsSuccessful() || !sample->IsSuccessful())
        return 1;

    const std::string file = sample->Bundle()->Read("assets/picture.png").value_or("");
    // Held here until Run returns, past the last frame and the screenshot.
    const auto packed = Texture::Decode({reinterpret_cast<const std::uint8_t*>(file.data()), file.size()});
    SceneObject& canvas = SceneObject::Create("Canvas").AddComponent<Canvas>().Object();
    Show(canvas, poster->LoadedTexture().get(), {0.03f, 0.1f}, {0.67f, 0.9f});
    Show(canvas, packed.get(), {0.7f, 0.1f}, {0.97f, 0.9f});
    Core::Audio()->LoadAssetBundleSounds(sample->Bundle().get());
    const auto sound = Core::Audio()->Play("downloaded");
    fmt::print("The sound is {}.\n", sound && sound->IsPlaying() ? "playing" : "silent");

    application.Run(isHeadless ? std::optional(0.1) : std::nullopt);
    // Gives 1 only for a screenshot that could not be saved; with a window the path is not read.
    return isHeadless && !SavePicture(arguments[3]);
}

} // namespace

int main(int count, char** arguments)
{
    // Run has returned by then, so its world and application are destroyed before the process
    // ends.
    Application::EndProcess(Run(count, arguments));
}
