/*
 * Finds a renderer and its material on waking, then shifts the texture offset each frame; without
 * a renderer or material it does nothing.
 */
#include "Game/Missions/Cargo/Shredder/ConveyorBeltAnimation.h"

#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"

void ConveyorBeltAnimation::OnWake()
{
    if (!rend)
        rend = Object().GetComponent<Renderer>();
    mat = rend ? rend->OwnMaterial(0) : nullptr;
}

void ConveyorBeltAnimation::OnUpdate()
{
    if (!mat)
        return;
    const Vector2 offset = mat->TextureOffset("_MainTex") + speed * Clock::FrameTime();
    // Wrapping keeps the offset from growing without end: 0.995 plus a step of 0.01 becomes 0.005,
    // which looks the same on a repeating texture.
    mat->SetTextureOffset("_MainTex", {Repeat(offset.x, 1), Repeat(offset.y, 1)});
}

void DescribeConveyorBeltAnimation(Engine::Types& types)
{
    types.Add<ConveyorBeltAnimation>("ConveyorBeltAnimation")
        .Base<Component>()
        .Field("rend", &ConveyorBeltAnimation::rend)
        .Field("speed", &ConveyorBeltAnimation::speed);
}
