/*
 * Publishes an object's pose from the server through synced variables, at most once per
 * sendInterval, and eases each client's copy towards the last pose that came.
 */
#include "Engine/Network/NetworkTransform.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Types/Types.h"

namespace Engine {

void NetworkTransform::OnLateUpdate()
{
    // A host takes this branch, so it never eases the object that it is itself publishing.
    if (IsServer()) {
        if (Clock::RealTime() < nextSend)
            return;
        nextSend = Clock::RealTime() + sendInterval;
        position = Object().Position();
        rotation = Object().Rotation();
        // Until this arrives a client leaves its copy alone, instead of pulling it towards
        // variables that were never set.
        hasPose = true;
    } else if (IsClient() && hasPose) {
        const float elapsed = Clock::UnscaledFrameTime();
        // At an interval of 0.05, a frame of 0.02 seconds covers 0.4 of the remaining way, and one
        // of 0.05 or more all of it. An interval of 0 gives 1 without a division.
        const float share = elapsed < sendInterval ? elapsed / sendInterval : 1;
        Object().SetPose(
            Lerp(Object().Position(), position.Get(), share), Slerp(Object().Rotation(), rotation.Get(), share));
    }
}

void DescribeNetworkTransform(Types& types)
{
    types.Add<NetworkTransform>("NetworkTransform")
        .Base<NetworkBehaviour>()
        .Field("sendInterval", &NetworkTransform::sendInterval);
}

} // namespace Engine
