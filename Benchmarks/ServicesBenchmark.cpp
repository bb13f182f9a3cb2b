/*
 * Compares two ways to reach the same service: the accessor of its own in Core, and the lookup by
 * interface class.
 */
#include "Core/Describe.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IActivityService.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <benchmark/benchmark.h>

// Game code asks for services everywhere, some of it in every frame.
static void StandardService(benchmark::State& state)
{
    TestWorld world;
    const TestFolders folders;
    // The descriptions go into the registry before the first request, so the loop times asking
    // alone.
    Halvern::DescribeCore(Engine::Types::Registry());
    for (auto _ : state)
        benchmark::DoNotOptimize(Core::Activity());
}
BENCHMARK(StandardService);

static void ServiceByClass(benchmark::State& state)
{
    TestWorld world;
    const TestFolders folders;
    // The same setup as above, so that the two results can be compared.
    Halvern::DescribeCore(Engine::Types::Registry());
    for (auto _ : state)
        benchmark::DoNotOptimize(Core::GetService<Halvern::IActivityService>());
}
BENCHMARK(ServiceByClass);
