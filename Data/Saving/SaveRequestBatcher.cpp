#include "Data/Saving/SaveRequestBatcher.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Engine/Base/Task.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>

namespace Halvern::Data {
namespace {

// Waits for a task, whole milliseconds.
class TaskSaveRequestBatcher final : public SaveRequestBatcher {
    std::shared_ptr<void> BeginBatch(float seconds, std::function<void()> end) override
    {
        auto window = std::make_shared<std::function<void()>>(std::move(end));
        Engine::Delay(std::max(std::trunc(seconds * 1000.0f), 1.0f) / 1000).Then([waiting = std::weak_ptr(window)] {
            if (const auto window = waiting.lock())
                (*window)();
        });
        return window;
    }
};

// Waits for a routine of the host service.
class RoutineSaveRequestBatcher final : public SaveRequestBatcher {
    std::shared_ptr<void> BeginBatch(float seconds, std::function<void()> end) override
    {
        struct Window {
            ~Window() { routine.Stop(); }
            Engine::RoutineHandle routine;
        };
        auto window = std::make_shared<Window>();
        window->routine = Core::StagehandHost()->InvokeAfterRealtime(std::move(end), std::max(seconds, 0.0f));
        return window;
    }
};

} // namespace

void DescribeSaveRequestBatchers(Engine::Types& types)
{
    types.Add<SaveRequestBatcher>("SaveRequestBatcher").Interface();
    types.Add<TaskSaveRequestBatcher>("TaskSaveRequestBatcher").Base<SaveRequestBatcher>();
    types.Add<RoutineSaveRequestBatcher>("RoutineSaveRequestBatcher").Base<SaveRequestBatcher>();
}

} // namespace Halvern::Data
