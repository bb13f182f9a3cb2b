/*
 * Scrolls a texture along its second axis by the forward speed of a rigid body, measured anew in
 * each frame. OnWake finds the renderer and, if need be, the body; without either OnUpdate does
 * nothing.
 */
#include "Game/Town/Vehicles/MovingParts/TrackTilingAnimator.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"

void TrackTilingAnimator::OnWake()
{
    renderer = Object().GetComponent<Renderer>();
    if (!vehicleRigidbody)
        vehicleRigidbody = Object().GetComponentInParents<RigidBody>();
}

void TrackTilingAnimator::OnUpdate()
{
    if (!vehicleRigidbody || !renderer)
        return;
    // At the track's own place, so that the two run against each other in a turn on the spot.
    const float speed = Dot(vehicleRigidbody->VelocityAt(Object().Position()), Object().Forward());
    // At a standstill no material is asked for and the offset stays as it is.
    Material* material = speed != 0 ? renderer->OwnMaterial(static_cast<std::size_t>(usedMaterialIndex)) : nullptr;
    if (!material)
        return;
    // Wrapped at 1, so the offset does not grow on a long drive. At 2 m/s, a multiplier of 0.1 and
    // a frame of 0.02 s it moves by 0.004.
    currentYOffset =
        Repeat(currentYOffset + (invertDirection ? -speed : speed) * scrollMultiplier * Clock::FrameTime(), 1);
    material->SetTextureOffset(texturePropertyName, {material->TextureOffset(texturePropertyName).x, currentYOffset});
}

void DescribeTrackTilingAnimator(Engine::Types& types)
{
    types.Add<TrackTilingAnimator>("TrackTilingAnimator")
        .Base<Component>()
        .Field("vehicleRigidbody", &TrackTilingAnimator::vehicleRigidbody)
        .Field("scrollMultiplier", &TrackTilingAnimator::scrollMultiplier)
        .Field("invertDirection", &TrackTilingAnimator::invertDirection)
        .Field("texturePropertyName", &TrackTilingAnimator::texturePropertyName)
        .Field("usedMaterialIndex", &TrackTilingAnimator::usedMaterialIndex);
}
