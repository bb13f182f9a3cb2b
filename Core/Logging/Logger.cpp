/*
 * Filters log messages and hands them to the outputs that let them through. Log takes the current
 * list from Standing, asks CanDisplayLog about each entry and calls that entry's output; the
 * categories for this are worked out from the caller's function name by CategoriesOf. AddConfig
 * and RemoveConfig do not alter a list in use: they copy it, change the copy and swap it in under
 * the lock. Two such changes must not run at once, as both would start from the same list and one
 * would be lost.
 */
#include "Core/Logging/Logger.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Type.h"

#include <algorithm>
#include <optional>
#include <set>

namespace Halvern::FilteredLogger {
namespace {

struct BuiltInOutputConfig final : ILoggerOutputConfig {
    std::vector<CategoryConfig> Categories() const override { return {}; }
    Severity TypeFilter() const override { return Severity(0x7FFFFFFF); }
    const Engine::Type* OutputProviderType() const override { return &Engine::TypeOf<Output::VantorOutput>(); }
    bool DisableBuiltInOutput() const override { return false; }
};

// Falls back on VantorOutput for a null type, for one that cannot be created or is no
// ILoggerOutput, and when the guarded making leaves `output` empty. The result is therefore never
// null, and Log calls it unchecked.
std::shared_ptr<ILoggerOutput> CreateOutput(const Engine::Type* type)
{
    std::shared_ptr<ILoggerOutput> output;
    const Engine::Type& contract = Engine::TypeOf<ILoggerOutput>();
    if (type && type->CanCreate() && type->Is(contract))
        Engine::World::Guard(nullptr, "the making of an output of the log",
            [&] { output.reset(static_cast<ILoggerOutput*>(type->Cast(type->Create(), contract))); });
    return output ? output : std::make_shared<Output::VantorOutput>();
}

} // namespace

// Shared by all configurations that one message is checked against, so the function name is taken
// apart at most once, and not at all when no category filter is reached.
class Logger::Categories {
public:
    explicit Categories(const std::source_location& caller)
        : caller(caller)
    {
    }
    const std::vector<std::string>& List()
    {
        if (!list)
            list = CategoriesOf(caller.function_name());
        return *list;
    }

private:
    // Only a reference: the location must outlive this object, which Log and CanDisplayLog keep on
    // the stack for one call.
    const std::source_location& caller;
    std::optional<std::vector<std::string>> list;
};

Logger::Logger()
{
    auto configuration = std::make_shared<OutputConfiguration>();
    configuration->config = std::make_shared<BuiltInOutputConfig>();
    configuration->output = std::make_shared<Output::VantorOutput>();
    configuration->typeFilter = configuration->config->TypeFilter();
    configuration->outputType = configuration->config->OutputProviderType();
    builtInOutputConfiguration = std::move(configuration);
    outputConfigurations = std::make_shared<Configurations>(Configurations{builtInOutputConfiguration});
}

std::shared_ptr<const Logger::Configurations> Logger::Standing() const
{
    // The lock covers just the copying of the pointer. Callers then walk the list unlocked, and
    // their copy keeps it alive even if another is swapped in meanwhile.
    std::scoped_lock guard(lock);
    return outputConfigurations;
}

void Logger::AddConfig(std::shared_ptr<const ILoggerOutputConfig> config)
{
    Configurations changed = *Standing();
    // The lock is not held here: ProcessConfig may log, and Log takes the same mutex, which a
    // thread must not lock twice.
    auto added = ProcessConfig(std::move(config), changed);
    if (!added)
        return;
    if (added->disablesBuiltInOutput)
        std::erase(changed, builtInOutputConfiguration);
    changed.push_back(std::move(added));
    std::scoped_lock guard(lock);
    outputConfigurations = std::make_shared<Configurations>(std::move(changed));
}

void Logger::RemoveConfig(const ILoggerOutputConfig& config)
{
    Configurations changed = *Standing();
    const auto removed = std::ranges::find(changed, &config, [](const auto& entry) { return entry->config.get(); });
    if (removed == changed.end())
        return;
    // Read before the erasure, which makes `removed` invalid.
    const bool wasReplaced = (*removed)->disablesBuiltInOutput;
    changed.erase(removed);
    // With two configurations that disable the built-in output, removing one leaves it out;
    // removing the other puts it back, now at the end of the order.
    if (wasReplaced && std::ranges::none_of(changed, &OutputConfiguration::disablesBuiltInOutput))
        changed.push_back(builtInOutputConfiguration);
    std::scoped_lock guard(lock);
    outputConfigurations = std::make_shared<Configurations>(std::move(changed));
}

std::shared_ptr<const Logger::OutputConfiguration> Logger::ProcessConfig(
    std::shared_ptr<const ILoggerOutputConfig> config, const Configurations& standing)
{
    if (std::any_of(standing.begin(), standing.end(), [&](const auto& entry) { return entry->config == config; })) {
        Log("You are trying to load already loaded config.", 0, Severity::Warning);
        return nullptr;
    }
    auto configuration = std::make_shared<OutputConfiguration>();
    configuration->outputType = config->OutputProviderType();
    // Configurations that name the same type share one output object, the first one found. The
    // named type is what counts, so two that name none share their fallback as well.
    for (const auto& entry : standing) {
        if (!configuration->output && entry->outputType == configuration->outputType)
            configuration->output = entry->output;
    }
    if (!configuration->output)
        configuration->output = CreateOutput(configuration->outputType);

    configuration->typeFilter = config->TypeFilter();
    configuration->disablesBuiltInOutput = config->DisableBuiltInOutput();
    std::vector<CategoryConfig>& categories = configuration->sortedCategories;
    categories = config->Categories();
    const auto depth = [](const CategoryConfig& category) { return std::ranges::count(category.category, '.'); };
    // More dots come first: "Halvern.UI.UIService" has 2 and goes before "Halvern" with 0, so the
    // first match in CanDisplayLog is the most specific. The sort must be stable: equal names keep
    // their given order, and the erasure below then keeps the first.
    std::ranges::stable_sort(categories, std::ranges::greater(), depth);
    std::set<std::string> seen;
    std::string doubled;
    std::set<std::string> reported;
    // Of a category listed three times, the first is kept, the second goes into the warning, and
    // the third is dropped without being named again.
    std::erase_if(categories, [&](const CategoryConfig& category) {
        if (seen.insert(category.category).second)
            return false;
        if (reported.insert(category.category).second)
            doubled += category.category + '\n';
        return true;
    });
    if (!doubled.empty()) {
        const ILoggerOutputConfig& source = *config;
        const Engine::Type* type = Engine::DynamicTypeOf(typeid(source));
        Log("Output config '" + (type ? type->FullName() : "") + "' contains duplicate categories:\n" + doubled
                + "First found category will be used and duplicates will be removed. Remove duplicates from config to "
                  "get rid of this warning.",
            0, Severity::Warning);
    }
    configuration->config = std::move(config);
    return configuration;
}

void Logger::Log(
    const LogMessage& message, std::uint32_t priority, Severity severity, const Engine::SceneObject* context)
{
    const auto standing = Standing();
    Categories categories(message.caller);
    std::optional<std::string> text;
    for (const auto& configuration : *standing) {
        if (!CanDisplayLog(*configuration, priority, severity, categories))
            continue;
        if (!text)
            text = message.text();
        // What it throws goes to the engine's log, past this one.
        Engine::World::Guard(
            nullptr, "an output of the log", [&] { configuration->output->Log(*text, priority, severity, context); });
    }
}

bool Logger::CanDisplayLog(std::uint32_t priority, Severity severity, const std::source_location& caller) const
{
    const auto standing = Standing();
    Categories categories(caller);
    for (const auto& configuration : *standing) {
        if (configuration->disablesBuiltInOutput)
            return CanDisplayLog(*configuration, priority, severity, categories);
    }
    return CanDisplayLog(*builtInOutputConfiguration, priority, severity, categories);
}

bool Logger::CanDisplayLog(const ILoggerOutputConfig& config, std::uint32_t priority, Severity severity,
    const std::source_location& caller) const
{
    const auto standing = Standing();
    Categories categories(caller);
    for (const auto& configuration : *standing) {
        if (configuration->config.get() == &config)
            return CanDisplayLog(*configuration, priority, severity, categories);
    }
    return true;
}

bool Logger::CanDisplayLog(
    const OutputConfiguration& configuration, std::uint32_t priority, Severity severity, Categories& categories) const
{
    if (HasAny(alwaysShown, severity))
        return true;
    if (!HasAny(configuration.typeFilter, severity))
        return false;
    if (configuration.sortedCategories.empty() || !autogenerateCategories)
        return true;
    const std::vector<std::string>& own = categories.List();
    for (const CategoryConfig& filter : configuration.sortedCategories) {
        // The first match decides alone. With "Halvern.UI.UIService" at minimum priority 5 and
        // "Halvern" at 0, a message of UIService with priority 3 is hidden: 3 >= 5 fails, and the
        // broader filter is not asked.
        if (std::ranges::find(own, filter.category) != own.end())
            return HasAny(filter.logTypeFilter, severity) && priority >= filter.minimumPriority;
    }
    return true;
}

std::vector<std::string> CategoriesOf(const char* functionName)
{
    // "void Halvern::UI::(anonymous namespace)::Pool<int>::Take(T) [T = int]": the last word before the arguments,
    // without what stands in brackets.
    std::vector<std::string> parts(1);
    int depth = 0;
    for (std::string_view rest = functionName; !rest.empty(); rest.remove_prefix(1)) {
        constexpr std::string_view nameless = "(anonymous namespace)::";
        if (rest.starts_with(nameless)) {
            // One colon is left for the loop step to remove, so the marker vanishes and the next
            // name goes into the part that the "::" before it opened.
            rest.remove_prefix(nameless.size() - 1);
            continue;
        }
        const char c = rest.front();
        // Tested before the other characters, so that spaces, colons and parentheses among
        // template arguments neither reset the parts nor end the loop.
        if (c == '<')
            depth++;
        else if (c == '>')
            depth--;
        else if (depth > 0)
            continue;
        else if (c == '(')
            break;
        else if (c == ' ' || c == '*' || c == '&')
            parts.assign(1, "");
        else if (rest.starts_with("::"))
            parts.emplace_back(), rest.remove_prefix(1);
        else
            parts.back() += c;
    }
    // Outside the framework only the class counts: "Game::Player::Update" gives "Player", and a
    // free function such as "main" gives nothing.
    if (parts.front() != "Halvern")
        return parts.size() < 2 ? std::vector<std::string>() : std::vector{parts[parts.size() - 2]};
    // Each part takes on the joined one before it: Halvern, UI, Pool, Take become Halvern,
    // Halvern.UI, Halvern.UI.Pool and Halvern.UI.Pool.Take.
    for (std::size_t i = 1; i < parts.size(); i++)
        parts[i].insert(0, parts[i - 1] + '.');
    return parts;
}

} // namespace Halvern::FilteredLogger
