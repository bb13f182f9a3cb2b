#include "Game/Missions/Ground/ClearArea/ClearAreaMovingPart.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"

void ClearAreaMovingPart::OnWake()
{
    parentController = Object().GetComponentInParents<ClearAreaController>(true);
}

void ClearAreaMovingPart::SetNewMass(float mass) const
{
    if (auto* body = Object().GetComponent<RigidBody>())
        body->SetMass(mass);
}

void ClearAreaMovingPart::HitByDemolitionTool(float force) const
{
    if (parentController && !isCleared)
        parentController->AreaIsClearing(force);
}

Blow ClearAreaMovingPart::TakeBlow(DemolitionVehicleController&, SceneObject&, float damage)
{
    HitByDemolitionTool(damage);
    return Blow::Pushed;
}

void ClearAreaMovingPart::Clear()
{
    isCleared = true;
    StartRoutine(DisablePart());
}

Routine ClearAreaMovingPart::DisablePart()
{
    co_await Seconds(4);
    Object().SetActive(false);
}

void DescribeClearAreaMovingPart(Engine::Types& types)
{
    types.Add<ClearAreaMovingPart>("ClearAreaMovingPart")
        .Base<Component>()
        .Operation("Clear", &ClearAreaMovingPart::Clear);
}
