/*
 * Tells the engine's type system the name of the cache record and of its three fields, with where
 * each lies.
 */
#include "Assets/Cache/AssetMetadata.h"

#include "Engine/Types/Types.h"

namespace Halvern::Assets {

void DescribeAssetMetadata(Engine::Types& types)
{
    types.Add<AssetMetadata>("Halvern.Assets.AssetMetadata")
        .Field("fileVersion", &AssetMetadata::fileVersion)
        .Field("mimeType", &AssetMetadata::mimeType)
        .Field("fileExtension", &AssetMetadata::fileExtension);
}

} // namespace Halvern::Assets
