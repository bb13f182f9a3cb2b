#include "Engine/Bridge/Bridge.h"
#include "Engine/Types/Types.h"

// What the mediation brings along on a phone besides its library. A desktop has no use for it: everything is accepted,
// and nothing happens.
namespace Halvern::Advertisements {
namespace {

namespace Bridge = Engine::Bridge;

Bridge::Value DoNothing(Bridge::Arguments)
{
    return {};
}

// Watches the quality of the advertisements.
struct AdQualityStandIn final : Bridge::Object {
    AdQualityStandIn()
        : Object("com.ironsource.adqualitysdk.sdk.IronSourceAdQuality",
              {{"getInstance", [](Bridge::Arguments) {
                    return std::make_shared<Object>("IronSourceAdQuality",
                        std::map<std::string, Method>{{"initialize", DoNothing}, {"changeUserId", DoNothing}});
                }}})
    {
    }
};

struct AdQualityConfigStandIn final : Bridge::Object {
    AdQualityConfigStandIn()
        : Object("com.ironsource.adqualitysdk.sdk.ISAdQualityConfig$Builder",
              {{"<init>", [](Bridge::Arguments) {
                    return std::make_shared<Object>("ISAdQualityConfig$Builder",
                        std::map<std::string, Method>{{"setUserId", DoNothing}, {"build", DoNothing}});
                }}})
    {
    }
};

// Another advertising network.
struct AdSettingsStandIn final : Bridge::Object {
    AdSettingsStandIn()
        : Object("com.facebook.ads.AdSettings", {{"setDataProcessingOptions", DoNothing}})
    {
    }
};

} // namespace

void DescribePhonePlugins(Engine::Types& types)
{
    using Bridge::Object;
    types.Add<AdQualityStandIn>("com.ironsource.adqualitysdk.sdk.IronSourceAdQuality").Base<Object>();
    types.Add<AdQualityConfigStandIn>("com.ironsource.adqualitysdk.sdk.ISAdQualityConfig$Builder").Base<Object>();
    types.Add<AdSettingsStandIn>("com.facebook.ads.AdSettings").Base<Object>();
}

} // namespace Halvern::Advertisements
