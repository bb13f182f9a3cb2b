/*
 * Raises OnEnableEvent from a routine 0.1 seconds after the object comes on, while OnDisableEvent
 * is raised at once, without a routine.
 */
#include "Game/Front/Tutorials/TutorialActivator.h"

#include "Engine/Types/Types.h"

Routine TutorialActivator::Announce()
{
    co_await Seconds(0.1);
    OnEnableEvent.Raise();
}

void DescribeTutorialActivator(Engine::Types& types)
{
    types.Add<TutorialActivator>("TutorialActivator")
        .Base<Component>()
        .Field("OnEnableEvent", &TutorialActivator::OnEnableEvent)
        .Field("OnDisableEvent", &TutorialActivator::OnDisableEvent);
}
