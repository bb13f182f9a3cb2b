/*
 * Creates the loaders of output configurations, gives the logger what they load, and keeps it in
 * step when one reports a change. Load first gathers a complete list of sources and only then
 * passes it to the FollowedSources of the current world, which replaces the earlier list. Calls
 * into loaders run under World::Guard, so that a failing one does not stop the rest.
 */
#include "Core/Diagnostics/LoggerOutputInitializer.h"

#include "Core/Configuration/ConfigTools.h"
#include "Core/Logging/ILoggerOutputConfigLoader.h"
#include "Core/Logging/Logger.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace Halvern::FilteredLogger {
namespace {

using OutputConfig = ILoggerOutputConfigLoader::OutputConfig;
using Utility::ReflectionUtility;

constexpr const char* LoaderName = "a loader of the log's settings";

// The order of the members matters: they are destroyed in reverse, so the subscription ends before
// the loader whose event it listens to.
struct Source {
    std::unique_ptr<ILoggerOutputConfigLoader> loader;
    OutputConfig config;
    Engine::Subscription changes;
};

class FollowedSources {
public:
    ~FollowedSources() { Follow({}); }

    void Follow(std::vector<Source> next)
    {
        for (Source& source : sources)
            Exchange(source, nullptr);
        // Comes before subscribing, because the handlers keep references to the elements of this
        // vector. It must not grow or shrink until the next Follow.
        sources = std::move(next);
        for (Source& source : sources) {
            Engine::World::Guard(nullptr, LoaderName, [&] {
                if (source.config)
                    Log::Logger().AddConfig(source.config);
                source.changes = source.loader->LoggerOutputConfigChangedFrom().Subscribe(
                    [this, &source](const OutputConfig& config, const OutputConfig&) {
                        Exchange(source, config);
                        SwitchCategories();
                    });
            });
        }
        SwitchCategories();
    }

private:
    static void Exchange(Source& source, const OutputConfig& config)
    {
        // The local copy holds the old configuration until the logger has removed it.
        if (const OutputConfig old = std::exchange(source.config, config))
            Log::Logger().RemoveConfig(*old);
        if (config)
            Log::Logger().AddConfig(config);
    }
    void SwitchCategories() const
    {
        // One loader that wants them is enough: answers of false and true switch them on. A loader
        // that throws counts as false.
        const auto wantsThem = [](const Source& source) {
            bool wants = false;
            Engine::World::Guard(nullptr, LoaderName, [&] { wants = source.loader->AutogenerateCategories(); });
            return wants;
        };
        Log::Logger().SetAutogenerateCategories(sources.empty() || std::ranges::any_of(sources, wantsThem));
    }

    std::vector<Source> sources;
};

} // namespace

void LoggerOutputInitializer::Load()
{
    ConfigTools::LoadConfig(); // A broken one is no failure of a loader's own.
    std::vector<Source> sources;
    for (const Engine::Type* type : ReflectionUtility::GetInheritingTypes<ILoggerOutputConfigLoader>()) {
        Engine::World::Guard(nullptr, LoaderName, [&] {
            if (auto loader = ReflectionUtility::CreateInstance<ILoggerOutputConfigLoader>(type)) {
                OutputConfig config = loader->Load();
                // Reached only when Load returned, so a loader that threw is not followed.
                sources.push_back({std::move(loader), std::move(config), {}});
            }
        });
    }
    Engine::World::Current().Room<FollowedSources>().Follow(std::move(sources));
}

} // namespace Halvern::FilteredLogger
