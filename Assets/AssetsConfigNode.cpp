#include "Assets/AssetsConfigNode.h"

#include "Core/Logging/Format.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <stdexcept>

namespace Halvern::Assets {

std::span<const AssetsResourceVariant> AssetsResource::GetVariants() const
{
    return HasVariants() ? std::span(variants) : std::span(&defaultVariant, 1);
}

const AssetsResourceVariant& AssetsResource::GetVariant(const std::vector<std::string>& defaultVariants) const
{
    if (!HasVariants())
        return defaultVariant;
    const auto found = std::ranges::find_first_of(variants, defaultVariants, {}, &AssetsResourceVariant::identifier);
    if (found == variants.end())
        throw std::invalid_argument("Resource with identifier \"" + identifier
            + "\" contains at least one variant. None from default variants were found. Use GetVariant with "
              "variantName instead.");
    return *found;
}

const AssetsResourceVariant& AssetsResource::GetVariant(const std::string& variantIdentifier) const
{
    const auto found = std::ranges::find(variants, variantIdentifier, &AssetsResourceVariant::identifier);
    if (found == variants.end())
        throw std::invalid_argument(
            "Variant with identifier \"" + variantIdentifier + "\" does not exist in \"" + identifier + "\" resource.");
    return *found;
}

const AssetsResource& AssetsConfigNode::FindResource(const std::string& name) const
{
    const auto found = std::ranges::find(resources, name, &AssetsResource::identifier);
    if (found == resources.end())
        throw std::invalid_argument(Format("Could not find resource named \"{0}\" in Assets config.", name));
    return *found;
}

const AssetsServerConfig& AssetsConfigNode::GetServerConfig(const AssetsResourceVariant& variant) const
{
    return variant.customServerConfig.url.empty() ? serverConfig : variant.customServerConfig;
}

void DescribeAssetsConfigNode(Engine::Types& types)
{
    using Variant = AssetsResourceVariant;
    types.Add<AssetsServerConfig>("Halvern.Assets.AssetsServerConfig").Field("url", &AssetsServerConfig::url);
    types.Add<Variant>("Halvern.Assets.AssetsResourceVariant")
        .Field("identifier", &Variant::identifier)
        .Field("resourceName", &Variant::resourceName)
        .Field("requiredVersion", &Variant::requiredVersion)
        .Field("serverRelativePath", &Variant::serverRelativePath)
        .Field("customServerConfig", &Variant::customServerConfig)
        .Field("streamingAssetsPath", &Variant::streamingAssetsPath)
        .Field("versionInStreamingAssets", &Variant::versionInStreamingAssets);
    types.Add<AssetsResource>("Halvern.Assets.AssetsResource")
        .Field("identifier", &AssetsResource::identifier)
        .Field("defaultVariant", &AssetsResource::defaultVariant)
        .Field("variants", &AssetsResource::variants);
    types.Add<AssetsConfigNode>("Halvern.Assets.AssetsConfigNode")
        .Base<ConfigNode>()
        .Field("timeout", &AssetsConfigNode::timeout)
        .Field("temporaryResourcesRetention", &AssetsConfigNode::temporaryResourcesRetention)
        .Field("largestDownload", &AssetsConfigNode::largestDownload)
        .Field("serverConfig", &AssetsConfigNode::serverConfig)
        .Field("resources", &AssetsConfigNode::resources);
}

} // namespace Halvern::Assets
