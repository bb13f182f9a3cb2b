/*
 * Adds sight and sound to a BulldozerObject on the same object by listening to its two events. A
 * hit clones the bursts; a loosened body gets a sound, a push and, if it is the last, a spin.
 */
#include "Game/Missions/Ground/BulldozingEffects.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Ground/BulldozerObject.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

namespace {

constexpr float ThrowSpeed = 3;       // Metres a second.
constexpr float HearingDistance = 12; // Metres within which it is at its loudest.

} // namespace

void BulldozingEffects::OnWake()
{
    if (auto* object = Object().GetComponent<BulldozerObject>()) {
        Listen(object->onHit, [this] { ShowHit(); });
        Listen(object->onLoosened, [this](RigidBody& body) { Throw(body); });
    }
}

void BulldozingEffects::ShowHit() const
{
    for (const auto& burst : bursts)
        Clone(*burst, Object().ToWorld(burst->LocalPosition()), burst->LocalRotation());
}

void BulldozingEffects::Throw(RigidBody& body) const
{
    // The object's own body is freed last, so it marks the final fall.
    const bool isLast = &body.Object() == &Object();
    if (const auto& sound = isLast ? crash : crack)
        AudioSource::PlayAt(*sound, Object().Position()).nearDistance = HearingDistance;

    const auto& machine = VehicleDriver::CurrentVehicleDriver();
    Vector3 away =
        isLast && machine ? Object().Position() - machine->Object().Position() : body.Position() - Object().Position();
    // Flattened before normalizing, so a difference in height takes nothing from the sideways
    // speed.
    away.y = 0;
    away = away.Normalized();
    // A part flies out at 3 metres a second and up at 1.8; the last one is only pushed sideways.
    body.SetVelocity((away + Vector3::Up() * (isLast ? 0.0f : 0.6f)) * ThrowSpeed);
    if (isLast)
        body.SetAngularVelocity(Cross(Vector3::Up(), away) * toppling);
}

void DescribeBulldozingEffects(Engine::Types& types)
{
    types.Add<BulldozingEffects>("BulldozingEffects")
        .Base<Component>()
        .Field("bursts", &BulldozingEffects::bursts)
        .Field("crack", &BulldozingEffects::crack)
        .Field("crash", &BulldozingEffects::crash)
        .Field("toppling", &BulldozingEffects::toppling);
}
