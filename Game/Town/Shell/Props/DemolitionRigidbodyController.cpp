/*
 * Switches a prop between a held, kinematic body and a loose one. ActivateRigidBody frees it and
 * hands a smaller step to the related props, which are searched for at the start unless the list
 * is already filled. RestartComponent puts it back under the parent and in the pose kept on
 * waking. If the prop is set to return, a routine waits for it to come loose, lets it lie, and
 * calls RestartComponent once the player is far off.
 */
#include "Game/Town/Shell/Props/DemolitionRigidbodyController.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Extensions/ComponentExtensions.h"
#include "Game/Town/Shell/Props/DemolitionRigidbodyActivator.h"
#include "Game/Town/Shell/Props/HeldBody.h"

#include <algorithm>

namespace {

constexpr float CarriedHeight = 0.3f; // A neighbour so much higher rests on the prop.
constexpr float GraceSeconds = 90;
constexpr float UnseenDistance = 70;

} // namespace

RigidBody& DemolitionRigidbodyController::Rigid()
{
    // Asking for the body adds a kinematic one where there is none, so even IsFixed can change the
    // object.
    if (!rigid)
        rigid = HeldBodyOf(Object());
    return *rigid;
}

bool DemolitionRigidbodyController::IsFixed()
{
    return Rigid().IsKinematic();
}

void DemolitionRigidbodyController::OnWake()
{
    // Kept now, because LetGo takes the object from its parent and physics then moves it.
    parentTransform = Object().Parent();
    initialPosition = Object().LocalPosition();
    initialRotation = Object().LocalRotation();
    initialScale = Object().LocalScale();
}

void DemolitionRigidbodyController::OnEnabled()
{
    // The check keeps a second routine from starting when the prop is switched on again while the
    // first still runs.
    if (restartComponentAfterTime && !returning.IsRunning())
        returning = StartRoutine(ReturnWhenUnseen());
}

void DemolitionRigidbodyController::OnStart()
{
    if (relatedKinematics.empty())
        CalculateRelatedKinematics();
}

void DemolitionRigidbodyController::CalculateRelatedKinematics()
{
    // A reach of 1 searches within half the diagonal of this prop's own collider. The result
    // replaces whatever was in the list.
    relatedKinematics = FixedNeighborsOf(*this, 1);
}

// NOLINTNEXTLINE(misc-no-recursion): no deeper than the step.
void DemolitionRigidbodyController::ActivateRigidBody(int demolishStep, bool activateNeighbors, bool addActivator)
{
    // Props may list each other. One that is loose already stops here, so its event is not raised
    // twice for one fall.
    if (demolishStep <= 0 || !IsFixed())
        return;
    LetGo(Rigid());
    Rigid().SetDrawnPose(Engine::Interpolation::Interpolate);
    if (mass > 0)
        Rigid().SetMass(mass);
    for (const auto& other : relatedKinematics) {
        if (!activateNeighbors || !other)
            continue;
        const bool isCarried = other->Object().Position().y - Object().Position().y > CarriedHeight;
        // With step 2 this prop falls and its neighbours get step 1: they fall too, but theirs get
        // 0 and stay. A neighbour 0.5 higher may pass the fall on while steps remain; one 0.2
        // higher falls without doing so.
        other->ActivateRigidBody(demolishStep - 1, isCarried, false);
    }
    if (addActivator)
        ComponentExtensions::GetOrAddComponent<DemolitionRigidbodyActivator>(Object());
    OnActivationRigidbodyEvent.Raise();
}

bool DemolitionRigidbodyController::AreKinematicNeighbors() const
{
    // Gives false for an empty list, so CheckFreeNeighbors also frees a related prop that has no
    // relations of its own.
    return std::ranges::any_of(
        relatedKinematics, [this](const auto& other) { return other && other.Get() != this && other->IsFixed(); });
}

void DemolitionRigidbodyController::CheckFreeNeighbors()
{
    for (const auto& other : relatedKinematics) {
        // Goes by the other prop's list, not by this one's. While this prop is still fixed, those
        // that list it stay up.
        if (other && other.Get() != this && !other->AreKinematicNeighbors())
            other->ActivateRigidBody(1, true, false);
    }
}

void DemolitionRigidbodyController::RestartComponent()
{
    Rigid().SetVelocity({});
    Rigid().SetAngularVelocity({});
    Rigid().SetKinematic(true);
    Rigid().SetDrawnPose(Engine::Interpolation::None);
    // The parent comes first, since the local values below were taken under it.
    Object().SetParent(parentTransform.Get());
    Object().SetLocalPosition(initialPosition);
    Object().SetLocalRotation(initialRotation);
    Object().SetLocalScale(initialScale);
}

Routine DemolitionRigidbodyController::ReturnWhenUnseen()
{
    const auto poll = [] { return Seconds(Random::Range(1.0f, 3.0f)); };
    const auto isUnseen = [this] {
        // Only distance counts, not the view. Without a player the prop is not taken as unseen and
        // stays where it lies.
        return Player::Instance
            && (Player::Instance->Object().Position() - Object().Position()).Length() > UnseenDistance;
    };
    co_await Seconds(GraceSeconds);
    while (true) {
        // The reference is tested first, because IsFixed would give a body to a prop that has
        // needed none so far.
        while (!rigid || IsFixed())
            co_await poll();
        // Counts from when the routine notices the fall, so a prop lies for at least 90 seconds
        // before the distance is looked at.
        co_await Seconds(GraceSeconds);
        while (!isUnseen())
            co_await poll();
        RestartComponent();
    }
}

void DescribeDemolitionRigidbodyController(Engine::Types& types)
{
    using Prop = DemolitionRigidbodyController;
    types.Add<Prop>("DemolitionRigidbodyController")
        .Base<Component>()
        .Field("OnActivationRigidbodyEvent", &Prop::OnActivationRigidbodyEvent)
        .Field("relatedKinematics", &Prop::relatedKinematics)
        .Field("mass", &Prop::mass)
        .Field("restartComponentAfterTime", &Prop::restartComponentAfterTime)
        .Operation("RestartComponent", &Prop::RestartComponent)
        .Operation("CheckFreeNeighbors", &Prop::CheckFreeNeighbors)
        .Operation("CalculateRelatedKinematics", &Prop::CalculateRelatedKinematics);
}
