/*
 * Sets an obstacle up like any BulldozerObject, then makes the body on its own object kinematic,
 * since the base reaches only objects with a mesh.
 */
#include "Game/Missions/Ground/BulldozerObstacleDemoliton.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"

void BulldozerObstacleDemoliton::Configure(float time)
{
    BulldozerObject::Configure(time);
    if (auto* body = Object().GetComponent<RigidBody>())
        body->SetKinematic(true);
}

void DescribeBulldozerObstacleDemoliton(Engine::Types& types)
{
    types.Add<BulldozerObstacleDemoliton>("BulldozerObstacleDemoliton").Base<BulldozerObject>();
}
