#include "Engine/Types/Types.h"

namespace Engine {

void DescribePhysics(Types&) { }

} // namespace Engine
