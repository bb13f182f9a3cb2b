/*
 * Builds the steps of a building on waking and then watches them in each late update. Whenever the
 * next child has become visible, it is lifted and moved back down to its place with a puff of
 * dust.
 */
#include "Game/Missions/Construction/GrowingBuilding.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Grounds/Building.h"

namespace {

constexpr float DropHeight = 2;
constexpr float DropSeconds = 0.3f;

} // namespace

void GrowingBuilding::OnWake()
{
    if (building)
        building->Build();
}

void GrowingBuilding::OnLateUpdate()
{
    if (!building)
        return;
    const SceneObject& steps = building->Object();
    // Once the steps are switched off as a whole, the count starts again, and all of them drop
    // anew when shown.
    if (!steps.IsActive())
        shownSteps = 0;
    // Stops at the first hidden child, so steps must appear in child order. Several shown in one
    // frame all drop in it.
    while (shownSteps < steps.ChildCount() && steps.Child(shownSteps).IsActiveInTree())
        Drop(steps.Child(shownSteps++));
}

void GrowingBuilding::Drop(SceneObject& step)
{
    if (const auto* renderer = step.GetComponent<MeshRenderer>(); renderer && dust) {
        // Placed before the step is lifted, so the dust is where it will land.
        dust->Object().SetPosition(renderer->WorldBounds().center);
        dust->Play();
    }
    const Vector3 place = step.LocalPosition();
    step.SetLocalPosition(place + Vector3::Up() * DropHeight);
    Tween::Move(step, place, DropSeconds);
}

void DescribeGrowingBuilding(Engine::Types& types)
{
    types.Add<GrowingBuilding>("GrowingBuilding")
        .Base<Component>()
        .Field("building", &GrowingBuilding::building)
        .Field("dust", &GrowingBuilding::dust);
}
