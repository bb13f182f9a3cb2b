#include "Engine/Types/Types.h"

namespace Engine {

void DescribeCanvas(Types&) { }

} // namespace Engine
