#include "RemoteConfig/Values/AndroidFirebaseRemoteConfig.h"

#include "Core/Host/ThreadUtility.h"
#include "Core/Logging/Log.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Halvern {
namespace Firebase {

namespace Bridge = Engine::Bridge;

namespace {

template<class Visit>
void ForEach(const Bridge::Value& list, Visit visit)
{
    const auto object = Bridge::ToObject(list);
    const std::int64_t size = Bridge::ToInteger(object->Call("size"));
    for (std::int64_t index = 0; index < size; index++)
        visit(object->Call("get", index));
}

} // namespace

AndroidFetchData AndroidFetchData::Parse(const Bridge::Object& fetchData)
{
    AndroidFetchData data{.Fetched = Bridge::ToBool(fetchData.Call("fetched"))};
    ForEach(fetchData.Call("getChangedEntries"), [&](const Bridge::Value& element) {
        const auto entry = Bridge::ToObject(element);
        data.ChangedEntries.emplace_back(Bridge::ToText(entry->Call("key")), Bridge::ToText(entry->Call("value")));
    });
    const Bridge::Value removed = fetchData.Call("getRemovedEntries");
    if (!std::holds_alternative<std::monostate>(removed))
        ForEach(removed, [&](const Bridge::Value& key) { data.RemovedKeys.push_back(Bridge::ToText(key)); });
    return data;
}

void AndroidFirebaseRemoteConfig::OnInitialize()
{
    Bridge::Try([this] {
        remoteConfigJava = Bridge::ToObject(Bridge::Class(FirebaseRemoteConfigJavaClass)->Call("getInstance"));
        remoteConfigJava->Call("setVantorProxyListener", MakeNativeProxy());
        remoteConfigJava->Call("initialize", MinimumFetchInterval);
    });
}

std::shared_ptr<Bridge::Object> AndroidFirebaseRemoteConfig::MakeNativeProxy()
{
    using Self = AndroidFirebaseRemoteConfig;
    const auto onMainThread = [self = Engine::Ref(this)](std::function<void(Self&)> step) {
        Utility::ThreadUtility::ExecuteOnMainThread([self, step = std::move(step)] {
            if (self && self->remoteConfigJava) // Otherwise it was stopped meanwhile.
                step(*self);
        });
        return Bridge::Value();
    };
    const auto parse = [](Bridge::Arguments arguments) {
        return AndroidFetchData::Parse(*Bridge::ToObject(Bridge::Argument(arguments, 0)));
    };
    std::map<std::string, Bridge::Object::Method> methods;
    methods["InitializeSucceeded"] = [onMainThread](Bridge::Arguments) {
        return onMainThread([](Self& self) { self.OnInitializeSucceeded(); });
    };
    methods["FetchSucceeded"] = [onMainThread, parse](Bridge::Arguments arguments) {
        try {
            return onMainThread(
                [data = parse(arguments)](Self& self) { self.OnFetchSucceeded(self.ParseDataFromResult(data)); });
        } catch (const std::exception& error) { // Or those who wait for the fetch would never hear of it.
            return onMainThread([text = std::string(error.what())](Self& self) { self.OnFetchFailed(text); });
        }
    };
    methods["FetchFailed"] = [onMainThread](Bridge::Arguments) {
        return onMainThread([](Self& self) { self.OnFetchFailed(""); });
    };
    methods["UpdateValues"] = [onMainThread, parse](Bridge::Arguments arguments) {
        return onMainThread([data = parse(arguments)](Self& self) { self.OnValuesUpdated(data); });
    };
    return std::make_shared<Bridge::Object>(AndroidNativeProxy, std::move(methods));
}

void AndroidFirebaseRemoteConfig::NativeFetchCall()
{
    try {
        if (!remoteConfigJava)
            throw Bridge::Error("The remote configuration is not initialized.");
        remoteConfigJava->Call("fetch");
    } catch (const std::exception& error) {
        // Not within this call: who hears of it may fetch again at once.
        Engine::MainThread::Post([self = Engine::Ref(this), text = std::string(error.what())] {
            if (self)
                self->OnFetchFailed(text);
        });
    }
}

bool AndroidFirebaseRemoteConfig::ParseDataFromResult(const AndroidFetchData& data)
{
    Log::InfoFormat("{0} {1}.", "AndroidFirebaseRemoteConfig", "ParseDataFromResult");
    if (!data.Fetched && !values.empty())
        return true;
    values.clear();
    for (const auto& [key, value] : data.ChangedEntries)
        values[key] = value;
    return !values.empty();
}

void AndroidFirebaseRemoteConfig::OnValuesUpdated(const AndroidFetchData& data)
{
    std::vector<std::string> changedKeys;
    const auto note = [&](const std::string& key) {
        if (std::ranges::find(changedKeys, key) == changedKeys.end())
            changedKeys.push_back(key);
    };
    for (const auto& [key, value] : data.ChangedEntries) {
        values[key] = value;
        note(key);
    }
    for (const std::string& key : data.RemovedKeys) {
        values.erase(key);
        note(key);
    }
    OnFirebaseRemoteConfigUpdate(changedKeys);
}

} // namespace Firebase

void DescribeAndroidFirebaseRemoteConfig(Engine::Types& types)
{
    types.Add<Firebase::AndroidFirebaseRemoteConfig>("Halvern.Firebase.AndroidFirebaseRemoteConfig")
        .Base<Firebase::IFirebaseRemoteConfig>();
}

} // namespace Halvern
