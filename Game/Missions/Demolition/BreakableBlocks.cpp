/*
 * On waking, the builder below the object is made to build at once; each child of the builder's
 * object then becomes a chunk and each grandchild a part. A listener on each part throws the block
 * out when its rigid body is activated and plays the effects there. The settings are written at
 * waking, so a later change of rubbleScale does not reach parts already made.
 */
#include "Game/Missions/Demolition/BreakableBlocks.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Demolition/DemolitionBuildingChunk.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"
#include "Game/Missions/Demolition/OreDeposit.h"
#include "Game/Town/Grounds/Building.h"
#include "Game/Town/Shell/Extensions/ComponentExtensions.h"

using ComponentExtensions::GetOrAddComponent;

namespace {

constexpr float InwardChance = 0.7f; // So the heap lies where the building stood.
constexpr float GreatestSpin = 240;  // Degrees a second.
constexpr float RollingDamping = 0.6f;

// The parent of the chunks; none without such a builder.
template<class Builder>
SceneObject* BuildWith(const SceneObject& site)
{
    auto* builder = site.GetComponentInChildren<Builder>(true);
    if (!builder)
        return nullptr;
    builder->Build();
    return &builder->Object();
}

} // namespace

void BreakableBlocks::OnWake()
{
    // A builder below would wake too late.
    const SceneObject* blocks = BuildWith<Building>(Object());
    if (!blocks)
        blocks = BuildWith<OreDeposit>(Object());
    for (int i = 0; blocks && i < blocks->ChildCount(); i++) {
        // A copy of a building that has woken has its components already.
        SceneObject& chunk = blocks->Child(i);
        GetOrAddComponent<DemolitionBuildingChunk>(chunk);
        for (int j = 0; j < chunk.ChildCount(); j++)
            MakeBreakable(chunk.Child(j));
    }
}

void BreakableBlocks::MakeBreakable(SceneObject& block)
{
    // A part that is there already is kept, and only the settings below are overwritten.
    auto& part = GetOrAddComponent<DemolitionBuildingPart>(block);
    part.changeScaleOnActivation = true;
    part.activationScaleRange = rubbleScale;
    part.Rigid().SetAngularDamping(RollingDamping);
    Listen(part.OnActivateRigidBodyEvent, [this, block = Ref(&block)] { Burst(*block); });
}

void BreakableBlocks::Burst(SceneObject& block)
{
    // Flattened, so the height of a block gives it no push up or down; that comes from the random
    // share alone.
    const Vector3 inwards = (Object().Position() - block.Position()).Flat().Normalized();
    // About 7 in 10 blocks are pushed inwards at full strength, the others outwards at 0.7 of it.
    // The random half unit keeps neighbours from flying alike.
    const Vector3 direction = inwards * (Random::Value() < InwardChance ? 1.0f : -0.7f) + Random::OnUnitSphere() * 0.5f;
    auto& body = *block.GetComponent<RigidBody>();
    body.SetVelocity(direction * (burstSpeed * Random::Range(0.4f, 1.0f)));
    body.SetAngularVelocity(Random::InsideUnitSphere() * GreatestSpin);
    for (const auto& effect : effects) {
        if (!effect)
            continue;
        // All blocks share these emitters, so each one is moved to the block before it plays.
        effect->Object().SetPosition(block.Position());
        effect->Play();
    }
}

void DescribeBreakableBlocks(Engine::Types& types)
{
    types.Add<BreakableBlocks>("BreakableBlocks")
        .Base<Component>()
        .Field("rubbleScale", &BreakableBlocks::rubbleScale)
        .Field("burstSpeed", &BreakableBlocks::burstSpeed)
        .Field("effects", &BreakableBlocks::effects);
}
