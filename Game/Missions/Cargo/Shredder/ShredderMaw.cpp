/*
 * Switches off the collider of a cargo piece that enters and plays the chips at that spot.
 */
#include "Game/Missions/Cargo/Shredder/ShredderMaw.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Cargo/TransportingMaterial.h"

void ShredderMaw::OnTriggerEnter(Collider& other)
{
    // The component must sit on the collider's own object; anything else keeps its collider.
    if (!other.Object().GetComponent<TransportingMaterial>())
        return;
    other.SetEnabled(false);
    if (!chips)
        return;
    // One emitter serves all pieces, so it is moved before it plays.
    chips->Object().SetPosition(other.Object().Position());
    chips->Play();
}

void DescribeShredderMaw(Engine::Types& types)
{
    types.Add<ShredderMaw>("ShredderMaw").Base<Component>().Field("chips", &ShredderMaw::chips);
}
