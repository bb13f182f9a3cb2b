/*
 * Registers the components that animate wheels, tracks, buckets and meshes with the engine's
 * types.
 */
#include "Engine/Types/Describe.h"

void DescribeMovingParts(Engine::Types& types)
{
    DESCRIBE(BulldozerBucketAnimation);
    DESCRIBE(ExcavatorBucketAnimation);
    DESCRIBE(FakeWheel2);
    DESCRIBE(FakeWheel3);
    DESCRIBE(SkinnedMeshController);
    DESCRIBE(TrackTilingAnimator);
}
