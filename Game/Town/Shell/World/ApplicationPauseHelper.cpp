/*
 * Keeps one paused state for the current world and tells listeners when it changes. Both callbacks
 * of the engine end in SetPauseState.
 */
#include "Game/Town/Shell/World/ApplicationPauseHelper.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

namespace {

struct Statics {
    bool isApplicationPaused = false;
    Event<bool> applicationPausedEvent;
};

Statics& TheStatics()
{
    return World::Current().Room<Statics>();
}

} // namespace

bool& ApplicationPauseHelper::IsApplicationPaused()
{
    return TheStatics().isApplicationPaused;
}

Event<bool>& ApplicationPauseHelper::ApplicationPausedEvent()
{
    return TheStatics().applicationPausedEvent;
}

void ApplicationPauseHelper::SetPauseState(bool isPaused)
{
    // Losing the focus and then being paused raises the event once, not twice.
    if (isPaused == IsApplicationPaused())
        return;
    // Stored before the event, so listeners that ask already read the new state.
    IsApplicationPaused() = isPaused;
    ApplicationPausedEvent().Raise(isPaused);
}

void DescribeApplicationPauseHelper(Engine::Types& types)
{
    types.Add<ApplicationPauseHelper>("ApplicationPauseHelper").Base<Component>();
}
