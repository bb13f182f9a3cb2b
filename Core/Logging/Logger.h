#pragma once

#include "Core/Logging/LoggerOutput.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <source_location>
#include <string>
#include <vector>

namespace Halvern::FilteredLogger {

// Sends each message to every output whose configuration lets it through, in the order in which these were added.
// Exists from the first message to the end of the process, and begins with the built-in output, which shows everything.
// Any thread; its configurations change on the main one.
class Logger {
public:
    Logger();

    // One that is there already is refused with a warning.
    void AddConfig(std::shared_ptr<const ILoggerOutputConfig> config);
    // The built-in output comes back with the last configuration that disabled it.
    void RemoveConfig(const ILoggerOutputConfig& config);

    void Log(const LogMessage& message, std::uint32_t priority, Severity severity,
        const Engine::SceneObject* context = nullptr);

    // Of the first configuration that replaces the built-in output, else of that one.
    bool CanDisplayLog(std::uint32_t priority, Severity severity, const std::source_location& caller) const;
    // True for a configuration that was not added.
    bool CanDisplayLog(const ILoggerOutputConfig& config, std::uint32_t priority, Severity severity,
        const std::source_location& caller) const;

    // Without this, category filters are ignored.
    bool AutogenerateCategories() const { return autogenerateCategories; }
    void SetAutogenerateCategories(bool value) { autogenerateCategories = value; }

    // Shown whatever the configurations say, as someone who starts the program may wish.
    void SetAlwaysShown(Severity severities) { alwaysShown = severities; }

private:
    struct OutputConfiguration {
        std::shared_ptr<const ILoggerOutputConfig> config;
        std::shared_ptr<ILoggerOutput> output;
        // These as they were when it was added: a patch changes the configuration while others log.
        Severity typeFilter;
        const Engine::Type* outputType = nullptr;
        bool disablesBuiltInOutput = false;
        std::vector<CategoryConfig> sortedCategories; // Most specific first.
    };
    using Configurations = std::vector<std::shared_ptr<const OutputConfiguration>>;

    // The caller's categories, worked out when a filter asks for them.
    class Categories;

    std::shared_ptr<const Configurations> Standing() const;
    std::shared_ptr<const OutputConfiguration> ProcessConfig(
        std::shared_ptr<const ILoggerOutputConfig> config, const Configurations& standing);
    bool CanDisplayLog(const OutputConfiguration& configuration, std::uint32_t priority, Severity severity,
        Categories& categories) const;

    mutable std::mutex lock;
    std::shared_ptr<const Configurations> outputConfigurations; // Replaced as a whole.
    std::shared_ptr<const OutputConfiguration> builtInOutputConfiguration;
    std::atomic<bool> autogenerateCategories = true;
    std::atomic<Severity> alwaysShown = Severity::None;
};

// "Halvern", "Halvern.UI", "Halvern.UI.UIService", "Halvern.UI.UIService.Show" for a method of the framework; the name
// of the class for one of the game. The name is as the compiler writes it, with types and arguments.
std::vector<std::string> CategoriesOf(const char* functionName);

} // namespace Halvern::FilteredLogger
