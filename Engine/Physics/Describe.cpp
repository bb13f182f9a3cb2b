/*
 * Registers the physics component classes with the given Types, one DESCRIBE line for each class
 * that it covers.
 */
#include "Engine/Types/Describe.h"

namespace Engine {

void DescribePhysics(Types& types)
{
    DESCRIBE(RigidBody);
    DESCRIBE(Collider);
    DESCRIBE(BoxCollider);
    DESCRIBE(SphereCollider);
    DESCRIBE(CapsuleCollider);
    DESCRIBE(MeshCollider);
    DESCRIBE(CharacterController);
    DESCRIBE(WheelCollider);
    DESCRIBE(RagdollJoint);
}

} // namespace Engine
