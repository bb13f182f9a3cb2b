/*
 * Times the two costs of start-up and everyday running: turning a large JSON text into a Config,
 * and calling the log for an info message while the added settings let only errors pass.
 */
#include "Core/Configuration/Config.h"
#include "Core/Logging/Logger.h"
#include "Core/Serialization/Json.h"

#include <benchmark/benchmark.h>

#include <cstdint>
#include <memory>
#include <string>

using namespace Halvern;

namespace {

// 1 MB: forty modules with settings of a few members each.
std::string ConfigText()
{
    std::string text = "{";
    for (int module = 0; module < 40; module++) {
        text += Format("\"module{0}\":{{", module);
        for (int i = 0; i < 200; i++)
            text += Format("\"setting{0}\":{{\"description\":\"What a player reads at the place number {0}\","
                           "\"value\":{1},\"isOn\":true,\"levels\":[1,2,3]}},",
                i, i * 0.5);
        // Each setting ends with a comma, and the last comma is overwritten by the brace that
        // closes the module. This needs at least one setting in each module.
        text.back() = '}';
        text += ',';
    }
    // In the same way the comma after the last module becomes the brace that closes the whole
    // text.
    text.back() = '}';
    return text;
}

void LoadConfiguration(benchmark::State& state)
{
    const std::string text = ConfigText();
    // Parsing the text and building the Config from the tree are timed together.
    for (auto _ : state)
        benchmark::DoNotOptimize(std::make_shared<Config>(*Json::GetPropertyTreeFromJson(text)));
    state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(text.size()));
}
BENCHMARK(LoadConfiguration)->Unit(benchmark::kMillisecond);

struct ErrorsOnly final : FilteredLogger::ILoggerOutputConfig {
    std::vector<FilteredLogger::CategoryConfig> Categories() const override { return {}; }
    Severity TypeFilter() const override { return Severity::Error; }
    const Engine::Type* OutputProviderType() const override { return nullptr; }
    bool DisableBuiltInOutput() const override { return true; }
};

void LogHiddenMessage(benchmark::State& state)
{
    // The same object is needed again at the end to take the settings out of the logger.
    const auto config = std::make_shared<ErrorsOnly>();
    Log::Logger().AddConfig(config);
    int number = 0;
    for (auto _ : state)
        Log::InfoFormat("{0} of {1}", number++, "many");
    // The logger is reached through a static call and outlives this benchmark, so settings left in
    // it would also filter what later benchmarks log.
    Log::Logger().RemoveConfig(*config);
}
BENCHMARK(LogHiddenMessage);

} // namespace
