#pragma once

#include "Core/Configuration/ConfigNode.h"
#include "Core/Trees/PropertyTree.h"
#include "Engine/Types/TypeOf.h"

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Halvern {

// The loaded configuration: a tree whose parts are the settings of the modules, and the nodes that were made from them.
// Main thread only.
//
// A node keeps its address, and so do the records in it. A list, map or pointer that a patch names is made anew: keep
// no address into one, and expect what code has changed there to be lost.
class Config final : public PropertyTree {
public:
    Config() = default;
    // Takes the tree's content over.
    explicit Config(PropertyTree& tree) { Adopt(tree); }

    // The node of this class for a part of the configuration ("data"), the same one at each request. Never none: what
    // the configuration lacks, or holds in a form that does not fit, has the values that the class gives it.
    template<std::derived_from<ConfigNode> T>
    std::shared_ptr<T> GetConfigNode(std::string_view key = T::ConfigKey)
    {
        const Engine::Type& type = Engine::TypeOf<T>();
        if (const auto held = Find(key, type))
            return std::static_pointer_cast<T>(held);
        const auto node = GetDeserializedPropertyTree<T>(key);
        node->Validate();
        nodes.push_back({std::string(key), &type, node.get(), node});
        return node;
    }
    // A new object of any described class from that part as it is now. No patch reaches it.
    template<class T>
    std::shared_ptr<T> GetDeserializedPropertyTree(std::string_view key) const
    {
        auto object = std::make_shared<T>();
        return Read(key, Engine::TypeOf<T>(), object.get()) ? object : std::make_shared<T>();
    }

    // Merges the patch, then brings the members that it names into the nodes. Each node that it concerns tells of it
    // once, when all are done.
    void Update(const PropertyTree& patch) override;
    // Likewise.
    void Follow(const PropertyTree& target, const PropertyTree& named) override;

private:
    struct HeldNode {
        std::string key;
        const Engine::Type* type;
        void* object; // The node as its own class.
        std::shared_ptr<ConfigNode> node;
        bool isOutdated = false; // Serves those who have it; the next request makes another.
    };

    void UpdateNodes(const PropertyTree& patch);
    std::shared_ptr<ConfigNode> Find(std::string_view key, const Engine::Type& type);
    // False when an exception ended it, which is logged.
    bool Read(std::string_view key, const Engine::Type& type, void* object) const;

    std::vector<HeldNode> nodes;
};

} // namespace Halvern
