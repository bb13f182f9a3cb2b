#include "Advertisements/Describe.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Describe.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Describe.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Screenshot.h"
#include "Engine/Types/Types.h"
#include "UI/Describe.h"

#include <fmt/format.h>

using namespace Halvern::Advertisements;

// show_advertisement [--no-fill] [SCREENSHOT]: shows a rewarded advertisement, and tells what came of it. With
// --no-fill the mediation finds none, and others get their turn. With a file it needs no window, and leaves as soon as
// the picture is taken.
static int Run(int count, char** arguments)
{
    const bool hasFill = count < 2 || std::string_view(arguments[1]) != "--no-fill";
    if (!hasFill) {
        count--;
        arguments++;
    }
    const bool isHeadless = count > 1;
    Engine::MainThread::Adopt();
    for (const auto describe : // The UI brings the texts.
        {Engine::DescribeEngine, Halvern::DescribeCore, Halvern::DescribeUI, Halvern::DescribeAdvertisements})
        describe(Engine::Types::Registry());
    Engine::Resources::SetFolders({CONTENT_FOLDER});
    Engine::Application application({.isHeadless = isHeadless, .drawsHeadless = isHeadless});
    Engine::World world(std::make_unique<Engine::SystemClock>());

    if (!hasFill)
        Halvern::ConfigTools::ApplyPatch(R"({ "mediationStandIn": { "noFillShare": 1 } })", false);
    auto* service = Core::GetService<IAdvertisementsService>();
    auto* rewarded = AdvertisementsServiceExtensions::GetRewardedController(service);
    bool isOver = false;
    rewarded->Prepare([&](bool isReady) {
        fmt::print("{} advertisement is ready.\n", isReady ? "An" : "No");
        rewarded->Show(
            [&](IRewardedAdResult& result) {
                fmt::print("{}\n", result.ToString());
                isOver = true;
            },
            "example");
    });
    int framesToShow = 5;
    while (!isOver && !application.IsQuitting() && framesToShow > 0) {
        application.RunFrame();
        framesToShow -= isHeadless && rewarded->IsShowing();
    }
    return isHeadless && !Engine::SavePicture(arguments[1]);
}

int main(int count, char** arguments)
{
    Engine::Application::EndProcess(Run(count, arguments));
}
