/*
 * Collects extra attribution parameters from a set of sources and hands the merged result to a
 * callback. Gather starts an Ask for every source before it waits for the first, so they run side
 * by side and share one Gathering. A source that fails or stays silent costs its own contribution,
 * not that of the others. Sources with a timeout answer of their own share one deadline and are
 * then asked for what they have.
 */
#include "Platform/Attribution/AppsFlyerAdditionalDataController.h"

#include "Core/Names.h"
#include "Engine/Types/Types.h"

#include <exception>
#include <string>
#include <utility>

namespace Halvern::Attribution {
namespace {

// Seconds for a source that has no other answer: attribution waits for it, and the advertisements for attribution.
constexpr double LongestPatience = 10;

constexpr const char* SourceHasFailed = "Exception when getting additional data from data source '{0}':'{1}'";

std::string NameOf(const IAttributionAdditionalDataSource& source)
{
    const Engine::Type* type = Engine::DynamicTypeOf(typeid(source));
    return type ? type->FullName() : "?";
}

} // namespace

void AppsFlyerAdditionalDataController::CreateDataSources()
{
    if (attributionDataSources)
        return;
    // The optional itself marks that the sources were made, so an empty list counts too and is not
    // built again.
    attributionDataSources.emplace();
    for (const Engine::Type* type : ReflectionUtility::GetInheritingTypes<IAttributionAdditionalDataSource>()) {
        try {
            auto source = ReflectionUtility::CreateInstance<IAttributionAdditionalDataSource>(type);
            // Enabled is asked once, here; a source that says no is destroyed and not considered
            // later.
            if (source && source->Enabled())
                attributionDataSources->push_back(std::move(source));
        } catch (...) {
            Log::ErrorFormat(SourceHasFailed, *type, Exceptions::Current());
        }
    }
    Log::InfoFormat("AppsFlyerAdditionalDataController :: CreateDataSources :: Created '{0}' data sources",
        attributionDataSources->size());
}

void AppsFlyerAdditionalDataController::GetAdditionalData(Callback callback)
{
    CreateDataSources();
    Sources sources;
    // Plain pointers suffice, because the controller owns the sources and does not remove them
    // from its list.
    for (const auto& source : *attributionDataSources)
        sources.push_back(source.get());
    GetAdditionalData(std::move(sources), std::move(callback));
}

void AppsFlyerAdditionalDataController::GetAdditionalData(Sources sources, Callback callback)
{
    Gather(std::move(sources), std::move(callback));
}

Engine::Task<> AppsFlyerAdditionalDataController::Gather(Sources sources, Callback callback)
{
    Log::Info("AppsFlyerAdditionalDataController :: GetAdditionalData");
    const auto gathering = std::make_shared<Gathering>();
    std::vector<Engine::Task<>> questions;
    for (IAttributionAdditionalDataSource* source : sources)
        questions.push_back(Ask(source, gathering));
    // Waiting in order costs no extra time: sources that need 3 and 5 seconds are both through
    // after 5, not 8.
    for (const Engine::Task<>& question : questions) {
        try {
            co_await question;
        } catch (...) {
            // Ask handles most failures itself; one from GetAdditionalDataAfterTimeout lands here,
            // and the loop goes on to the next source.
            Log::ErrorFormat("Failed to fetch additional data from attribution data source: {0}. Calling callback with "
                             "whatever data was successfully fetched",
                Exceptions::Current());
        }
    }

    Log::Info("AppsFlyerAdditionalDataController :: GetAdditionalData :: Running callback");
    try {
        callback(gathering->merged);
    } catch (const std::exception& exception) {
        Log::ErrorFormat(
            "AppsFlyerAdditionalDataController exception while executing callback of GetAdditionalData: {0}",
            exception.what());
        throw;
    }
}

Engine::Task<> AppsFlyerAdditionalDataController::Ask(
    IAttributionAdditionalDataSource* source, std::shared_ptr<Gathering> gathering)
{
    auto* withTimeout = dynamic_cast<IAttributionAdditionalDataSourceWithTimeout*>(source);
    try {
        source->Initialize();
        // The first source of this kind starts the clock and the rest reuse it, so the limit holds
        // for them together. Other sources get a delay of their own below.
        if (withTimeout && !gathering->timeout)
            gathering->timeout = Engine::Delay(timeout);
        const Engine::Task<AdditionalData> answer = source->GetAdditionalDataAsync();
        co_await Engine::FirstOf(answer, withTimeout ? *gathering->timeout : Engine::Delay(LongestPatience));
        // If the answer is still open, the delay has won and the code below the try takes over.
        if (answer.IsDone()) {
            const AdditionalData data = co_await answer;
            Log::InfoFormat(
                "AppsFlyerAdditionalDataController additional data retrieved successfully from '{0}'", NameOf(*source));
            Merge(data, gathering->merged);
            co_return;
        }
    } catch (...) {
        Log::ErrorFormat(SourceHasFailed, NameOf(*source), Exceptions::Current());
        // A source with a timeout answer goes on after a failure too, so its fallback data is
        // still merged.
        if (!withTimeout)
            co_return;
    }
    Log::WarningFormat(
        "AppsFlyerAdditionalDataController timeout of '{0}', using what it has without waiting", NameOf(*source));
    if (withTimeout)
        Merge(withTimeout->GetAdditionalDataAfterTimeout(), gathering->merged);
}

void AppsFlyerAdditionalDataController::Merge(const AdditionalData& data, Parameters& merged)
{
    for (const auto& [key, value] : data) {
        // emplace keeps the value already there: if one source brings "a" = "1" and a later one
        // "a" = "2", "1" stays. The order is that in which answers arrive, not that of the list.
        if (!merged.emplace(key, value).second)
            Log::WarningFormat("AppsFlyerAdditionalDataController failed to add additional data key '{0}' with value "
                               "'{1}' to dictionary because key was already added",
                key, value);
    }
}

} // namespace Halvern::Attribution
