#pragma once

#include "Engine/Base/Vectors.h"

#include <btBulletDynamicsCommon.h>

// Between our vectors and the library's. Both sides count alike: its formulas hold for left-handed axes too.
namespace Engine {

inline btVector3 ToBullet(Vector3 vector)
{
    return {vector.x, vector.y, vector.z};
}
inline btQuaternion ToBullet(const Quaternion& rotation)
{
    return {rotation.x, rotation.y, rotation.z, rotation.w};
}
inline btTransform ToBullet(Vector3 position, const Quaternion& rotation)
{
    return btTransform(ToBullet(rotation), ToBullet(position));
}
inline Vector3 FromBullet(const btVector3& vector)
{
    return {vector.x(), vector.y(), vector.z()};
}
inline Quaternion FromBullet(const btQuaternion& rotation)
{
    return {rotation.x(), rotation.y(), rotation.z(), rotation.w()};
}

} // namespace Engine
