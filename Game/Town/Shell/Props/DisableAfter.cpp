/*
 * Starts the switch-off timer afresh whenever the object is enabled.
 */
#include "Game/Town/Shell/Props/DisableAfter.h"

#include "Engine/Types/Types.h"

void DisableAfter::OnEnabled()
{
    // A call left over from an earlier enabling would switch the object off too soon.
    CancelCall(&DisableAfter::Disable);
    CallLater(&DisableAfter::Disable, disableTime);
}

void DescribeDisableAfter(Engine::Types& types)
{
    types.Add<DisableAfter>("DisableAfter").Base<Component>().Field("disableTime", &DisableAfter::disableTime);
}
