/*
 * Plays the part of the native class that AndroidAdvertisingIdService asks for the advertising
 * identifier. The type is registered under that class name, and a fetch reads the configuration,
 * works out whether tracking is limited and calls the listener with that and the identifier.
 * Status and identifier are fields of the configuration node.
 */
#include "Core/Configuration/Config.h"
#include "Core/Services/Core.h"
#include "Core/Text/CryptographyUtility.h"
#include "Engine/Base/Background.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Types/Types.h"
#include "Platform/AdvertisingId/AndroidAdvertisingIdService.h"

#include <string>

namespace Halvern {
namespace Privacy {
namespace {

namespace Bridge = Engine::Bridge;

std::string NewGuid()
{
    // Random digits in groups of 8, 4, 4, 4 and 12, joined by hyphens: 36 characters in all.
    std::string text;
    for (const std::size_t length : {8, 4, 4, 4, 12})
        text += (text.empty() ? "" : "-") + Utility::CryptographyUtility::RandomText("0123456789abcdef", length);
    return text;
}

// What a device answers that has no advertising identifier of its own.
struct AdvertisingIdConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "advertising_id";

    bool maskAdvertisingIdConsentValueWhenNotRequired = true; // Only a denial counts.
    Privacy::ConsentStatus editorAdvertisingIdConsentStatus = ConsentStatus::Granted;
    // The default is random, so two nodes made without a configured value differ.
    std::string editorAdvertisingId = NewGuid();
};

class AdvertisingIdStandIn final : public Bridge::Object {
public:
    AdvertisingIdStandIn()
        : Object(AndroidAdvertisingIdService::NativeClassName, {{"fetchAdvertisingIdInfo", Fetch}})
    {
    }

private:
    static Bridge::Value Fetch(Bridge::Arguments arguments)
    {
        const auto settings = Core::Config().GetConfigNode<AdvertisingIdConfigNode>();
        const ConsentStatus status = settings->editorAdvertisingIdConsentStatus;
        // For Unknown the masked case gives false and the other one true, since there only a grant
        // lifts the limit.
        const bool isLimited = settings->maskAdvertisingIdConsentValueWhenNotRequired
            ? status == ConsentStatus::Denied
            : status != ConsentStatus::Granted;
        // The answer comes through the listener, not the return value. The task holds its own
        // copies, so it does not need the arguments or the settings when it runs.
        Engine::Background::Run([listener = Bridge::ToObject(Bridge::Argument(arguments, 0)), isLimited,
                                    id = settings->editorAdvertisingId] {
            listener->Call("AdvertisingIdInfoReceived", isLimited, id, Bridge::Value());
        });
        return {};
    }
};

} // namespace
} // namespace Privacy

void DescribeAdvertisingIdStandIn(Engine::Types& types)
{
    using namespace Privacy;
    types.Add<AdvertisingIdConfigNode>("Halvern.Privacy.AdvertisingIdConfigNode")
        .Base<ConfigNode>()
        .Field("maskAdvertisingIdConsentValueWhenNotRequired",
            &AdvertisingIdConfigNode::maskAdvertisingIdConsentValueWhenNotRequired)
        .Field("editorAdvertisingIdConsentStatus", &AdvertisingIdConfigNode::editorAdvertisingIdConsentStatus)
        .Field("editorAdvertisingId", &AdvertisingIdConfigNode::editorAdvertisingId);
    types.Add<AdvertisingIdStandIn>(AndroidAdvertisingIdService::NativeClassName).Base<Engine::Bridge::Object>();
}

} // namespace Halvern
