/*
 * Builds trees of shared properties from parsed JSON, resolves paths in them and merges other
 * trees into them. Each tree keeps leaves and sub-trees in two maps; an operation on a path
 * handles one part and passes the rest to the sub-tree. Update and Take store a level's new values
 * silently through ValueChanges, settle both maps and only then raise that level's events. Entries
 * that must go are collected as keys and removed after the loop. DescribeTrees registers the tree
 * and property types by name.
 */
#include "Core/Trees/PropertyTree.h"

#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Engine/Base/Json.h"

#include <algorithm>
#include <set>
#include <stdexcept>
#include <utility>
#include <vector>

template class Halvern::SmartProperty<std::string>;

namespace Halvern {
namespace {

constexpr char ConfigTreeSeparatorChar = '/';

// The first part of a path and what follows it; false for a path of one part.
bool Split(std::string_view path, std::string_view& first, std::string_view& rest)
{
    // Cuts at the first separator: "a/b/c" gives "a" and "b/c". Without one, both outputs stay
    // untouched.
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

using Keys = std::set<std::string, std::less<>>;

// In one pass, since removing a single entry moves all that follow it.
template<class T>
void RemoveAll(PropertyTree::Map<T>& map, const Keys& keys)
{
    if (keys.empty())
        return;
    PropertyTree::Map<T> kept;
    for (const auto& entry : map) {
        if (!keys.contains(entry.first))
            kept.insert(entry);
    }
    map = std::move(kept);
}

void AddKeys(const PropertyTree& tree, std::vector<std::string>& keys)
{
    for (const auto& entry : tree.Properties())
        keys.push_back(entry.first);
    for (const auto& entry : tree.PropertyTrees())
        keys.push_back(entry.first);
}

// New values of properties, whose observers hear of them together.
class ValueChanges {
public:
    void Set(const std::shared_ptr<JsonProperty>& property, const JsonProperty& to)
    {
        // The type changes without an event, so a new type with equal text is not announced. The
        // old text is copied before Update overwrites it. A second call with the same value adds
        // no second entry.
        property->SetObjectType(to.ObjectType());
        std::string previous = property->Value();
        if (property->Update(to.Value()))
            changed.emplace_back(property, std::move(previous));
    }
    void Announce() const
    {
        for (const auto& [property, previous] : changed)
            property->SendUpdateEvent(previous);
    }

private:
    // Shared ownership keeps a property alive until Announce, even when Take has already removed
    // it from its tree.
    std::vector<std::pair<std::shared_ptr<JsonProperty>, std::string>> changed;
};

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
    // Counted ahead so that both maps get their final size at once: an array of three numbers and
    // one object reserves room for one tree and three properties.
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

JsonProperty::~JsonProperty() = default;

bool JsonProperty::EnquoteValue() const
{
    // The text must still fit the type: a Boolean "true" stands bare, while one set to "True" gets
    // quotes, which keeps the output valid JSON.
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
    // The whole path is tried as a key before it is split, and so is the rest at each level below.
    // A key "a/b" therefore wins over b inside a, but "a/b/c" is looked up under "a", not under a
    // key "a/b".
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
    // A missing sub-tree is attached empty and then filled by the recursion: "a/b" with the
    // default "1" in an empty tree adds a, then b inside it. The new property has the type String,
    // so its 1 counts as text in quotes.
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
    // Both maps are checked, since a key may name a property or a sub-tree, but not both. The
    // return keeps the maps unchanged should Throw come back.
    if (propertyTrees.contains(key) || properties.contains(key)) {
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
    if (properties.contains(key) || propertyTrees.contains(key)) {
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
    // The path can find a property at any depth, but a missing one is added to this tree with the
    // whole path as its key. An existing one keeps its JSON type and tells its own observers
    // first; ObjectChanged follows even when the value was equal.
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
    Keys nowTrees;
    for (const auto& [key, patchTree] : patch.propertyTrees) {
        // The key is read as a path here, so "a/b" in a patch reaches tree b inside a. Where
        // nothing is found, the patch's own tree is put in, and a property of the same key gives
        // way to it.
        if (const auto tree = GetPropertyTree(key)) {
            tree->Update(*patchTree);
            continue;
        }
        if (properties.contains(key))
            nowTrees.insert(key);
        propertyTrees.emplace(key, patchTree);
    }
    RemoveAll(properties, nowTrees);

    Keys nowNull;
    ValueChanges changes;
    for (const auto& [key, patchProperty] : patch.properties) {
        // Without a sub-tree of that name the value is set or added. With one, "null" replaces the
        // tree, and other values are logged and leave it as it was.
        if (!ContainsPropertyTreeKey(key)) {
            if (const auto property = GetProperty(key))
                changes.Set(property, *patchProperty);
            else
                properties.emplace(key, patchProperty);
        } else if (patchProperty->Value() == "null") {
            nowNull.insert(key);
            properties.emplace(key, patchProperty);
        } else {
            Log::Warning("The change from PropertyTree to Property is not supported for values other than 'null'!");
        }
    }
    RemoveAll(propertyTrees, nowNull);
    // Announced after all values are stored: if a patch changes a and b, a handler for a already
    // reads the new b.
    changes.Announce();
    ObjectChanged.Raise();
}

void PropertyTree::Follow(const PropertyTree& target, const PropertyTree& named)
{
    Take(target, &named);
}

void PropertyTree::Take(const PropertyTree& target, const PropertyTree* named)
{
    std::vector<std::string> keys;
    // With names, only those keys are visited. Without them this tree's own keys join the
    // target's, or entries that the target lacks would not be found and removed. A key listed
    // twice does no harm, as the second visit finds equal values.
    AddKeys(named ? *named : target, keys);
    if (!named)
        AddKeys(*this, keys);
    hasSequentialLayout = target.hasSequentialLayout;
    isPartial = target.isPartial;

    // A vanishing property is set to this, so that its observers hear of a change to null although
    // it has left the tree.
    const JsonProperty null("null", JsonObjectType::Null);
    Keys goneProperties, goneTrees;
    ValueChanges changes;
    for (const std::string& key : keys) {
        const auto property = Find(properties, key), wantedProperty = Find(target.properties, key);
        if (property)
            changes.Set(property, wantedProperty ? *wantedProperty : null);
        else if (wantedProperty)
            properties.emplace(key, wantedProperty);
        if (property && !wantedProperty)
            goneProperties.insert(key);

        const auto tree = Find(propertyTrees, key), wantedTree = Find(target.propertyTrees, key);
        if (tree && !wantedTree)
            goneTrees.insert(key);
        else if (!tree && wantedTree)
            propertyTrees.emplace(key, wantedTree);
    }
    RemoveAll(properties, goneProperties);
    RemoveAll(propertyTrees, goneTrees);

    // Trees on both sides are changed from within; one just taken over from the target is the same
    // object and needs nothing. If the names hold a plain value a and a tree b with c in it, a is
    // followed in full, b only at c, and a tree d is left alone. Handlers called below already
    // read this level's new values.
    for (const auto& [key, wantedTree] : target.propertyTrees) {
        const auto tree = Find(propertyTrees, key);
        if (!tree || tree == wantedTree)
            continue;
        if (!named || named->properties.contains(key))
            tree->Take(*wantedTree, nullptr);
        else if (const auto namedBelow = Find(named->propertyTrees, key))
            tree->Take(*wantedTree, namedBelow.get());
    }
    changes.Announce();
    ObjectChanged.Raise();
}

void PropertyTree::MarkAsPartial()
{
    isPartial = true;
    for (const auto& entry : propertyTrees)
        entry.second->MarkAsPartial();
}

void PropertyTree::Adopt(PropertyTree& other)
{
    // The other tree is left with empty maps. No event is raised, and isPartial stays as it was
    // here.
    properties = std::exchange(other.properties, {});
    propertyTrees = std::exchange(other.propertyTrees, {});
    hasSequentialLayout = other.hasSequentialLayout;
}

template<class... Values>
static void DescribeProperties(Engine::Types& types)
{
    (SmartProperty<Values>::Describe(types), ...);
}

void DescribeTrees(Engine::Types& types)
{
    types.Add<PropertyTree>("Halvern.PropertyTree")
        .FormerlyKnownAs("Halvern.Data.Container")
        .FormerlyKnownAs("Halvern.Data.PropertyTree");
    types.Add<ISmartProperty>("Halvern.ISmartProperty").Interface().FormerlyKnownAs("Halvern.Data.ISmartProperty");
    types.Add<TimeSpan>("Halvern.TimeSpan");
    types.Add<TimePoint>("Halvern.TimePoint");
    // A kind of value that is saved or created by name must be in this list; DescribeProperties
    // calls Describe once for each entry.
    DescribeProperties<bool, char16_t, std::int8_t, std::uint8_t, std::int16_t, std::uint16_t, std::int32_t,
        std::uint32_t, std::int64_t, std::uint64_t, float, double, std::string, std::vector<std::uint8_t>, TimeSpan,
        TimePoint>(types);
    types.AddFormerName("Halvern.SmartProperty, Core", "Halvern.SmartProperty`1, Core");
    types.AddFormerName("Halvern.SmartProperty, Game", "Halvern.SmartProperty`1, Core");
}

} // namespace Halvern
