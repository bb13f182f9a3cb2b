/*
 * Runs the cross-promotion service against a server inside the test. The constructor registers the
 * types, with test versions of the consent and advertising services. Serve and its helpers fill
 * the map from which the server answers, and Start writes a configuration with the server's
 * address before it brings the core up. RunUntil turns frames until a condition holds, and Count
 * and Queries read back what was asked.
 */
#include "CrossPromoRun.h"

#include "Assets/Describe.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Describe.h"
#include "Core/Logging/Logger.h"
#include "CrossPromo/Describe.h"
#include "Data/Describe.h"
#include "Engine/Application/Application.h"
#include "Engine/Describe.h"
#include "Engine/Types/Types.h"
#include "TestSupport/WaitFor.h"

using namespace Halvern;

CrossPromoRun::CrossPromoRun()
{
    Engine::Types& types = Engine::Types::Registry();
    Engine::DescribeEngine(types);
    DescribeCore(types);
    DescribeData(types);
    DescribeAssets(types);
    DescribeCrossPromo(types);
    // The interfaces come first because the test classes below name them as their bases.
    types.Add<Privacy::IConsentService>("Halvern.Privacy.IConsentService").Base<ICoreService>().Interface();
    types.Add<Privacy::IAdvertisingIdService>("Halvern.Privacy.IAdvertisingIdService").Base<ICoreService>().Interface();
    types.Add<TestConsents>("Test.Consents").Base<Privacy::IConsentService>();
    types.Add<TestAdvertisingIds>("Test.AdvertisingIds").Base<Privacy::IAdvertisingIdService>();
    // The status is static, so a value that another test has set would still hold here.
    TestConsents::status = TestConsents::ConsentStatus::Granted;
    Engine::Application::OverrideReachability(Engine::Reachability::LocalNetwork);
    Log::Logger().SetAlwaysShown(Severity::Info);
}

CrossPromoRun::~CrossPromoRun()
{
    Log::Logger().SetAlwaysShown(Severity::None);
    Engine::Application::OverrideReachability({});
}

CrossPromoRun::Service& CrossPromoRun::Start(const std::string& members, const std::string& sourceMembers)
{
    // The first call only sets the flag. A later one must wait until the old core has ended and
    // then drop the cached configuration, or the file written below might not be read.
    if (std::exchange(hasStarted, true)) {
        bool hasStopped = false;
        Core::Deinitialize([&] { hasStopped = true; });
        RunUntil([&] { return hasStopped; });
        ConfigTools::ResetConfigCache();
    }
    TestFolders::Write(folders.content / "Core/config.json",
        R"({"CrossPromo":{)" + members + R"("waterfallsRefreshDelayHours":1},"CrossPromoWaterfallSourceConfigNode":{)"
            + sourceMembers + R"("useProductionServer":false,"customServerUrl":")" + serverAddress + R"("}})");
    Core::Initialize();
    RunUntil([] { return Core::IsInitialized(); });
    return *Core::GetService<Service>();
}

void CrossPromoRun::Serve(const std::string& path, LocalServer::Answer answer)
{
    // The server's handler looks into the same map under this lock.
    const std::lock_guard guard(lock);
    answers[path] = std::move(answer);
}

void CrossPromoRun::ServeQueue(const std::string& items, const std::string& otherMembers)
{
    std::string queues;
    // The comma stands before each entry but the first, when the text is still empty.
    for (const char* adUnit : {"banner", "embedded", "interstitial", "rewarded", "interactiveIcons"})
        queues += fmt::format(R"({}{{"adUnit":"{}","queue":[{}],"selectorData":{{"defaultPattern":"{}"}}}})",
            queues.empty() ? "" : ",", adUnit, items, adUnit);
    Serve("/api/runtime/queue", {.body = R"({"waterfallId":"42",)" + otherMembers + R"("queues":[)" + queues + "]}"});
}

std::string CrossPromoRun::Item(const std::string& name, const std::string& otherMembers)
{
    // Item("kites") serves the text "kites" at "/kites.bin", lets all seven formats point there
    // and names the game "com.kites".
    const std::string path = "/" + name + ".bin";
    Serve(path, {.body = name});
    std::string assets;
    for (const char* format : {"hdBannerFormat", "hdEmbeddedFormat", "htmlInterstitialFormat",
             "videoInterstitialFormat", "htmlRewardedFormat", "videoRewardedFormat", "bigInteractiveIconsFormat"})
        assets += fmt::format(R"({}{{"adUnitFormat":"{}","url":"{}","assetId":"{}","originalName":"{} 1.mp4"}})",
            assets.empty() ? "" : ",", format, server.Address(path), name, name);
    return fmt::format(
        R"({{"productName":"{}",{}"assets":[{}],"clickTargets":{{"googlePlay":{{"bundleId":"com.{}"}}}}}})", name,
        otherMembers, assets, name);
}

int CrossPromoRun::Count(const std::string& path) const
{
    const auto requests = server.Requests();
    // The question mark keeps longer names out: "/ask" counts "/ask?key=1" but not "/asked".
    return static_cast<int>(std::ranges::count_if(
        requests, [&](const auto& request) { return request.path == path || request.path.starts_with(path + "?"); }));
}

std::vector<std::string> CrossPromoRun::Queries() const
{
    std::vector<std::string> bodies;
    for (const auto& request : server.Requests()) {
        if (request.method == "POST")
            bodies.push_back(request.body);
    }
    return bodies;
}

void CrossPromoRun::RunUntil(const std::function<bool()>& isDone)
{
    // A failed assertion leaves only this function, so the calling test goes on after it.
    ASSERT_TRUE(WaitFor(isDone, [this] { world.RunFrames(1); }));
}
