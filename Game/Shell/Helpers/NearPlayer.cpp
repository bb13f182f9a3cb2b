/*
 * Scales, switches or destroys objects by their distance to the player. Each component checks that
 * there is a player before it measures, because the shared distance function reads the instance
 * unchecked.
 */
#include "Game/Shell/Helpers/NearPlayer.h"

#include "Engine/Types/Types.h"
#include "Game/Shell/Character/Player.h"

namespace {

float DistanceToPlayer(const SceneObject& object)
{
    return Distance(object.Position(), Player::Instance->Object().Position());
}

} // namespace

void ScaleOnProximity::OnUpdate()
{
    if (!Player::Instance || triggerDistance <= 0)
        return;
    // The guard above keeps this from dividing by zero. At 5 metres of 20 the nearness is 0.75,
    // which with a targetScale of 0.5 gives 0.625 of the original scale.
    const float nearness = 1 - DistanceToPlayer(Object()) / triggerDistance;
    Object().SetLocalScale(Engine::Lerp(originalScale, originalScale * targetScale, nearness));
}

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
    // One object per turn, with turns spaced by the length of the list: four objects are looked at
    // a quarter of a second apart.
    nextTime = Clock::Time() + 1.0 / static_cast<double>(objects.size());
    next = (next + 1) % objects.size();
    const Ref<SceneObject> object = objects[next];
    // The list still holds children that are switched off, which is how they are found and
    // switched on again.
    if (object && object->Parent() == &Object())
        object->SetActive(DistanceToPlayer(*object) < distance);
}

void DestroyByDistance::Check()
{
    if (Player::Instance && DistanceToPlayer(Object()) > distance)
        Destroy(&Object());
}

void DescribeNearPlayer(Engine::Types& types)
{
    types.Add<ScaleOnProximity>("ScaleOnProximity")
        .Base<Component>()
        .Field("triggerDistance", &ScaleOnProximity::triggerDistance)
        .Field("targetScale", &ScaleOnProximity::targetScale);
    types.Add<DynamicActivator>("DynamicActivator")
        .Base<Component>()
        .Field("objects", &DynamicActivator::objects)
        .Field("distance", &DynamicActivator::distance)
        .Field("getAllChildren", &DynamicActivator::getAllChildren);
    types.Add<DestroyByDistance>("DestroyByDistance").Base<Component>().Field("distance", &DestroyByDistance::distance);
}
