#pragma once

#include "Core/Trees/JsonProperty.h"
#include "Engine/Base/Event.h"

#include <tsl/ordered_map.h>

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {
struct JsonValue;
}

namespace Halvern {

// Structured text: observable values and named sub-trees, found by paths such as "servicesFacade/waitForRemoteConfig".
// A JSON array is a tree with sequential layout, whose keys are "0", "1", "2" ...
//
// Trees and properties are shared, never copied. Main thread only, once others know the tree.
class PropertyTree {
public:
    struct KeyHash {
        using is_transparent = void;
        std::size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
    };
    // In the order in which the entries were added.
    template<class T>
    using Map = tsl::ordered_map<std::string, std::shared_ptr<T>, KeyHash, std::equal_to<>,
        std::allocator<std::pair<std::string, std::shared_ptr<T>>>,
        std::vector<std::pair<std::string, std::shared_ptr<T>>>>;

    PropertyTree() = default;
    // Of an object or an array.
    explicit PropertyTree(Engine::JsonValue&& json);
    PropertyTree(const PropertyTree&) = delete;
    PropertyTree& operator=(const PropertyTree&) = delete;
    virtual ~PropertyTree() = default;

    // A key that itself holds a "/" is found by the Get operations only.
    bool ContainsKey(std::string_view path) const { return ContainsPropertyKey(path) || ContainsPropertyTreeKey(path); }
    bool ContainsPropertyKey(std::string_view path) const;
    bool ContainsPropertyTreeKey(std::string_view path) const;

    // None when there is no such tree; a path that breaks off on the way is also logged.
    std::shared_ptr<PropertyTree> GetPropertyTree(std::string_view path) const;
    // None when there is no such property.
    std::shared_ptr<JsonProperty> GetProperty(std::string_view path) const;
    // Adds what is missing.
    std::shared_ptr<JsonProperty> GetProperty(std::string_view path, std::string_view defaultValue);

    // The key is taken as it is, not as a path. One that is in use is reported as an error, and nothing changes.
    std::shared_ptr<JsonProperty> AddProperty(std::string key, std::string value);
    bool AddProperty(std::string key, std::shared_ptr<JsonProperty> property);
    bool AddPropertyTree(std::string key, std::shared_ptr<PropertyTree> tree);
    std::shared_ptr<JsonProperty> AddOrUpdateProperty(std::string_view path, std::string value);
    bool RemoveProperty(std::string_view key);
    bool RemovePropertyTree(std::string_view key);

    // Merges the patch: adds and overwrites, never deletes; only a null replaces a sub-tree. Everyone hears of it once
    // it is complete. Parts of the patch become parts of this tree: use it for nothing else afterwards.
    virtual void Update(const PropertyTree& patch);
    // Makes all that the third tree names as it is in the target, or removes it where the target lacks it; a plain
    // value names everything below its key. What stays keeps its identity. The target is used up, like a patch.
    virtual void Follow(const PropertyTree& target, const PropertyTree& named);

    const Map<JsonProperty>& Properties() const { return properties; }
    const Map<PropertyTree>& PropertyTrees() const { return propertyTrees; }
    bool HasSequentialLayout() const { return hasSequentialLayout; }
    void SetSequentialLayout(bool value) { hasSequentialLayout = value; }
    // It came from a patch, not from a whole document: read into a list or map, it changes the elements that the class
    // gives it, where another tree replaces them.
    bool IsPartial() const { return isPartial; }
    // With everything below it.
    void MarkAsPartial();

    // After each change made through this tree itself.
    Engine::Event<> ObjectChanged;

protected:
    // Takes the content of another tree over.
    void Adopt(PropertyTree& other);

private:
    // Without names: everything.
    void Take(const PropertyTree& target, const PropertyTree* named);

    Map<JsonProperty> properties;
    Map<PropertyTree> propertyTrees;
    bool hasSequentialLayout = false;
    bool isPartial = false;
};

} // namespace Halvern
