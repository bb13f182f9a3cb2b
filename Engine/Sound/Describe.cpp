#include "Engine/Types/Types.h"

namespace Engine {

void DescribeSound(Types&) { }

} // namespace Engine
