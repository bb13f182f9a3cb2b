/*
 * Spreads the distance checks over time: an update that is due takes the next object in turn and
 * switches it on or off.
 */
#include "Game/Town/Shell/Proximity/DynamicActivator.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/Player.h"

void DynamicActivator::OnStart()
{
    if (!getAllChildren)
        return;
    objects.clear();
    for (int i = 0; i < Object().ChildCount(); i++)
        objects.emplace_back(Object().Child(i));
}

void DynamicActivator::OnUpdate()
{
    if (objects.empty() || !Player::Instance || Clock::Time() < nextTime)
        return;
    // With 20 objects the wait is 0.05 seconds, so a round takes about a second. With more objects
    // than frames in a second it takes longer, as an update checks one at most.
    nextTime = Clock::Time() + 1.0 / static_cast<double>(objects.size());
    next = (next + 1) % objects.size();
    const Ref<SceneObject> object = objects[next];
    if (object && object->Parent() == &Object())
        object->SetActive(Distance(object->Position(), Player::Instance->Object().Position()) < distance);
}

void DescribeDynamicActivator(Engine::Types& types)
{
    types.Add<DynamicActivator>("DynamicActivator")
        .Base<Component>()
        .Field("objects", &DynamicActivator::objects)
        .Field("distance", &DynamicActivator::distance)
        .Field("getAllChildren", &DynamicActivator::getAllChildren);
}
