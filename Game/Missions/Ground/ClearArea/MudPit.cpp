/*
 * Answers a target zone's arrival event with splashes and a sound, then puts a clone in the part's
 * place and rolls it to rest. Without a template it stops after the sound, and the part is left as
 * it is.
 */
#include "Game/Missions/Ground/ClearArea/MudPit.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Base/Random.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaTargetZone.h"

namespace {

constexpr float RollingSeconds = 2.2f;
constexpr float RollingDegrees = 150;
constexpr float RestHeight = 0.1f;         // Metres above the ground, of the middle.
constexpr Vector2 RestDepths{-0.3f, 2.4f}; // Along the way into the pit, from this object.

} // namespace

void MudPit::OnWake()
{
    if (zone)
        Listen(zone->onPartArrived, [this](SceneObject& part) { TakeIn(part); });
}

void MudPit::TakeIn(SceneObject& part) const
{
    for (const auto& splash : splashes) {
        splash->Object().SetPosition(part.Position());
        splash->Play();
    }
    if (sound)
        sound->Play();
    if (!sunken)
        return;
    SceneObject& stone = Clone(*sunken, part.Position(), part.Rotation(), &Object());
    stone.SetLocalScale(part.LocalScale());
    part.SetActive(false); // It goes with its job, and the stone stays.
    // Read from the clone, which hangs below this object, so the path is in the pit's space. Only
    // x and the height change; z is kept.
    const Vector3 from = stone.LocalPosition();
    const Vector3 to{Random::Range(RestDepths.x, RestDepths.y), RestHeight, from.z};
    // At a share of 0.5 the stone is halfway and turned by -75 degrees. The turn is multiplied
    // from the left, so it goes about the pit's z axis however the part lay.
    Tween::Start(stone, 0, {{1, RollingSeconds}}, [&stone, from, to, turned = stone.LocalRotation()](float share) {
        stone.SetLocalPosition(Lerp(from, to, share));
        stone.SetLocalRotation(Quaternion::Euler(0, 0, -RollingDegrees * share) * turned);
    });
}

void DescribeMudPit(Engine::Types& types)
{
    types.Add<MudPit>("MudPit")
        .Base<Component>()
        .Field("zone", &MudPit::zone)
        .Field("splashes", &MudPit::splashes)
        .Field("sound", &MudPit::sound)
        .Field("sunken", &MudPit::sunken);
}
