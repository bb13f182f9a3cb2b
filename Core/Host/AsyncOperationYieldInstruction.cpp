/*
 * Wraps a scene operation so that a waiting routine can poll it through IsDone, which also reports
 * progress on the way. The two functions at the end start a load or unload and wrap it.
 */
#include "Core/Host/AsyncOperationYieldInstruction.h"

#include "Core/Logging/Log.h"

#include <utility>

namespace Halvern {

AsyncOperationYieldInstruction::AsyncOperationYieldInstruction(std::shared_ptr<Engine::SceneOperation> operation)
    : asyncOperation(std::move(operation))
{
    if (!asyncOperation)
        Log::Error("AsyncOperation that is assigned in the constructor is null. This is not supported.");
}

bool AsyncOperationYieldInstruction::IsDone() const
{
    if (!asyncOperation) {
        Log::Error("AsyncOperation has to be set in the constructor of the AsyncOperationYieldInstruction.");
        // Done, so that a routine waiting for nothing is not held up forever.
        return true;
    }
    // The new value is stored before the event: from 0.3 to 0.5 raises 0.5 once, and a first 0
    // raises nothing.
    if (std::exchange(lastCheckedProgress, Progress()) != Progress())
        ProgressChangedTo.Raise(Progress());
    return asyncOperation->IsDone();
}

std::shared_ptr<AsyncOperationYieldInstruction> WaitForSceneLoad(std::string_view sceneName, Engine::LoadMode loadMode)
{
    return std::make_shared<AsyncOperationYieldInstruction>(Engine::Scenes::LoadOverFrames(sceneName, loadMode));
}

std::shared_ptr<AsyncOperationYieldInstruction> WaitForSceneUnload(std::string_view sceneName)
{
    return std::make_shared<AsyncOperationYieldInstruction>(Engine::Scenes::Unload(sceneName));
}

} // namespace Halvern
