#include "Engine/Types/Types.h"

namespace Engine {

void DescribeNavigation(Types&) { }

} // namespace Engine
