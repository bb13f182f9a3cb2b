/*
 * Declares the single call that describes the types of RemoteConfig.
 */
#pragma once

namespace Engine {
class Types;
}

namespace Halvern {

void DescribeRemoteConfig(Engine::Types& types);

} // namespace Halvern
