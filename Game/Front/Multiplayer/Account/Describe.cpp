/*
 * Registers the components of the account screens in one call.
 */
#include "Engine/Types/Describe.h"

void DescribeAccount(Engine::Types& types)
{
    DESCRIBE(UIAuth);
    DESCRIBE(UIServerList);
}
