/*
 * Enters the label, button, toggle, slider and input field into the type registry when
 * DescribeControls is called.
 */
#include "Engine/Types/Describe.h"

namespace Halvern {
namespace UI {

static void DescribeAll(Engine::Types& types)
{
    DESCRIBE(Label);
    DESCRIBE(Button);
    DESCRIBE(Toggle);
    DESCRIBE(Slider);
    DESCRIBE(InputField);
}

} // namespace UI

void DescribeControls(Engine::Types& types)
{
    UI::DescribeAll(types);
}

} // namespace Halvern
