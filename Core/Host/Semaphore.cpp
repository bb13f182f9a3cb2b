/*
 * Only the outer steps raise events: two raises and two releases lock once and unlock once.
 */
#include "Core/Host/Semaphore.h"

#include "Core/Exceptions/Exceptions.h"

namespace Halvern {

void Semaphore::Raise()
{
    if (value++ == 0)
        Locked.Raise();
}

void Semaphore::Release()
{
    if (value == 0)
        return Exceptions::Throw(std::logic_error("Semaphore exception: Value is 0 when trying to release"));
    if (--value == 0)
        Unlocked.Raise();
}

} // namespace Halvern
