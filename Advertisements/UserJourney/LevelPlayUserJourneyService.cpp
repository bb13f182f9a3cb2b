#include "Advertisements/UserJourney/LevelPlayUserJourneyService.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Types/Types.h"

namespace Halvern::Advertisements {
namespace UserJourney {
namespace {

namespace Bridge = Engine::Bridge;

std::shared_ptr<Bridge::Object> AdQuality()
{
    const auto plugin = Bridge::Class("com.ironsource.adqualitysdk.sdk.IronSourceAdQuality");
    return Bridge::ToObject(plugin->Call("getInstance"));
}

} // namespace

void LevelPlayUserJourneyService::StartUserJourney(const std::string& appKey)
{
    auto* attribution = Core::GetService<Attribution::IAttributionService>();
    if (userId.empty() && attribution)
        userId = attribution->UniqueDeviceId();
    levelPlayStarted = true;

    const Bridge::Value activity = Bridge::Class("com.vantor.player.VantorPlayer")->Call("currentActivity");
    const auto builder =
        Bridge::ToObject(Bridge::Class("com.ironsource.adqualitysdk.sdk.ISAdQualityConfig$Builder")->Call("<init>"));
    builder->Call("setUserId", userId);
    AdQuality()->Call("initialize", activity, appKey, builder->Call("build"));
}

void LevelPlayUserJourneyService::ChangeUserId(const std::string& newUserId)
{
    userId = newUserId;
    if (levelPlayStarted)
        AdQuality()->Call("changeUserId", userId);
}

} // namespace UserJourney

void DescribeUserJourney(Engine::Types& types)
{
    using namespace UserJourney;
    const std::string space = "Halvern.Advertisements.UserJourney.";
    types.Add<IUserJourneyService>(space + "IUserJourneyService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType());
    types.Add<LevelPlayUserJourneyService>(space + "LevelPlay.LevelPlayUserJourneyService")
        .Base<IUserJourneyService>()
        .With(RequiredServices<>());
}

} // namespace Halvern::Advertisements
