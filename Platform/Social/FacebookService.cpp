/*
 * Connects the game to the social network's plug-in through the bridge. Initialize reads the
 * configuration and listens for consent changes; InitializeSdk starts the plug-in, whose answer
 * leads to OnInitComplete, which passes on the consents, sends the queued events and tells the
 * game. Events logged too early wait in eventsQueue, whereas logins, shares, invitations and graph
 * calls are dropped with a warning. Answers return as JSON through a listener made by Answer,
 * which completes the result with the matching Fill overload.
 */
#include "Platform/Social/FacebookService.h"

#include "Core/Names.h"
#include "Core/Serialization/JsonText.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"
#include "Platform/Consent/AdvertisingIdStatus.h"
#include "Platform/JsonTexts.h"
#include "Platform/Listener.h"
#include "Platform/Metadata/StoreVariants.h"
#include "Platform/Social/FacebookResults.h"
#include "Platform/TlsdkImport.h"

#include <exception>
#include <utility>

namespace Halvern {
namespace Social {
namespace {

namespace Bridge = Engine::Bridge;
using Privacy::ConsentStatus;
using Privacy::ConsentType;

std::shared_ptr<Bridge::Object> Sdk()
{
    return Bridge::Class(FacebookService::SdkClassName);
}

// For calls without an answer: Try keeps a bridge failure from reaching the caller, and its result
// is ignored, so the caller does not learn of it.
template<class... Args>
void Tell(const char* method, const Args&... arguments)
{
    Bridge::Try([&] { Sdk()->Call(method, arguments...); });
}

bool Is(const char* method)
{
    // Stays false when the call fails, so a plug-in that cannot be reached counts as neither
    // initialised nor logged in.
    bool answer = false;
    Bridge::Try([&] { answer = Bridge::ToBool(Sdk()->Call(method)); });
    return answer;
}

// For calls whose last argument hears the answer: it also hears that there will be none.
template<class... Args>
void Ask(const std::shared_ptr<Bridge::Object>& listener, const char* method, const Args&... arguments)
{
    // The failure takes the same way as a real answer: Answer parses this JSON, and the caller's
    // callback finds the text in Error.
    if (!Bridge::Try([&] { Sdk()->Call(method, arguments..., listener); }))
        listener->Call("onResult", R"({"error":"The network cannot be asked."})");
}

std::string ToJson(const EventParameters& parameters)
{
    std::string json = "{";
    for (const auto& [key, value] : parameters) {
        // Longer than the opening brace means that a pair is already there, so the comma precedes
        // each pair but the first. A level of 7 becomes {"fb_level":7}.
        json += json.size() > 1 ? "," : "";
        AppendEnquoted(json, key);
        json += ':';
        std::visit(
            [&json]<class T>(const T& content) {
                if constexpr (std::is_same_v<T, std::monostate>)
                    json += "null";
                else if constexpr (std::is_same_v<T, std::string>)
                    AppendEnquoted(json, content);
                else
                    json += fmt::format("{}", content);
            },
            value);
    }
    return json + "}";
}

std::vector<std::string> ListIn(const PropertyTree& tree, std::string_view key)
{
    // A missing key gives an empty list.
    std::vector<std::string> values;
    if (const auto list = tree.PropertyTrees().find(key); list != tree.PropertyTrees().end()) {
        for (const auto& [index, property] : list->second->Properties())
            values.push_back(property->Value());
    }
    return values;
}

void Fill(LoginResult& result, const PropertyTree& tree, const std::string&)
{
    // The plug-in's state decides, not the JSON, so this can be true even when Error or Cancelled
    // is set.
    result.IsLoggedIn = Is("isLoggedIn");
    // Looking a key up with [] adds an empty entry when it is absent, so missing fields become
    // empty texts instead of failures.
    result.AuthenticationTokenString = result.ResultDictionary["authentication_token"];
    result.UserId = result.ResultDictionary["user_id"];
    result.AccessTokenString = result.ResultDictionary["access_token"];
    ReadTime(result.ResultDictionary["expiration_time"], result.ExpirationTime);
    result.Permissions = ListIn(tree, "permissions");
}

void Fill(GraphApiResult& result, const PropertyTree& tree, const std::string& picture)
{
    // Objects under "data" become the rows of ResultList. An answer without that key leaves the
    // list empty.
    if (const auto data = tree.PropertyTrees().find("data"); data != tree.PropertyTrees().end()) {
        for (const auto& [index, entry] : data->second->PropertyTrees())
            result.ResultList.push_back(TextsOf(*entry));
    }
    // The string carries raw bytes here. Its size is passed along, so a zero byte does not end the
    // picture.
    if (!picture.empty())
        result.Texture =
            Engine::Texture::Decode({reinterpret_cast<const std::uint8_t*>(picture.data()), picture.size()});
}

void Fill(ShareResult& result, const PropertyTree&, const std::string&)
{
    result.PostId = result.ResultDictionary["post_id"];
}

void Fill(InviteResult& result, const PropertyTree& tree, const std::string&)
{
    result.RequestId = result.ResultDictionary["request"];
    result.Recipients = ListIn(tree, "to");
}

// Turns the plug-in's answer into a result for the caller, if there is one, also when the services have restarted
// meanwhile. Behind the JSON may come the content of a picture.
template<class T>
std::shared_ptr<Bridge::Object> Answer(std::function<void(const T&)> callback)
{
    // The listener holds the caller's callback and no pointer to the service, so it does not
    // depend on the service that made the call.
    return MakeListener(
        "FBResult", {{"onResult", [callback = std::move(callback)](Bridge::Arguments arguments) {
                          if (!callback)
                              return;
                          T result;
                          result.RawResult = Bridge::ToText(Bridge::Argument(arguments, 0));
                          try {
                              const auto tree = Json::GetPropertyTreeFromJson(result.RawResult);
                              result.ResultDictionary = TextsOf(*tree);
                              result.Error = result.ResultDictionary["error"];
                              result.Cancelled = result.ResultDictionary["cancelled"] == "true";
                              Fill(result, *tree, arguments.size() > 1 ? Bridge::ToText(arguments[1]) : "");
                          } catch (const InvalidJsonFormatException& exception) {
                              // Unreadable JSON still leads to the callback, with the parser's
                              // message in Error and the fields of the derived type at their
                              // defaults.
                              result.Error = exception.what();
                          }
                          // Outside the try block, so that what the callback throws is not taken
                          // for bad JSON.
                          callback(result);
                      }}});
}

} // namespace

bool FacebookConfigNode::ImportConfigurationFromTlsdk(const ITlsdkConfigurationImporter& importer)
{
    // The first failure stops the import: without a display name the application's identifier is
    // not read.
    return ImportFromTlsdk(importer, "Facebook_displayName", "FacebookConfigNode", displayName)
        && ImportFromTlsdk(importer, "Facebook_appId", "FacebookConfigNode", appId);
}

void FacebookService::Initialize()
{
    // Must come before the subscription, because OnConsentChanged reads configNode.
    configNode = Core::Config().GetDeserializedPropertyTree<FacebookConfigNode>(FacebookConfigNode::ConfigKey);
    Core::Try<Privacy::IConsentService>([this](auto& consents) {
        consents.AskForConsentFailed().Subscribe(subscriptions,
            [](const std::string& error) { Log::InfoFormat("FacebookService :: ConsentFailed :: {0}", error); });
        // Lets a consent given later start the SDK when the check below finds the status still
        // unknown.
        consents.ConsentChanged().Subscribe(subscriptions, [this](ConsentType type) { OnConsentChanged(type); });
    });
    // The plug-in outlives the services, so it can already be running from an earlier one.
    if (!IsSdkInitialized() && configNode->initializeAutomatically && HasAdvertisingIdConsents())
        InitializeSdk();
}

void FacebookService::Deinitialize()
{
    // The handler for consent changes holds this and must not be called once the service is gone.
    subscriptions.Clear();
}

bool FacebookService::HasAdvertisingIdConsents()
{
    const ConsentStatus status = Core::Ask<Privacy::IConsentService>(Privacy::AdvertisingIdStatusOf);
    if (status == ConsentStatus::Unavailable)
        Log::Warning("FacebookService :: HasAdvertisingIdConsents :: Advertising ID Consent Status Unavailable. Check "
                     "Consent Service configuration, Facebook required Advertising Id consent for proper working.");
    // Only Unknown holds the start back. A denial counts as a decision, and Unavailable passes
    // with the warning.
    return status != ConsentStatus::Unknown;
}

void FacebookService::OnConsentChanged(ConsentType type)
{
    // Once the SDK runs, a change is only passed on; the last branch is for the time before. If a
    // start is already under way, InitializeSdk returns at once and OnInitComplete reads the
    // status afresh, so the change is not lost.
    if (type == ConsentType::Legal && IsSdkInitialized())
        SetLegalConsent();
    else if (type == ConsentType::AdvertisingIdentifier && IsSdkInitialized())
        SetAdvertisingIdConsent();
    else if (type == ConsentType::AdvertisingIdentifier && configNode->initializeAutomatically
        && HasAdvertisingIdConsents())
        InitializeSdk();
}

bool FacebookService::IsSdkInitialized() const
{
    return Is("isInitialized");
}

bool FacebookService::IsLoggedIn() const
{
    return Is("isLoggedIn");
}

void FacebookService::InitializeSdk()
{
    // The flag is set only when the SDK is not yet initialised, because || stops at the first
    // true. It covers the time between the call to init and its answer, in which a second call
    // would start the plug-in again.
    if (IsSdkInitialized() || std::exchange(initStarted, true))
        return;
    constexpr bool frictionlessRequests = true;
    // The network keeps it for good: it may answer later services, and covers the game of theirs too.
    const auto listener = MakeListener("FBInit",
        {{"onInitComplete",
             [](Bridge::Arguments) {
                 // Looks up the service of the moment instead of capturing this, which could be
                 // gone by then.
                 if (auto* present = Core::GetService<FacebookService>())
                     present->OnInitComplete();
             }},
            {"onHideVantor", [](Bridge::Arguments arguments) {
                 if (auto* present = Core::GetService<FacebookService>())
                     present->OnHideVantor(Bridge::ToBool(Bridge::Argument(arguments, 0)));
             }}});
    try {
        Sdk()->Call("init", configNode->appId, configNode->clientToken, configNode->cookie,
            Log::CanDisplayLog(Severity::Info), configNode->status, configNode->xfbml, frictionlessRequests,
            Bridge::Value(), "en_US", listener);
    } catch (const Bridge::Error& exception) {
        Log::ErrorFormat("FacebookService :: InitializeSdk :: FB.Init failed: {0}", exception.what());
    } catch (const std::exception& exception) {
        Log::ErrorFormat("FacebookService :: InitializeSdk :: Unexpected FB.Init error: {0}", exception.what());
    }
}

void FacebookService::OnInitComplete()
{
    Log::Info("FacebookService :: OnInitComplete");
    if (std::exchange(isComplete, true)) // A start before this service's own has answered already.
        return;
    // Consents go first, so that the plug-in has them before activateApp and before the events
    // that have waited.
    SetLegalConsent();
    SetAdvertisingIdConsent();
    Tell("activateApp");
    // The exchange empties the queue before the first event is sent, so none goes out twice.
    for (const FbEvent& event : std::exchange(eventsQueue, {}))
        Send(event);
    // Comes last, so that subscribers find the consents passed on and the queue sent.
    sdkInitialized.Raise();
}

void FacebookService::OnHideVantor(bool isVantorHidden)
{
    Log::InfoFormat("FacebookService :: OnHideVantor :: isVantorHidden={0}", isVantorHidden);
    (isVantorHidden ? viewWillShow : viewClosed).Raise();
}

void FacebookService::SetLegalConsent()
{
    const ConsentStatus status = Core::Ask<Privacy::IConsentService>(
        [](const auto& consents) { return consents.GetConsentStatus(UsercentricsServiceId); });
    Log::InfoFormat("FacebookService :: SetLegalConsent :: {0}", status);
    // The options go out only with a grant, as an empty list, whereas automatic logging is told
    // either way, so that a withdrawn consent turns it off again.
    if (status == ConsentStatus::Granted)
        Tell("setDataProcessingOptions", std::vector<std::string>());
    Tell("setAutoLogAppEventsEnabled", status == ConsentStatus::Granted);
}

void FacebookService::SetAdvertisingIdConsent()
{
    const ConsentStatus status = Core::Ask<Privacy::IConsentService>(Privacy::AdvertisingIdStatusOf);
    Log::InfoFormat("FacebookService :: SetAdvertisingIdConsent :: {0}", status);
    // Unknown and Unavailable are no decision of the user, so the plug-in is told nothing and
    // keeps its setting.
    if (status == ConsentStatus::Granted || status == ConsentStatus::Denied)
        Tell("setAdvertiserTrackingEnabled", status == ConsentStatus::Granted);
}

bool FacebookService::IsReadyFor(const char* operation) const
{
    // The plug-in's own state decides rather than isComplete, so a service that follows another
    // finds it ready at once.
    if (IsSdkInitialized())
        return true;
    Log::WarningFormat("FacebookService :: {0} :: Facebook is not Initialized, check if method is not invoked too fast "
                       "and if configuration is correct.",
        operation);
    return false;
}

void FacebookService::SendOrQueue(const char* operation, FbEvent event)
{
    // An event that comes too early leaves a warning too, but it is kept until OnInitComplete.
    if (IsReadyFor(operation))
        Send(event);
    else
        eventsQueue.push_back(std::move(event));
}

void FacebookService::Send(const FbEvent& event)
{
    // The optional is tested and not the number, so a value of 0 is still sent as 0; without one
    // the argument stays empty.
    const Bridge::Value value = event.eventValue ? Bridge::Value(double(*event.eventValue)) : Bridge::Value();
    Tell("logAppEvent", event.eventName, value, ToJson(event.parameters));
}

void FacebookService::LogEvent(const std::string& logEventName)
{
    SendOrQueue("LogEvent", {logEventName});
}

void FacebookService::LogEvent(
    const std::string& logEventName, std::optional<float> valueToSum, const EventParameters& parameters)
{
    SendOrQueue("LogEvent", {logEventName, parameters, valueToSum});
}

void FacebookService::LogLevelEvent(int level)
{
    SendOrQueue("LogLevelEvent", {"fb_mobile_level_achieved", {{"fb_level", level}}});
}

void FacebookService::LogCompletedTutorial(const std::string& contentId, bool success)
{
    SendOrQueue("LogCompletedTutorial",
        {"fb_mobile_tutorial_completion", {{"fb_content_id", contentId}, {"fb_success", success ? 1 : 0}}});
}

void FacebookService::LogSpentCreditsEvent(
    const std::string& contentId, const std::string& contentType, float totalValue)
{
    // The total is the event's value and not one of its parameters.
    SendOrQueue("LogSpentCreditsEvent",
        {"fb_mobile_spent_credits", {{"fb_content_id", contentId}, {"fb_content_type", contentType}}, totalValue});
}

void FacebookService::FacebookLogin(
    const std::vector<std::string>& permissions, std::function<void(const LoginResult&)> callback, Permission kind)
{
    // When the SDK is not ready the callback is not called; the warning is the only sign.
    if (IsReadyFor("FacebookLogin"))
        Ask(Answer(std::move(callback)),
            kind == Permission::Read ? "logInWithReadPermissions" : "logInWithPublishPermissions", permissions);
}

void FacebookService::FacebookLogout()
{
    if (IsReadyFor("FacebookLogout"))
        Tell("logOut");
}

void FacebookService::GraphApiCall(const std::string& query, HttpMethod method,
    std::function<void(const GraphApiResult&)> callback, const FormData& formData)
{
    // Indexed by the number of the HttpMethod value, so the order here must follow the enum, and a
    // new method needs an entry.
    constexpr const char* methods[] = {"GET", "POST", "DELETE"};
    if (IsReadyFor("GraphApiCall"))
        Ask(Answer(std::move(callback)), "api", query, methods[static_cast<int>(method)],
            Json::SerializeToString(formData));
}

void FacebookService::ShareLink(const std::string& link, std::function<void(const ShareResult&)> callback)
{
    if (IsReadyFor("ShareLink"))
        Ask(Answer(std::move(callback)), "shareLink", link, "", "");
}

void FacebookService::Invite(const std::string& message, std::function<void(const InviteResult&)> callback)
{
    if (IsReadyFor("Invite"))
        Ask(Answer(std::move(callback)), "appRequest", message);
}

} // namespace Social

void DescribeFacebookService(Engine::Types& types)
{
    using namespace Social;
    using Metadata::ImportedId;
    types.Add<FacebookConfigNode>("Halvern.Social.FacebookConfigNode")
        .Base<ConfigNode>()
        .Field("appId", &FacebookConfigNode::appId, ImportedId("facebook_app_id"))
        .Field("displayName", &FacebookConfigNode::displayName, ImportedId("facebook_display_name"))
        .Field("clientToken", &FacebookConfigNode::clientToken, ImportedId("facebook_client_token_id"))
        .Field("initializeAutomatically", &FacebookConfigNode::initializeAutomatically)
        .Field("cookie", &FacebookConfigNode::cookie)
        .Field("status", &FacebookConfigNode::status)
        .Field("xfbml", &FacebookConfigNode::xfbml)
        .Field("enableContentProvider", &FacebookConfigNode::enableContentProvider);
    // The consent services must be up first, because Initialize subscribes to them and asks for
    // the status at once.
    types.Add<FacebookService>("Halvern.Social.FacebookService")
        .Base<IFacebookService>()
        .With(InitializeAfterServices<Privacy::IConsentService, Privacy::IAdvertisingIdService>());
}

} // namespace Halvern
