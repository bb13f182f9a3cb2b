#include "Core/Trees/PropertyTree.h"

#include "Core/Logging/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Engine/Base/Json.h"

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

namespace Halvern {
namespace {

constexpr char ConfigTreeSeparatorChar = '/';

// The first part of a path and what follows it; false for a path of one part.
bool Split(std::string_view path, std::string_view& first, std::string_view& rest)
{
    const std::size_t separator = path.find(ConfigTreeSeparatorChar);
    if (separator == std::string_view::npos)
        return false;
    first = path.substr(0, separator);
    rest = path.substr(separator + 1);
    return true;
}

template<class T>
std::shared_ptr<T> Find(const PropertyTree::Map<T>& map, std::string_view key)
{
    const auto found = map.find(key);
    return found == map.end() ? nullptr : found->second;
}

template<class T>
bool Remove(PropertyTree::Map<T>& map, std::string_view key)
{
    const auto found = map.find(key);
    if (found == map.end())
        return false;
    map.erase(found);
    return true;
}

JsonObjectType ObjectTypeOf(Engine::JsonValue::Kind kind)
{
    switch (kind) {
    case Engine::JsonValue::Kind::Number:
        return JsonObjectType::Number;
    case Engine::JsonValue::Kind::Boolean:
        return JsonObjectType::Boolean;
    case Engine::JsonValue::Kind::Null:
        return JsonObjectType::Null;
    default:
        return JsonObjectType::String;
    }
}

} // namespace

PropertyTree::PropertyTree(Engine::JsonValue&& json)
    : hasSequentialLayout(json.IsArray())
{
    const auto isTree = [](const Engine::JsonValue& value) { return value.IsObject() || value.IsArray(); };
    const std::size_t size = json.members.size() + json.elements.size();
    const std::size_t trees = static_cast<std::size_t>(std::ranges::count_if(json.elements, isTree)
        + std::ranges::count_if(json.members, isTree, &Engine::JsonMember::value));
    propertyTrees.reserve(trees);
    properties.reserve(size - trees);
    // The reader has seen to it that each name stands once.
    const auto add = [&](std::string key, Engine::JsonValue& value) {
        if (isTree(value))
            propertyTrees.emplace(std::move(key), std::make_shared<PropertyTree>(std::move(value)));
        else
            properties.emplace(
                std::move(key), std::make_shared<JsonProperty>(std::move(value.text), ObjectTypeOf(value.kind)));
    };
    for (Engine::JsonMember& member : json.members)
        add(std::move(member.name), member.value);
    for (std::size_t i = 0; i < json.elements.size(); i++)
        add(std::to_string(i), json.elements[i]);
}

bool JsonProperty::EnquoteValue() const
{
    switch (objectType) {
    case JsonObjectType::Number:
        return !Engine::IsJsonNumber(Value());
    case JsonObjectType::Boolean:
        return Value() != "true" && Value() != "false";
    case JsonObjectType::Null:
        return Value() != "null";
    default:
        return true;
    }
}

bool PropertyTree::ContainsPropertyKey(std::string_view path) const
{
    std::string_view first, rest;
    if (!Split(path, first, rest))
        return properties.contains(path);
    const auto tree = Find(propertyTrees, first);
    return tree && tree->ContainsPropertyKey(rest);
}

bool PropertyTree::ContainsPropertyTreeKey(std::string_view path) const
{
    std::string_view first, rest;
    if (!Split(path, first, rest))
        return propertyTrees.contains(path);
    const auto tree = Find(propertyTrees, first);
    return tree && tree->ContainsPropertyTreeKey(rest);
}

std::shared_ptr<PropertyTree> PropertyTree::GetPropertyTree(std::string_view path) const
{
    std::string_view first, rest;
    auto exact = Find(propertyTrees, path);
    if (exact || !Split(path, first, rest))
        return exact;
    if (const auto tree = Find(propertyTrees, first))
        return tree->GetPropertyTree(rest);
    Log::WarningFormat("Requested path {0} cannot be resolved in property tree ", path);
    return nullptr;
}

std::shared_ptr<JsonProperty> PropertyTree::GetProperty(std::string_view path) const
{
    std::string_view first, rest;
    auto exact = Find(properties, path);
    if (exact || !Split(path, first, rest))
        return exact;
    const auto tree = Find(propertyTrees, first);
    return tree ? tree->GetProperty(rest) : nullptr;
}

std::shared_ptr<JsonProperty> PropertyTree::GetProperty(std::string_view path, std::string_view defaultValue)
{
    std::string_view first, rest;
    if (auto exact = Find(properties, path))
        return exact;
    if (!Split(path, first, rest))
        return AddProperty(std::string(path), std::string(defaultValue));
    auto tree = Find(propertyTrees, first);
    if (!tree) {
        tree = std::make_shared<PropertyTree>();
        AddPropertyTree(std::string(first), tree);
    }
    return tree->GetProperty(rest, defaultValue);
}

std::shared_ptr<JsonProperty> PropertyTree::AddProperty(std::string key, std::string value)
{
    auto property = std::make_shared<JsonProperty>(std::move(value));
    return AddProperty(std::move(key), property) ? property : nullptr;
}

bool PropertyTree::AddProperty(std::string key, std::shared_ptr<JsonProperty> property)
{
    if (ContainsPropertyTreeKey(key) || properties.contains(key)) {
        Exceptions::Throw(
            std::invalid_argument(Format("A property with the same key '{0}' already exists in the property tree. "
                                         "Consider using AddOrUpdateProperty method if you want different behaviour.",
                key)));
        return false;
    }
    properties.emplace(std::move(key), std::move(property));
    ObjectChanged.Raise();
    return true;
}

bool PropertyTree::AddPropertyTree(std::string key, std::shared_ptr<PropertyTree> tree)
{
    if (ContainsPropertyKey(key) || propertyTrees.contains(key)) {
        Exceptions::Throw(std::invalid_argument(
            Format("A property tree with the same key '{0}' already exists in the property tree.", key)));
        return false;
    }
    propertyTrees.emplace(std::move(key), std::move(tree));
    ObjectChanged.Raise();
    return true;
}

std::shared_ptr<JsonProperty> PropertyTree::AddOrUpdateProperty(std::string_view path, std::string value)
{
    auto property = GetProperty(path);
    if (!property)
        return AddProperty(std::string(path), std::move(value));
    property->SetValue(std::move(value));
    ObjectChanged.Raise();
    return property;
}

bool PropertyTree::RemoveProperty(std::string_view key)
{
    if (!Remove(properties, key))
        return false;
    ObjectChanged.Raise();
    return true;
}

bool PropertyTree::RemovePropertyTree(std::string_view key)
{
    if (!Remove(propertyTrees, key))
        return false;
    ObjectChanged.Raise();
    return true;
}

void PropertyTree::Update(const PropertyTree& patch)
{
    for (const auto& [key, patchTree] : patch.propertyTrees) {
        if (const auto tree = GetPropertyTree(key)) {
            tree->Update(*patchTree);
            continue;
        }
        Remove(properties, key);
        propertyTrees.emplace(key, patchTree);
    }
    std::vector<std::pair<std::shared_ptr<JsonProperty>, std::string>> changed;
    for (const auto& [key, patchProperty] : patch.properties) {
        if (ContainsPropertyTreeKey(key)) {
            if (patchProperty->Value() == "null") {
                Remove(propertyTrees, key);
                properties.emplace(key, patchProperty);
            } else {
                Log::Warning("The change from PropertyTree to Property is not supported for values other than 'null'!");
            }
            continue;
        }
        const auto property = GetProperty(key);
        if (!property) {
            properties.emplace(key, patchProperty);
            continue;
        }
        property->SetObjectType(patchProperty->ObjectType());
        std::string previous = property->Value();
        if (property->Update(patchProperty->Value()))
            changed.emplace_back(property, std::move(previous));
    }
    for (const auto& [property, previous] : changed)
        property->SendUpdateEvent(previous);
    ObjectChanged.Raise();
}

void PropertyTree::Adopt(PropertyTree& other)
{
    properties = std::exchange(other.properties, {});
    propertyTrees = std::exchange(other.propertyTrees, {});
    hasSequentialLayout = other.hasSequentialLayout;
}

void DescribeTrees(Engine::Types& types)
{
    types.Add<PropertyTree>("Halvern.PropertyTree")
        .FormerlyKnownAs("Halvern.Data.Container")
        .FormerlyKnownAs("Halvern.Data.PropertyTree");
    types.Add<ISmartProperty>("Halvern.ISmartProperty").Interface().FormerlyKnownAs("Halvern.Data.ISmartProperty");
    SmartProperty<bool>::Describe(types);
    SmartProperty<int>::Describe(types);
    SmartProperty<float>::Describe(types);
    SmartProperty<std::string>::Describe(types);
    types.AddFormerName("Halvern.SmartProperty, Core", "Halvern.SmartProperty`1, Core");
    types.AddFormerName("Halvern.SmartProperty, Game", "Halvern.SmartProperty`1, Core");
}

} // namespace Halvern
