/*
 * Provides two timers for the window in which save requests gather, one built on a delayed task
 * and one on the host service, and registers both under the names by which a configuration can
 * choose them.
 */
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
    void BeginBatch(float seconds, std::function<void()> end) override
    {
        // Fractions of a millisecond are cut off and the least is one: 0.2504 seconds become 0.25,
        // and 0 becomes 0.001.
        Engine::Delay(std::max(std::trunc(seconds * 1000.0f), 1.0f) / 1000).Then(std::move(end));
    }
};

// Waits for a routine of the host service.
class RoutineSaveRequestBatcher final : public SaveRequestBatcher {
    void BeginBatch(float seconds, std::function<void()> end) override
    {
        Core::StagehandHost()->InvokeAfterRealtime(std::move(end), std::max(seconds, 0.0f));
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
