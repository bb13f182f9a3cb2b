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
        auto node = std::make_shared<T>();
        if (!Read(key, type, node.get()))
            node = std::make_shared<T>();
        node->Validate();
        nodes.push_back({std::string(key), &type, node.get(), node});
        return node;
    }

    // Merges the patch, then brings the members that it names into the nodes. Each node that it concerns tells of it
    // once, when all are done.
    void Update(const PropertyTree& patch) override;

private:
    struct HeldNode {
        std::string key;
        const Engine::Type* type;
        void* object; // The node as its own class.
        std::shared_ptr<ConfigNode> node;
        bool isOutdated = false; // Serves those who have it; the next request makes another.
    };

    std::shared_ptr<ConfigNode> Find(std::string_view key, const Engine::Type& type);
    // False when an exception ended it, which is logged.
    bool Read(std::string_view key, const Engine::Type& type, void* object) const;

    std::vector<HeldNode> nodes;
};

} // namespace Halvern
