#include "TesterGUI/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeTesterGUI(Engine::Types& types)
{
    types.SetModule("TesterGUI");
}

} // namespace Halvern
