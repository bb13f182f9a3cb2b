/*
 * Flattens one level of a property tree into a map from key to text.
 */
#include "Platform/JsonTexts.h"

#include "Core/Serialization/Json.h"

namespace Halvern {

std::map<std::string, std::string> TextsOf(const PropertyTree& tree)
{
    std::map<std::string, std::string> texts;
    for (const auto& [key, property] : tree.Properties())
        texts[key] = property->IsNull() ? "" : property->Value();
    // Subtrees go in second, so one would replace a plain value under the same key.
    for (const auto& [key, below] : tree.PropertyTrees())
        texts[key] = Json::GetJsonFromPropertyTree(*below);
    return texts;
}

} // namespace Halvern
