#include "Core/Describe.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Data/Describe.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Describe.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <fmt/format.h>

#include <csignal>

using Halvern::Data::SaveUrgency;

// Counts its own runs in a folder: run_counter FOLDER [pause|quit|kill]. The last word says how the run ends: killed
// while it is paused, by quitting, or killed right after a save.
static int Run(int count, char** arguments)
{
    if (count < 2) {
        fmt::print("run_counter FOLDER [pause|quit|kill]\n");
        return 1;
    }
    const std::string end = count > 2 ? arguments[2] : "quit";

    Engine::PlainLog::SetLevel(Engine::PlainLog::Level::Error); // There is no configuration.
    Engine::MainThread::Adopt();
    Engine::DescribeEngine(Engine::Types::Registry());
    Halvern::DescribeCore(Engine::Types::Registry());
    Halvern::DescribeData(Engine::Types::Registry());
    Engine::Application application({.isHeadless = true, .dataFolder = arguments[1]});
    Engine::World world;

    const auto runs = Core::Data()->GetProperty<int>("runs");
    runs->SetValue(runs->Value() + 1);
    fmt::print("This is run {}.\n", runs->Value());
    std::fflush(stdout);

    if (end == "pause")
        world.Pause(true);
    if (end == "kill")
        Core::Data()->Save(Core::Data()->DefaultContainerKey(), {}, SaveUrgency::Immediate);
    if (end != "quit")
        std::raise(SIGKILL);
    application.Run(0.1);
    return 0;
}

int main(int count, char** arguments)
{
    Engine::Application::EndProcess(Run(count, arguments));
}
