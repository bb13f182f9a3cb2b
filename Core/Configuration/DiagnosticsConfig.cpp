#include "Core/Configuration/DiagnosticsConfig.h"

#include "Core/Exceptions/Exceptions.h"
#include "Core/Trees/PropertyTree.h"
#include "Engine/Types/Types.h"

#include <strings.h>

#include <memory>

namespace Halvern {
namespace {

constexpr const char* Key = "throwExceptions";

struct Followed {
    std::shared_ptr<JsonProperty> property;
    Engine::Subscription subscription;
};

Followed& TheFollowed()
{
    static auto* followed = new Followed;
    return *followed;
}

void Apply(const std::string& value)
{
    Exceptions::SetThrowsExceptions(strcasecmp(value.c_str(), "true") == 0 || value == "null"); // Which is the default.
}

} // namespace

void DiagnosticsConfig::Follow(PropertyTree* tree)
{
    const bool canHoldValue = tree && !tree->ContainsPropertyTreeKey(Key);
    Followed& followed = TheFollowed();
    followed.property = canHoldValue ? tree->GetProperty(Key, "true") : std::make_shared<JsonProperty>("true");
    followed.subscription = followed.property->ValueChanged().Subscribe(Apply);
    Apply(followed.property->Value());
}

void DiagnosticsConfig::Unfollow()
{
    TheFollowed() = {};
    Exceptions::SetThrowsExceptions(false);
}

void DescribeDiagnosticsConfig(Engine::Types& types)
{
    types.Add<DiagnosticsConfig>("Halvern.Config.DiagnosticsConfig")
        .Base<ConfigNode>()
        .Field(Key, &DiagnosticsConfig::throwExceptions);
}

} // namespace Halvern
