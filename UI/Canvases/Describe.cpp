/*
 * Enters the safe area stretch into the type registry when DescribeCanvases is called.
 */
#include "Engine/Types/Describe.h"

namespace Halvern {
namespace UI {

static void DescribeAll(Engine::Types& types)
{
    DESCRIBE(SafeAreaStretch);
}

} // namespace UI

void DescribeCanvases(Engine::Types& types)
{
    UI::DescribeAll(types);
}

} // namespace Halvern
