/*
 * Raises the pause event only when the state changes, after storing it, so listeners already read
 * the new value.
 */
#include "Game/Shell/World/ApplicationPauseHelper.h"

#include "Engine/Types/Types.h"

void ApplicationPauseHelper::SetPauseState(bool isPaused)
{
    if (isPaused == IsApplicationPaused)
        return;
    IsApplicationPaused = isPaused;
    ApplicationPausedEvent.Raise(isPaused);
}

void DescribeApplicationPauseHelper(Engine::Types& types)
{
    types.Add<ApplicationPauseHelper>("ApplicationPauseHelper").Base<Component>();
}
