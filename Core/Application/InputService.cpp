#include "Core/Application/InputService.h"

#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"

namespace Halvern::Input {

// The first canvas opens the pointer.
void InputService::Initialize() { }

} // namespace Halvern::Input

namespace Halvern {

void DescribeInputService(Engine::Types& types)
{
    types.Add<Input::InputService>("Halvern.Input.InputService")
        .Base<Input::IInputService>()
        .With(RequiredServices<>())
        .With(InitializeAfterServices<Logging::ILoggerConfiguratorService>());
}

} // namespace Halvern
