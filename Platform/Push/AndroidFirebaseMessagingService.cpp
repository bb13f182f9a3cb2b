/*
 * Brings push messages and the push token from the phone's plug-in to the game. Initialize puts up
 * a component under the name the plug-in expects, asks for the token and then reads the message
 * that may have opened the game from the extras of the activity. Later calls of the plug-in reach
 * the component by name, which passes them on to the service. Both ways keep just the game's own
 * keys in lastMessageData and raise MessageReceived with a pointer to it. The configuration node's
 * import and the registration of the types stand at the end.
 */
#include "Platform/Push/AndroidFirebaseMessagingService.h"

#include "Core/Names.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Platform/Push/FirebaseCloudMessagingConfigNode.h"
#include "Platform/Push/NativeProxyUtility.h"
#include "Platform/TlsdkImport.h"

#include <fmt/ranges.h>
#include <strings.h>

#include <exception>
#include <optional>
#include <set>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace Halvern {
namespace Firebase {
namespace {

namespace Bridge = Engine::Bridge;

// Outlives the services, which may start again in the same program.
struct ProcessedNotifications {
    // Message ids whose event has been raised from the intent extras; messages that arrive while
    // the game runs are not entered.
    std::set<std::string> identifiers;
};

// The prefix counts with its dot: "thornlake.offer" is kept, "google.message_id" is not.
bool IsOurs(const std::string& key)
{
    return key.starts_with("thornlake.");
}

// Of whatever another program has put beside the message.
std::string TextOf(const Bridge::Value& extra)
{
    return std::visit(
        []<class T>(const T& content) -> std::string {
            // Null becomes an empty text and a Java object is asked for its own description;
            // numbers, texts and the like go through the formatter.
            if constexpr (std::is_same_v<T, std::monostate>)
                return "";
            else if constexpr (std::is_same_v<T, std::shared_ptr<Bridge::Object>>)
                return Bridge::ToText(content->Call("toString"));
            else
                return fmt::format("{}", content);
        },
        extra);
}

} // namespace

void AndroidFirebaseMessagingService::Initialize()
{
    Bridge::Try([this] {
        // The Java class itself names the object it will call, so the two sides cannot disagree
        // about it.
        proxyObjectName = Bridge::ToText(Bridge::Class(JavaClassName)->Call("VANTOR_GAME_OBJECT"));
        NativeProxyUtility::GetOrAddNativeProxy<AndroidFirebaseMessagingComponent>(proxyObjectName).Service = *this;
        // Comes after the proxy is in place, since the token is delivered to the component.
        Bridge::Class(JavaClassName)->Call("fetchToken");
    });
    // A separate attempt, so that a failure around the token does not keep the opening message
    // from being read.
    Bridge::Try([this] { ProcessIntentExtras(); });
}

void AndroidFirebaseMessagingService::Deinitialize()
{
    // Uses the name kept by Initialize, as the proxy is found by its type and name together.
    NativeProxyUtility::RemoveNativeProxy<AndroidFirebaseMessagingComponent>(proxyObjectName);
}

void AndroidFirebaseMessagingService::ClearMessages()
{
    Log::Info("AndroidFirebaseMessagingService::ClearNotifications");
    Bridge::Try([] { Bridge::Class(JavaClassName)->Call("clearNotifications"); });
}

void AndroidFirebaseMessagingService::ManualRegisterNotification()
{
    Log::Info("AndroidFirebaseMessagingService::ManualRegisterNotification");
    Bridge::Try([] { Bridge::Class(JavaClassName)->Call("manualRegisterNotification"); });
}

void AndroidFirebaseMessagingService::OnTokenReceived(const std::string& token)
{
    // Stored before the event, so a listener that reads PushToken already sees the new one.
    pushToken = token;
    tokenReceived.Raise(token);
}

void AndroidFirebaseMessagingService::OnMessageReceived(const std::string& messageJson)
{
    Data ours;
    try {
        const auto message = Json::GetPropertyTreeFromJson(messageJson);
        // An exception while parsing leaves the previous message in place; one thrown after this
        // line leaves the data empty.
        lastMessageData.clear();
        const auto data = message->PropertyTrees().find("data");
        if (data == message->PropertyTrees().end())
            throw std::runtime_error("The message has no data.");
        for (const auto& [key, value] : data->second->Properties()) {
            // Checked before the prefix, so a null under a foreign key rejects the whole message
            // too.
            if (value->IsNull())
                throw std::runtime_error("The value of " + key + " is null.");
            Log::InfoFormat("Notification data {0} = {1}", key, value->Value());
            if (IsOurs(key))
                ours[key] = value->Value();
        }
        // Values that are objects themselves are kept as their JSON text, so that Data stays a
        // flat table.
        for (const auto& [key, value] : data->second->PropertyTrees()) {
            const std::string text = Json::GetJsonFromPropertyTree(*value);
            Log::InfoFormat("Notification data {0} = {1}", key, text);
            if (IsOurs(key))
                ours[key] = text;
        }
    } catch (const std::exception& exception) {
        Log::ErrorFormat("AndroidFirebaseMessagingService Error while loading json\n{0}", exception.what());
        // Null tells the listeners that a message came but could not be read.
        return messageReceived.Raise(nullptr);
    }
    // Moved in only once the whole message has been read, so listeners do not see half of one.
    // They get a pointer to the member, which the next message overwrites; whoever needs the data
    // longer must copy it.
    lastMessageData = std::move(ours);
    messageReceived.Raise(&lastMessageData);
}

void AndroidFirebaseMessagingService::ProcessIntentExtras()
{
    Log::Info("AndroidFirebaseMessagingService::ProcessIntentExtras");
    lastMessageData.clear();
    const auto activity = Bridge::ToObject(Bridge::Class("com.vantor.player.VantorPlayer")->Call("currentActivity"));
    const Bridge::Value bundle = activity->Call("getIntentExtras");
    if (std::holds_alternative<std::monostate>(bundle))
        return Log::Info("Intent extras null");
    const auto extras = Bridge::ToObject(bundle);
    const std::int64_t size = Bridge::ToInteger(extras->Call("size"));
    Log::InfoFormat("Intent extras size: {0}", size);
    if (size == 0)
        return;

    // Gathered aside at first, because the id that shows the extras to be a message may come after
    // the other keys.
    std::optional<std::string> messageId;
    Data data;
    const Bridge::Value keys = Bridge::ToObject(extras->Call("keySet"))->Call("toArray");
    // Only a list of texts will do here: std::get throws for any other kind of value.
    for (const std::string& key : std::get<std::vector<std::string>>(keys)) {
        const std::string text = TextOf(extras->Call("get", key));
        Log::InfoFormat("Intent extras {0} = {1}", key, text);
        if (key == IntentExtrasMessageID)
            messageId = text;
        if (IsOurs(key))
            data[key] = text;
    }
    // Without an id the game was not opened by a message, and lastMessageData stays empty from the
    // clearing above.
    if (!messageId)
        return;
    Log::Info("Intent extras contain message, storing data");
    lastMessageData = std::move(data);
    auto& processed = Engine::World::Current().Room<ProcessedNotifications>().identifiers;
    // The same extras are read again when the service restarts. With id "m1", the first start
    // inserts it and raises the event; the second finds it there and stops, but LastMessageData
    // has been filled by then.
    if (!processed.insert(*messageId).second)
        return;
    Log::Info("Intent extras contain new message, sending event");
    messageReceived.Raise(&lastMessageData);
}

void AndroidFirebaseMessagingComponent::OnMessageReceived(std::string messageJson)
{
    Log::Info("AndroidFirebaseMessagingComponent OnMessageReceived.");
    Log::InfoFormat("Message JSON:\n{0}", messageJson);
    // A call can still arrive when no service is behind the component; it is then logged and goes
    // no further.
    if (Service)
        Service->OnMessageReceived(messageJson);
}

void AndroidFirebaseMessagingComponent::OnTokenFetchSucceeded(std::string token)
{
    Log::Info("AndroidFirebaseMessagingComponent OnTokenFetchSucceeded");
    if (Service)
        Service->OnTokenReceived(token);
}

// A failure is only logged: no event is raised, and PushToken keeps its last value.
void AndroidFirebaseMessagingComponent::OnTokenFetchFailed(std::string message)
{
    Log::InfoFormat("AndroidFirebaseMessagingComponent OnTokenFetchFailed '{0}'.", message);
}

bool FirebaseCloudMessagingConfigNode::ImportConfigurationFromTlsdk(const ITlsdkConfigurationImporter& importer)
{
    // The import works on text, so the present setting is turned into text first and read back
    // afterwards.
    std::string text = pushManual ? "true" : "false";
    if (!ImportFromTlsdk(importer, "push_manual", "FirebaseCloudMessagingConfigNode", text))
        return false;
    // Only "true", in any case, switches it on: "TRUE" does, "1" does not.
    pushManual = strcasecmp(text.c_str(), "true") == 0;
    return true;
}

} // namespace Firebase

