#include "Engine/Types/Types.h"

namespace Engine {

void DescribeAnimation(Types&) { }

} // namespace Engine
