/*
 * Registers the types of the predefined windows and of the message dialog's content with the
 * engine, through one public function.
 */
#include "Engine/Types/Describe.h"

namespace Halvern::UI {
namespace PredefinedWindows {

static void DescribeAll(Engine::Types& types)
{
    DESCRIBE(ActivityWindow);
    DESCRIBE(LoadingWindow);
    DESCRIBE(MessageDialogContent);
    DESCRIBE(MessageDialogWindow);
}

} // namespace PredefinedWindows

void DescribePredefinedWindows(Engine::Types& types)
{
    PredefinedWindows::DescribeAll(types);
}

} // namespace Halvern::UI
