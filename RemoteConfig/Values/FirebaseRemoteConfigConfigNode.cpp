#include "RemoteConfig/Values/FirebaseRemoteConfigConfigNode.h"

#include "Core/Logging/Log.h"
#include "Core/Serialization/JsonAnnotations.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Firebase {

using Engine::Preferences;

static constexpr const char* OverrideEnableKey = "firebaseRemoteConfig_override_enable";

bool FirebaseRemoteConfigConfigNode::UseOverrideValues() const
{
    return useOverrideValues && Preferences::GetInt(OverrideEnableKey, -1) == 1;
}

void FirebaseRemoteConfigConfigNode::SetUseOverrideValues(bool value)
{
    Preferences::SetInt(OverrideEnableKey, value ? 1 : 0);
    Log::InfoFormat("[FirebaseRemoteConfig] remembering override flag {0}", value);
    Preferences::Flush();
}

void FirebaseRemoteConfigConfigNode::MergeOverrideValues(RemoteValues& values) const
{
    if (!UseOverrideValues())
        return;
    for (const OverrideKeyValuePair& pair : overrideValues) {
        if (pair.Enabled())
            values[pair.key] = pair.value;
    }
    Log::InfoFormat("{0} Loaded {1} override values.", "[FirebaseRemoteConfig]", values.size());
}

} // namespace Firebase

void DescribeFirebaseRemoteConfigConfigNode(Engine::Types& types)
{
    using Firebase::OverrideKeyValuePair;
    types.Add<OverrideKeyValuePair>("Halvern.Firebase.OverrideKeyValuePair")
        .Field("key", &OverrideKeyValuePair::key)
        .Field("value", &OverrideKeyValuePair::value)
        .Field("enabled", &OverrideKeyValuePair::enabled);
    using Node = Firebase::FirebaseRemoteConfigConfigNode;
    types.Add<Node>("Halvern.Firebase.FirebaseRemoteConfigConfigNode")
        .Base<ConfigNode>()
        .With(GuardedPart(Node::ConfigKey))
        .Field("delayFetchUntilConsent", &Node::delayFetchUntilConsent)
        .Field("appId", &Node::appId)
        .Field("apiKey", &Node::apiKey)
        .Field("projectId", &Node::projectId)
        .Field("coreDiffKey", &Node::coreDiffKey, JsonDisableRemoteChanges())
        .Field("useOverrideValues", &Node::useOverrideValues)
        .Field("overrideValues", &Node::overrideValues);
}

} // namespace Halvern
