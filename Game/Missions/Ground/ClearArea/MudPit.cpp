#include "Game/Missions/Ground/ClearArea/MudPit.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaTargetZone.h"

namespace {

// Metres and degrees a second.
constexpr float SlidingSpeed = 0.9f;
constexpr float SinkingSpeed = 0.8f;
constexpr float TurningSpeed = 35;

} // namespace

void MudPit::OnWake()
{
    if (zone)
        Listen(zone->onPartArrived, [this](SceneObject& part) { Swallow(part); });
}

void MudPit::Swallow(SceneObject& part) const
{
    for (const auto& splash : splashes) {
        splash->Object().SetPosition(part.Position());
        splash->Play();
    }
    if (sound)
        sound->Play();
    auto* body = part.GetComponent<RigidBody>();
    if (!body)
        return;
    part.GetComponent<Collider>()->SetEnabled(false);
    const Vector3 inwards = (Object().Position() - part.Position()).Normalized();
    body->SetUsesGravity(false);
    body->SetDamping(0);
    body->SetAngularDamping(0);
    body->SetVelocity(inwards * SlidingSpeed - Vector3::Up() * SinkingSpeed);
    body->SetAngularVelocity(Cross(Vector3::Up(), inwards) * TurningSpeed);
}

void DescribeMudPit(Engine::Types& types)
{
    types.Add<MudPit>("MudPit")
        .Base<Component>()
        .Field("zone", &MudPit::zone)
        .Field("splashes", &MudPit::splashes)
        .Field("sound", &MudPit::sound);
}
