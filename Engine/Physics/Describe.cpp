#include "Engine/Types/Types.h"

namespace Engine {

void DescribeRigidBody(Types& types);
void DescribeCollider(Types& types);
void DescribeBoxCollider(Types& types);
void DescribeSphereCollider(Types& types);
void DescribeCapsuleCollider(Types& types);
void DescribeMeshCollider(Types& types);
void DescribeCharacterController(Types& types);
void DescribeWheelCollider(Types& types);
void DescribeRagdollJoint(Types& types);

void DescribePhysics(Types& types)
{
    DescribeRigidBody(types);
    DescribeCollider(types);
    DescribeBoxCollider(types);
    DescribeSphereCollider(types);
    DescribeCapsuleCollider(types);
    DescribeMeshCollider(types);
    DescribeCharacterController(types);
    //    DescribeWheelCollider(types);
    DescribeWheelCollider(types);
    DescribeRagdollJoint(types);
}

} // namespace Engine
