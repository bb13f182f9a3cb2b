#include "Core/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeCore(Engine::Types& types)
{
    types.SetModule("Core");
    DESCRIBE(Trees);
    DESCRIBE(Serialization);
    DESCRIBE(LoggerOutputs);
    DESCRIBE(LoggerConfigurator);
    DESCRIBE(Configuration);
    DESCRIBE(DiagnosticsConfig);
    DESCRIBE(Services);
    DESCRIBE(TesterGUIInterfaces);
    DESCRIBE(AdvertisementContracts);
    DESCRIBE(StagehandHostService);
    DESCRIBE(ActivityService);
    DESCRIBE(InputService);
    DESCRIBE(ModuleInfo);
    DESCRIBE(EventParameterComponent);
}

} // namespace Halvern
