/*
 * Decides when a held part comes loose, and spreads the fall to the parts related to it. A contact
 * first gives the part a body if it is set to get one; then IsHitHard judges the other object. A
 * hard hit calls ActivateRigidBody, which works through a growing list and calls Fall on each
 * part. Whether a part has fallen is read from its body's kinematic flag alone, so whatever
 * changes that flag also changes whether the part can fall.
 */
#include "Game/Town/Shell/Props/KinematicRigidbodyController.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Base/Sounds.h"
#include "Game/Town/Shell/Props/DemolitionRigidbodyActivator.h"
#include "Game/Town/Shell/Props/KinematicRigidbodyActivator.h"

RigidBody* KinematicRigidbodyController::Rigid() const
{
    // Looked up on each call, since the body may be added late or be gone again.
    return Object().GetComponent<RigidBody>();
}

void KinematicRigidbodyController::OnStart()
{
    if (onStartDisableKinematicTime > 0)
        StartRoutine(Settle());
}

Routine KinematicRigidbodyController::Settle()
{
    co_await EndOfFrame();
    if (!Rigid())
        co_return;
    // While it settles the part counts as loose: Fall returns false, and a hit then does not
    // spread.
    Rigid()->SetKinematic(false);
    co_await Seconds(onStartDisableKinematicTime);
    // Asked for again, because the body may have been removed during the wait.
    if (Rigid())
        Rigid()->SetKinematic(true);
}

void KinematicRigidbodyController::OnContactBegin(const Contact& contact)
{
    if (!useOnCollisionEnter)
        return;
    // Comes before the judgement: the mass test and Fall both need a body, so without it the first
    // hit could not free the part.
    AddRigidbody();
    if (IsHitHard(contact))
        ActivateRigidBody();
}

bool KinematicRigidbodyController::IsHitHard(const Contact& contact) const
{
    const SceneObject& other = *contact.otherObject;
    // Any one of these is enough, whatever the mass.
    if (other.HasTag(GameTags::Wheel) || other.HasTag(GameTags::Vehicle) || other.Layer() == GameLayers::Vehicle
        || activateLayerMask.Has(other.Layer()) || other.GetComponent<DemolitionRigidbodyActivator>())
        return true;
    // Falling parts must be at least as heavy as this one: against a part of 10 kg, one of 10
    // frees it and one of 9 does not.
    return other.GetComponent<KinematicRigidbodyActivator>() && contact.otherBody && Rigid()
        && contact.otherBody->Mass() >= Rigid()->Mass();
}

void KinematicRigidbodyController::AddRigidbody()
{
    if (!addRigidbody || Rigid())
        return;
    auto& body = Object().AddComponent<RigidBody>();
    body.SetKinematic(true);
    body.SetMass(10);
    body.SetDrawnPose(Engine::Interpolation::Interpolate);
}

void KinematicRigidbodyController::ActivateRigidBody()
{
    // A list in place of a call in a call: a building has hundreds of parts.
    std::vector<Ref<KinematicRigidbodyController>> falling{this};
    for (std::size_t i = 0; i < falling.size(); i++) {
        // A copy and an index, not a reference or an iterator, because the insert below may move
        // the list's storage.
        const Ref<KinematicRigidbodyController> part = falling[i];
        // If A and B list each other, the list grows from A to A, B and then A, B, A. The second A
        // has fallen already and adds nothing, so the loop ends. The part is tested again after
        // Fall because its event may have destroyed it.
        if (part && part->Fall() && part)
            falling.insert(falling.end(), part->relatedKinematics.begin(), part->relatedKinematics.end());
    }
}

bool KinematicRigidbodyController::Fall()
{
    RigidBody* body = Rigid();
    // A part without a body ends the spread here, as its related parts are not added.
    if (!body || !body->IsKinematic())
        return false;
    // Done before the event is raised, so a listener that activates this part again finds it loose
    // and nothing repeats.
    body->SetKinematic(false);
    if (unparent)
        Object().SetParent(nullptr);
    // With this activator the falling part can free others that it meets, beyond those in
    // relatedKinematics.
    if (addKinematicRigidbodyActivator && Random::Value() <= propabilityAddKRA)
        Object().AddComponent<KinematicRigidbodyActivator>();
    for (const std::string& key : soundsKeysOnActivateRigidbody)
        PlaySound(key, &Object());
    OnActiveRigidBodyEvent.Raise();
    return true;
}

void DescribeKinematicRigidbodyController(Engine::Types& types)
{
    types.Add<KinematicRigidbodyController>("KinematicRigidbodyController")
        .Base<Component>()
        .Field("OnActiveRigidBodyEvent", &KinematicRigidbodyController::OnActiveRigidBodyEvent)
        .Field("relatedKinematics", &KinematicRigidbodyController::relatedKinematics)
        .Field("activateLayerMask", &KinematicRigidbodyController::activateLayerMask)
        .Field("useOnCollisionEnter", &KinematicRigidbodyController::useOnCollisionEnter)
        .Field("unparent", &KinematicRigidbodyController::unparent)
        .Field("addKinematicRigidbodyActivator", &KinematicRigidbodyController::addKinematicRigidbodyActivator)
        .Field("propabilityAddKRA", &KinematicRigidbodyController::propabilityAddKRA)
        .Field("soundsKeysOnActivateRigidbody", &KinematicRigidbodyController::soundsKeysOnActivateRigidbody)
        .Field("onStartDisableKinematicTime", &KinematicRigidbodyController::onStartDisableKinematicTime)
        .Field("addRigidbody", &KinematicRigidbodyController::addRigidbody)
        .Operation("AddRigidbody", &KinematicRigidbodyController::AddRigidbody)
        .Operation("ActivateRigidBody", &KinematicRigidbodyController::ActivateRigidBody);
}
