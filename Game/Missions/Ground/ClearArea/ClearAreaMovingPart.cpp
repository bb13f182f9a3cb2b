/*
 * Passes the force of tool blows on a pushable part to the controller above it, sounds hard
 * contacts, and takes the part out of the world once it is cleared. The controller is looked up on
 * waking and read at each blow. Clearing ends the reports at once, while the object goes later.
 */
#include "Game/Missions/Ground/ClearArea/ClearAreaMovingPart.h"

#include "Engine/Physics/Contact.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Sounds.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"

void ClearAreaMovingPart::OnWake()
{
    parentController = Object().GetComponentInParents<ClearAreaController>(true);
}

// The shovel and the other parts knock at it, and it at them.
void ClearAreaMovingPart::OnContactBegin(const Contact& contact)
{
    constexpr float hardKnock = 1;     // Metres a second.
    constexpr double soundEvery = 0.8; // Seconds.
    // A knock at 10.0 s silences those before 10.8 s. Refused contacts leave lastKnock alone, so
    // they do not prolong the silence.
    if (!contact.otherBody || Clock::Time() < lastKnock + soundEvery || contact.ImpactSpeed() < hardKnock)
        return;
    lastKnock = Clock::Time();
    PlaySound("default_hit", &Object());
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
    // The part stays active for 4 more seconds, in which blows can still land; the flag keeps them
    // from the controller.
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
