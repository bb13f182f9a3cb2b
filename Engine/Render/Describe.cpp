#include "Engine/Types/Types.h"

namespace Engine {

void DescribeRender(Types&) { }

} // namespace Engine
