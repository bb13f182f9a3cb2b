#include "UI/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Effects {
void DescribeEffects(Engine::Types& types);
}
namespace UI {
void DescribeWindows(Engine::Types& types);
void DescribeCanvases(Engine::Types& types);
void DescribeService(Engine::Types& types);
} // namespace UI

void DescribeUI(Engine::Types& types)
{
    types.SetModule("UI");
    DESCRIBE(Localization);
    DESCRIBE(Controls);
    Effects::DescribeEffects(types);
    UI::DescribeWindows(types);
    UI::DescribeCanvases(types);
    UI::DescribeService(types);
}

} // namespace Halvern
