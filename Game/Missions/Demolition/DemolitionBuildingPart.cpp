/*
 * Takes one block of a building from held in place to rubble. Blows and requests to free it go to
 * its chunk, while ActivateRigidBody does the letting go: it releases the body, raises the event
 * and starts the shrinking, sinking and particles. Whether the part still holds is read from the
 * kinematic state of its body, so IsFixed also follows changes made elsewhere. The routines end by
 * deactivating the object, not by destroying it. One PartParticles of the current world limits the
 * effects of all parts together.
 */
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Demolition/DemolitionBuildingChunk.h"
#include "Game/Town/Shell/Placement/Spawn.h"
#include "Game/Town/Shell/Props/HeldBody.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float NeighborReach = 0.9f;
constexpr float ShrinkSeconds = 1;
constexpr float ShrinkSteps = 8;
constexpr float SecondsUntilHiding = 6;
constexpr float HidingSeconds = 4;
constexpr float ParticleChance = 0.3f;
constexpr double ParticleInterval = 1;

// Shared by the parts of all buildings.
struct PartParticles {
    PartParticles()
    {
        // The root is cut off, so a listed "Templates/Particles/Dust" is kept as "Particles/Dust",
        // which is what SpawnParticles hands to Resources::Load.
        constexpr std::string_view root = "Templates/";
        for (const std::string& path : Resources::List("Templates/Particles", ".json"))
            templates.push_back(path.substr(root.size()));
    }

    std::vector<std::string> templates;
    double lastParticleTime = 0;
};

// In a few steps, since physics builds a body anew for each size.
void Shrink(SceneObject& part, float share)
{
    // The step runs from 0 to 8 and is rounded up. With a share of 0.6, a step of 2.3 becomes 3,
    // and the scale is 1 - 0.4 * 3 / 8 = 0.85 of the size at the start.
    Tween::Start(part, 0, {{ShrinkSteps, ShrinkSeconds}}, [&part, share, full = part.LocalScale()](float step) {
        const Vector3 scale = full * Lerp(1.0f, share, std::ceil(step) / ShrinkSteps);
        if (scale != part.LocalScale())
            part.SetLocalScale(scale);
    });
}

} // namespace

RigidBody& DemolitionBuildingPart::Rigid()
{
    // Looked up at the first use and kept, so the callers need no set order.
    if (!rigid)
        rigid = HeldBodyOf(Object());
    return *rigid;
}

bool DemolitionBuildingPart::IsFixed()
{
    return Rigid().IsKinematic();
}

void DemolitionBuildingPart::InitializePart()
{
    Rigid().SetDetection(Engine::CollisionDetection::Discrete);
    Rigid().SetDrawnPose(Engine::Interpolation::None);
}

void DemolitionBuildingPart::CalculateNeighbors()
{
    neighboringParts = FixedNeighborsOf(*this, NeighborReach);
}

void DemolitionBuildingPart::Hit(DemolitionVehicleController* vehicle, float dmg)
{
    // A part without a chunk, or whose chunk has no building, drops the hit.
    if (demolitionChunk && demolitionChunk->building && demolitionChunk->building->IsDemolitionEnabled)
        demolitionChunk->Hit(*this, vehicle, dmg);
}

Blow DemolitionBuildingPart::TakeBlow(DemolitionVehicleController& tool, SceneObject&, float damage)
{
    // The answer depends only on whether the part still holds, not on whether Hit passes the
    // damage on.
    if (!IsFixed())
        return Blow::Missed;
    Hit(&tool, damage);
    return Blow::WornBuilding;
}

void DemolitionBuildingPart::Free()
{
    if (demolitionChunk)
        demolitionChunk->Free(*this);
}

void DemolitionBuildingPart::ActivateRigidBody()
{
    // A second call does nothing, and a part that is already loose raises no event.
    if (rigidBodyActivated || !IsFixed())
        return;
    rigidBodyActivated = true;
    LetGo(Rigid());
    // Solid for 6 seconds, then sinking for 4, so the object is deactivated after 10.
    if (destroyAfterActivation)
        StartRoutine(SinkAfter(SecondsUntilHiding, HidingSeconds));
    if (changeScaleOnActivation)
        Shrink(Object(), Random::Range(activationScaleRange.x, activationScaleRange.y));
    OnActivateRigidBodyEvent.Raise();
    SpawnParticles();
}

