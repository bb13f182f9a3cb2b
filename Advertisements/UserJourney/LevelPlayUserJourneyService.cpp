/*
 * Keeps the user's identifier and hands it to the ad quality plug-in through the bridge. The state
 * lies in a room of the world and not in the service, so a new service object finds it again.
 * StartUserJourney initializes the plug-in with the identifier, and ChangeUserId tells it of later
 * changes.
 */
#include "Advertisements/UserJourney/LevelPlayUserJourneyService.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

namespace Halvern::Advertisements {
namespace UserJourney {
namespace {

namespace Bridge = Engine::Bridge;

struct Journey {
    std::string userId;
    // Tells whether the plug-in has been started and so has to hear of a new identifier. Nothing
    // here sets it back.
    bool levelPlayStarted = false;

    static Journey& Current() { return Engine::World::Current().Room<Journey>(); }
};

std::shared_ptr<Bridge::Object> AdQuality()
{
    const auto plugin = Bridge::Class("com.ironsource.adqualitysdk.sdk.IronSourceAdQuality");
    return Bridge::ToObject(plugin->Call("getInstance"));
}

} // namespace

const std::string& LevelPlayUserJourneyService::UserId() const
{
    return Journey::Current().userId;
}

void LevelPlayUserJourneyService::StartUserJourney(const std::string& appKey)
{
    Journey& journey = Journey::Current();
    auto* attribution = Core::GetService<Attribution::IAttributionService>();
    // Fills in only a missing identifier, so one chosen earlier through ChangeUserId is kept.
    // Without the attribution service it stays empty and is passed on so.
    if (journey.userId.empty() && attribution)
        journey.userId = attribution->UniqueDeviceId();
    journey.levelPlayStarted = true;

    const Bridge::Value activity = Bridge::Class("com.vantor.player.VantorPlayer")->Call("currentActivity");
    // "<init>" is the name that Java's virtual machine gives to constructors, and the dollar sign
    // leads to the nested class.
    const auto builder =
        Bridge::ToObject(Bridge::Class("com.ironsource.adqualitysdk.sdk.ISAdQualityConfig$Builder")->Call("<init>"));
    builder->Call("setUserId", journey.userId);
    AdQuality()->Call("initialize", activity, appKey, builder->Call("build"));
}

void LevelPlayUserJourneyService::ChangeUserId(const std::string& newUserId)
{
    // Before the start the identifier is only stored, and StartUserJourney passes it on;
    // afterwards the plug-in is told at once.
    Journey::Current().userId = newUserId;
    if (Journey::Current().levelPlayStarted)
        AdQuality()->Call("changeUserId", newUserId);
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
