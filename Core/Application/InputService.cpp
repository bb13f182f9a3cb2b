/*
 * Switches the engine's pointer according to the configuration when the service starts, and off
 * again when it ends. hasEventSystem remembers whether this service switched it on, and both the
 * getter and the shutdown go by it.
 */
#include "Core/Application/InputService.h"

#include "Core/Configuration/Config.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Types/Types.h"

namespace Halvern::Input {

struct InputConfig final : ConfigNode {
    static constexpr const char* ConfigKey = "inputConfig";

    bool createEventSystem = true;
};

void InputService::Initialize()
{
    hasEventSystem = Core::Config().GetConfigNode<InputConfig>()->createEventSystem;
    // Called for false as well: the pointer is then switched off here, not left as it was.
    Engine::Pointer::SetEnabled(hasEventSystem);
}

void InputService::Deinitialize()
{
    // Leaves the pointer alone when the configuration gave it to the game. The exchange also makes
    // a second call do nothing.
    if (std::exchange(hasEventSystem, false))
        Engine::Pointer::SetEnabled(false);
}

} // namespace Halvern::Input

namespace Halvern {

void DescribeInputService(Engine::Types& types)
{
    types.Add<Input::InputConfig>("Halvern.Input.InputConfig")
        .Base<ConfigNode>()
        .Field("createEventSystem", &Input::InputConfig::createEventSystem);
    types.Add<Input::InputService>("Halvern.Input.InputService")
        .Base<Input::IInputService>()
        .With(RequiredServices<>())
        .With(InitializeAfterServices<Logging::ILoggerConfiguratorService>());
}

} // namespace Halvern