void DemolitionBuildingPart::HideWhenFree()
{
    // The flag is set in either case. On a part that still holds, ActivateRigidBody reads it later
    // and starts the routine there; the exchange keeps repeated calls from starting a second one.
    if (!std::exchange(destroyAfterActivation, true) && rigidBodyActivated && Object().IsActiveInTree())
        StartRoutine(SinkAfter(SecondsUntilHiding, HidingSeconds));
}

void DemolitionBuildingPart::DisablePart()
{
    if (!Object().IsActiveInTree())
        return;
    // Set for parts that stay visible too.
    isDisabledAnimation = true;
    if (!alwaysVisible)
        StartRoutine(LeapAndSink());
}

Routine DemolitionBuildingPart::SinkAfter(float solidSeconds, float sinkingSeconds)
{
    co_await Seconds(solidSeconds);
    // Without its collider the loose body falls through the ground.
    if (auto* collider = Object().GetComponent<Collider>())
        collider->SetEnabled(false);
    co_await Seconds(sinkingSeconds);
    Object().SetActive(false);
}

Routine DemolitionBuildingPart::LeapAndSink()
{
    constexpr float greatestSpeed = 5;
    // The random wait keeps parts that are disabled together from leaping all at once.
    co_await Seconds(Random::Value());
    // Let go directly rather than through ActivateRigidBody, so no event is raised and
    // rigidBodyActivated stays as it is.
    LetGo(Rigid());
    // An earlier SinkAfter may have switched the collider off.
    if (auto* collider = Object().GetComponent<Collider>())
        collider->SetEnabled(true);
    // The random vector is half as long as the upward one, so the leap leans at most 30 degrees
    // from upright and the sum is never zero.
    const Vector3 direction = (Vector3::Up() + Random::OnUnitSphere() * 0.5f).Normalized();
    Rigid().SetVelocity(Rigid().Velocity() + direction * (Random::Value() * greatestSpeed));
    co_await SinkAfter(3, 5);
}

void DemolitionBuildingPart::SpawnParticles() const
{
    auto& particles = World::Current().Room<PartParticles>();
    // The interval holds across all parts: after an effect at 12.4 seconds the next comes at 13.4
    // at the earliest, however many parts fall.
    if (Random::Value() > ParticleChance || Clock::Time() < particles.lastParticleTime + ParticleInterval)
        return;
    particles.lastParticleTime = Clock::Time();
    if (particles.templates.empty())
        return;
    if (const auto* effect = Resources::Load<SceneObject>(Random::Pick(particles.templates)))
        SpawnFor(*this, *effect, Object().Position() + Random::OnUnitSphere() * 0.5f);
}

float FixedShareOf(const std::vector<Ref<DemolitionBuildingPart>>& parts)
{
    // The missing parts stay in the divisor: of ten parts, two gone and three loose give 0.5.
    const auto fixed = std::ranges::count_if(parts, [](const auto& part) { return part && part->IsFixed(); });
    return parts.empty() ? 0 : static_cast<float>(fixed) / static_cast<float>(parts.size());
}

void DescribeDemolitionBuildingPart(Engine::Types& types)
{
    using Part = DemolitionBuildingPart;
    types.Add<Part>("DemolitionBuildingPart")
        .Base<Component>()
        .Field("OnActivateRigidBodyEvent", &Part::OnActivateRigidBodyEvent)
        .Field("destroyAfterActivation", &Part::destroyAfterActivation)
        .Field("changeScaleOnActivation", &Part::changeScaleOnActivation)
        .Field("activationScaleRange", &Part::activationScaleRange)
        .Field("alwaysVisible", &Part::alwaysVisible)
        .Operation("Free", &Part::Free)
        .Operation("DisablePart", &Part::DisablePart);
}
