#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Objects/Routine.h"
#include "Engine/Objects/Scene.h"

#include <memory>
#include <string_view>

namespace Halvern {

// Waits for a scene's load or unload and tells how far it has come.
//
//     auto load = WaitForSceneLoad("Town");
//     Listen(load->ProgressChangedTo, [this](float share) { bar->value = share; });
//     co_await load;
class AsyncOperationYieldInstruction {
public:
    // None is logged, and waits for nothing.
    explicit AsyncOperationYieldInstruction(std::shared_ptr<Engine::SceneOperation> asyncOperation);

    float Progress() const { return asyncOperation ? asyncOperation->Progress() : 0; }
    // Asking raises the event, when there is news.
    bool IsDone() const;

    mutable Engine::Event<float> ProgressChangedTo;

private:
    std::shared_ptr<Engine::SceneOperation> asyncOperation;
    mutable float lastCheckedProgress = 0;
};

std::shared_ptr<AsyncOperationYieldInstruction> WaitForSceneLoad(
    std::string_view sceneName, Engine::LoadMode loadMode = Engine::LoadMode::Single);
std::shared_ptr<AsyncOperationYieldInstruction> WaitForSceneUnload(std::string_view sceneName);

} // namespace Halvern
