#include "Core/Diagnostics/Exceptions.h"

#include "Core/Diagnostics/DiagnosticsConfig.h"
#include "Core/Trees/PropertyTree.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Types/Types.h"

#include <strings.h>

#include <atomic>
#include <memory>
#include <string>

namespace Halvern {
namespace {

constexpr const char* Key = "throwExceptions";

std::atomic<bool> throwExceptions = false;

struct Observed {
    std::shared_ptr<JsonProperty> property;
    Engine::Subscription subscription;
};

Observed& TheObserved()
{
    static auto* observed = new Observed;
    return *observed;
}

void ThrowExceptionsPropertyOnValueChanged(const std::string& value)
{
    throwExceptions = strcasecmp(value.c_str(), "true") == 0 || value == "null"; // Which is the default.
}

} // namespace

void Exceptions::Initialize(PropertyTree* diagnosticsConfig)
{
    Observed& observed = TheObserved();
    const bool canHoldValue = diagnosticsConfig && !diagnosticsConfig->ContainsPropertyTreeKey(Key);
    observed.property =
        canHoldValue ? diagnosticsConfig->GetProperty(Key, "true") : std::make_shared<JsonProperty>("true");
    observed.subscription = observed.property->ValueChanged().Subscribe(ThrowExceptionsPropertyOnValueChanged);
    ThrowExceptionsPropertyOnValueChanged(observed.property->Value());
}

void Exceptions::Deinitialize()
{
    TheObserved() = {};
    throwExceptions = false;
}

bool Exceptions::ThrowsExceptions()
{
    return throwExceptions;
}

std::string Exceptions::Current()
{
    try {
        throw;
    } catch (const std::exception& exception) {
        return exception.what();
    } catch (...) {
        return "An exception of an unknown type.";
    }
}

Engine::Event<const std::exception&>& Exceptions::WouldThrow()
{
    static auto* event = new Engine::Event<const std::exception&>;
    return *event;
}

void Exceptions::Report(const std::exception& exception)
{
    WouldThrow().Raise(exception);
    // Past the filters of Halvern::Log: this must not stay hidden.
    Engine::PlainLog::Error("Exception has not been thrown! " + std::string(exception.what()));
}

void DescribeDiagnosticsConfig(Engine::Types& types)
{
    types.Add<DiagnosticsConfig>("Halvern.Config.DiagnosticsConfig")
        .Base<ConfigNode>()
        .Field(Key, &DiagnosticsConfig::throwExceptions);
}

} // namespace Halvern