void DescribeAndroidFirebaseMessagingService(Engine::Types& types)
{
    using namespace Firebase;
    types.Add<FirebaseCloudMessagingConfigNode>("Halvern.Firebase.FirebaseCloudMessagingConfigNode")
        .Base<ConfigNode>()
        .Field("pushManual", &FirebaseCloudMessagingConfigNode::pushManual)
        .Field("developmentForApsEnvironment", &FirebaseCloudMessagingConfigNode::developmentForApsEnvironment)
        .Field("requestPermissionOnStart", &FirebaseCloudMessagingConfigNode::requestPermissionOnStart);
    // Calls by name look for these names, so they must stay as the plug-in spells them.
    types.Add<AndroidFirebaseMessagingComponent>("Halvern.Firebase.AndroidFirebaseMessagingComponent")
        .Base<Engine::Component>()
        .Operation("OnMessageReceived", &AndroidFirebaseMessagingComponent::OnMessageReceived)
        .Operation("OnTokenFetchSucceeded", &AndroidFirebaseMessagingComponent::OnTokenFetchSucceeded)
        .Operation("OnTokenFetchFailed", &AndroidFirebaseMessagingComponent::OnTokenFetchFailed);
    types.Add<AndroidFirebaseMessagingService>("Halvern.Firebase.AndroidFirebaseMessagingService")
        .Base<IFirebaseMessagingService>()
        .With(RequiredServices<IFirebaseService>());
}

} // namespace Halvern
