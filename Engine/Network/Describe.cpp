/*
 * Registers the networking component types in the given Types, one DESCRIBE line for each.
 */
#include "Engine/Types/Describe.h"

namespace Engine {

void DescribeNetwork(Types& types)
{
    DESCRIBE(NetworkIdentity);
    DESCRIBE(NetworkBehaviour);
    DESCRIBE(NetworkTransform);
    DESCRIBE(NetworkAuthenticator);
    DESCRIBE(InterestManagement);
    DESCRIBE(NetworkManager);
}

} // namespace Engine
