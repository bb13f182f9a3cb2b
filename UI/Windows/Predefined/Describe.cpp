#include "Engine/Types/Describe.h"

namespace Halvern::UI {
namespace PredefinedWindows {

static void DescribeAll(Engine::Types& types)
{
    DESCRIBE(ActivityWindow);
    DESCRIBE(LoadingWindow);
}

} // namespace PredefinedWindows

void DescribePredefinedWindows(Engine::Types& types)
{
    PredefinedWindows::DescribeAll(types);
}

} // namespace Halvern::UI
