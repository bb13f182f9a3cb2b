/*
 * Carries consent requests to the Java plug-in and turns its JSON answers into ConsentViewResult.
 * The wrapper forwards each call to its proxy, which reads the settings, stores the caller's
 * callback and calls the plug-in with a listener. The answer comes back through that listener as
 * text, is parsed and converted, and goes to the stored callback. Both layers share one callback
 * slot, so a new show request replaces the callback of the one before. The function at the end
 * describes the configuration, the answer structs and the wrapper to the type system.
 */
#include "Platform/Consent/AndroidUsercentrics.h"

#include "Core/Names.h"
#include "Core/Services/Core.h"
#include "Engine/Types/Types.h"
#include "Platform/Consent/UsercentricsConfigNode.h"
#include "Platform/Listener.h"
#include "Platform/Metadata/StoreVariants.h"

#include <utility>
#include <vector>

namespace Halvern {
namespace Privacy::Usercentrics {
namespace {

namespace Bridge = Engine::Bridge;

// What the plug-in answers, as JSON.
struct UsercentricsConsent {
    std::string templateId; // Of one company's service.
    bool status = false;    // Accepted.
};

struct UsercentricsConsentResult {
    std::vector<UsercentricsConsent> consents;
    // Goes to the log and no further: ResultOf does not look at it.
    bool shouldCollectConsent = false;
};

// Asks the Java class for its instance at each request, so no plug-in object is held between
// calls.
std::shared_ptr<Bridge::Object> Plugin()
{
    return Bridge::ToObject(Bridge::Class(AndroidUsercentricsNativeProxy::JavaProxyClassName)->Call("getInstance"));
}

std::shared_ptr<UsercentricsConfigNode> Settings()
{
    return Core::Config().GetDeserializedPropertyTree<UsercentricsConfigNode>(UsercentricsConfigNode::ConfigKey);
}

// Every entry becomes a Legal consent under its template id. An entry "abc" with status true gives
// {Legal, "abc", Granted}, and with false it gives Denied, never Unknown. An empty list gives a
// result without consents and without an error.
ConsentViewResult ResultOf(const UsercentricsConsentResult& answer)
{
    ConsentViewResult result;
    for (const UsercentricsConsent& consent : answer.consents) {
        const ConsentStatus status = consent.status ? ConsentStatus::Granted : ConsentStatus::Denied;
        result.Consents.push_back({ConsentType::Legal, consent.templateId, status});
    }
    return result;
}

} // namespace

// Pairs the names of the Java listener's methods with handlers that read the first argument as
// text. The handlers capture nothing and are given the proxy as a parameter.
AndroidUsercentricsNativeProxy::AndroidUsercentricsNativeProxy()
    : listener(MakeListener(JavaListenerInterfaceName, *this,
          {{"ResponseReceived",
               [](AndroidUsercentricsNativeProxy& proxy, Bridge::Arguments arguments) {
                   proxy.OnResponseReceived(Bridge::ToText(Bridge::Argument(arguments, 0)));
               }},
              {"ResponseFailed", [](AndroidUsercentricsNativeProxy& proxy, Bridge::Arguments arguments) {
                   proxy.OnResponseFailed(Bridge::ToText(Bridge::Argument(arguments, 0)));
               }}}))
{
}

void AndroidUsercentricsNativeProxy::ShowFirstLayerIfNeeded(Callback callback)
{
    Log::Info("AndroidUsercentricsNativeProxy::ShowFirstLayerIfNeeded");
    const auto settings = Settings();
    const auto plugin = Plugin();
    // Stored before the plug-in is called, so that an answer finds the new callback however soon
    // it comes. The lookups above run first, so if one of them throws, the former callback stays
    // in place.
    showCallback = std::move(callback);
    // The layout crosses over as its integer value, so renumbering UsercentricsPopupLayout changes
    // what the plug-in receives.
    plugin->Call("showFirstLayerIfNeeded", listener, settings->shouldPauseVantor,
        static_cast<int>(settings->popupLayout), settings->forcePopupDisplay);
}

// Works like the first layer but passes only the pause setting; layout and forced display do not
// apply here.
void AndroidUsercentricsNativeProxy::ShowSecondLayer(Callback callback)
{
    Log::Info("AndroidUsercentricsNativeProxy::ShowSecondLayer");
    const auto settings = Settings();
    const auto plugin = Plugin();
    showCallback = std::move(callback);
    plugin->Call("showSecondLayer", listener, settings->shouldPauseVantor);
}

// Passes neither listener nor callback, so a caller gets no answer from this, and the callback of
// a pending show request is left alone.
void AndroidUsercentricsNativeProxy::ReinitializeConsent()
{
    Log::Info("AndroidUsercentricsNativeProxy::ReinitializeConsent");
    const auto settings = Settings();
    Plugin()->Call("reinitialize", settings->alternativeRuleSetId);
}

void AndroidUsercentricsNativeProxy::OnResponseReceived(const std::string& responseJsonString)
{
    Log::Info("AndroidUsercentricsNativeProxy::OnResponseReceived");
    Log::Info(responseJsonString);
    std::unique_ptr<UsercentricsConsentResult> answer;
    try {
        answer = Json::DeserializeFromString<UsercentricsConsentResult>(responseJsonString);
    } catch (const InvalidJsonFormatException& exception) {
        // Text that cannot be parsed ends as an ordinary failed answer, with the parser's message
        // as the error.
        return OnResponseFailed(exception.what());
    }
    // Checked apart from the exception above, because the lines below dereference the answer.
    if (!answer)
        return OnResponseFailed("The answer is empty.");
    Log::InfoFormat("shouldCollectConsent: {0} count: {1}", answer->shouldCollectConsent, answer->consents.size());
    // The callback is empty until the first show request, and calling an empty std::function would
    // throw.
    if (showCallback)
        showCallback(ResultOf(*answer));
}

// Serves the plug-in's own failures as well as unreadable answers, so the caller meets one form of
// failure: a result with Error set and no consents.
void AndroidUsercentricsNativeProxy::OnResponseFailed(const std::string& errorMessage)
{
    Log::ErrorFormat("AndroidUsercentricsNativeProxy::OnResponseFailed Error message: {0}", errorMessage);
    if (showCallback)
        showCallback({.Error = errorMessage});
}

// Adds nothing but a log line and moves the callback on; the proxy is a member, so it lives
// exactly as long as the wrapper.
void AndroidUsercentricsNativeProxyWrapper::ShowFirstLayerIfNeeded(Callback callback)
{
    Log::Info("AndroidUsercentricsNativeProxyWrapper::ShowFirstLayerIfNeeded");
    proxy.ShowFirstLayerIfNeeded(std::move(callback));
}

void AndroidUsercentricsNativeProxyWrapper::ShowSecondLayer(Callback callback)
{
    Log::Info("AndroidUsercentricsNativeProxyWrapper::ShowSecondLayer");
    proxy.ShowSecondLayer(std::move(callback));
}

void AndroidUsercentricsNativeProxyWrapper::ReinitializeConsent()
{
    Log::Info("AndroidUsercentricsNativeProxyWrapper::ReinitializeConsent");
    proxy.ReinitializeConsent();
}

} // namespace Privacy::Usercentrics

// The strings given here stand apart from the C++ names: renaming a member leaves its described
// name as it was, while changing a string changes the name under which the field is known.
void DescribeAndroidUsercentrics(Engine::Types& types)
{
    using namespace Privacy::Usercentrics;
    types.AddEnumeration<UsercentricsPopupLayout>("Halvern.Privacy.Usercentrics.UsercentricsPopupLayout",
        {{"Default", UsercentricsPopupLayout::Default}, {"Sheet", UsercentricsPopupLayout::Sheet},
            {"BottomPopup", UsercentricsPopupLayout::BottomPopup},
            {"CenterPopup", UsercentricsPopupLayout::CenterPopup},
            {"Fullscreen", UsercentricsPopupLayout::Fullscreen}});
    types.AddEnumeration<UsercentricsLoggerLevel>("Halvern.Privacy.Usercentrics.UsercentricsLoggerLevel",
        {{"None", UsercentricsLoggerLevel::None}, {"Error", UsercentricsLoggerLevel::Error},
            {"Warning", UsercentricsLoggerLevel::Warning}, {"Debug", UsercentricsLoggerLevel::Debug}});
    types.Add<UsercentricsConfigNode>("Halvern.Privacy.Usercentrics.UsercentricsConfigNode")
        .Base<ConfigNode>()
        .Field("settingsId", &UsercentricsConfigNode::settingsId)
        .Field("ruleSetId", &UsercentricsConfigNode::ruleSetId, Metadata::ImportedId("usercentrics_rule_set_id"))
        .Field("alternativeRuleSetId", &UsercentricsConfigNode::alternativeRuleSetId)
        .Field("popupLayout", &UsercentricsConfigNode::popupLayout)
        .Field("shouldPauseVantor", &UsercentricsConfigNode::shouldPauseVantor)
        .Field("loggerLevel", &UsercentricsConfigNode::loggerLevel)
        .Field("forcePopupDisplay", &UsercentricsConfigNode::forcePopupDisplay);
    types.Add<UsercentricsConsent>("Halvern.Privacy.Usercentrics.UsercentricsConsent")
        .Field("templateId", &UsercentricsConsent::templateId)
        .Field("status", &UsercentricsConsent::status);
    types.Add<UsercentricsConsentResult>("Halvern.Privacy.Usercentrics.UsercentricsConsentResult")
        .Field("consents", &UsercentricsConsentResult::consents)
        .Field("shouldCollectConsent", &UsercentricsConsentResult::shouldCollectConsent);
    // Described with its base, so that it can be recognized as a UsercentricsNativeProxyWrapper;
    // the proxy inside it is not described.
    types
        .Add<AndroidUsercentricsNativeProxyWrapper>(
            "Halvern.Privacy.Usercentrics.AndroidUsercentricsNativeProxyWrapper")
        .Base<UsercentricsNativeProxyWrapper>();
}

} // namespace Halvern
