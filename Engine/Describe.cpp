/*
 * Registers the engine's types part by part. The module's name is set before the first of them,
 * and a new part needs its own line here.
 */
#include "Engine/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Engine {

void DescribeEngine(Types& types)
{
    types.SetModule("Vantor");
    DESCRIBE(Objects);
    DESCRIBE(Physics);
    DESCRIBE(Navigation);
    DESCRIBE(Animation);
    DESCRIBE(CameraRig);
    DESCRIBE(Render);
    DESCRIBE(VideoPlayer);
    DESCRIBE(Canvas);
    DESCRIBE(Sound);
    DESCRIBE(Input);
    DESCRIBE(Network);
    DESCRIBE(Bridge);
    DESCRIBE(ActivityStandIn);
    DESCRIBE(StandIns);
}

} // namespace Engine
