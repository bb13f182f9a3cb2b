/*
 * Registers the module's types with the engine: SetModule names the module first, then DescribeAll
 * describes the types under that name.
 */
#include "Assets/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Assets {

static void DescribeAll(Engine::Types& types)
{
    DESCRIBE(AssetsConfigNode);
    DESCRIBE(AssetMetadata);
    DESCRIBE(AssetsService);
}

} // namespace Assets

void DescribeAssets(Engine::Types& types)
{
    types.SetModule("Assets");
    Assets::DescribeAll(types);
}

} // namespace Halvern
