#pragma once

#include "Core/Logging/Log.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Halvern::FilteredLogger {

// What is shown of the messages of one category: a namespace, a type in it or one of its methods,
// "Halvern.UI.UIService".
struct CategoryConfig {
    static Severity EvaluateSeverityFilter(bool logInfo, bool logWarning, bool logError)
    {
        return Severity((logInfo ? 1 : 0) | (logWarning ? 2 : 0) | (logError ? 4 : 0));
    }

    std::string category;
    Severity logTypeFilter = Severity(0x7FFFFFFF);
    std::uint32_t minimumPriority = 0;
    bool readOnlyCategory = false;
};

// Where messages end up. Called from any thread; the context may be none.
struct ILoggerOutput {
    virtual ~ILoggerOutput() = default;
    virtual void Log(
        const std::string& message, std::uint32_t priority, Severity severity, const Engine::SceneObject* context) = 0;
};

// Pairs an output with what it shows.
struct ILoggerOutputConfig {
    virtual ~ILoggerOutputConfig() = default;
    // The most specific category of a message decides; a message of none of them is shown.
    virtual std::vector<CategoryConfig> Categories() const = 0;
    virtual Severity TypeFilter() const = 0;
    // The class of the output. None, or one that is no output, stands for the engine's log.
    virtual const Engine::Type* OutputProviderType() const = 0;
    // Takes the place of the built-in output.
    virtual bool DisableBuiltInOutput() const = 0;
};

namespace Output {

// To the engine's log, with the path of the context behind the text.
struct VantorOutput final : ILoggerOutput {
    void Log(const std::string& message, std::uint32_t priority, Severity severity,
        const Engine::SceneObject* context) override;
};

// To the standard output, one line each.
struct ConsoleOutput final : ILoggerOutput {
    void Log(const std::string& message, std::uint32_t priority, Severity severity,
        const Engine::SceneObject* context) override;
};

} // namespace Output
} // namespace Halvern::FilteredLogger
