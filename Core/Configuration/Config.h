#pragma once

#include "Core/Configuration/ConfigNode.h"
#include "Core/Trees/PropertyTree.h"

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
        Add(key, type, node.get(), node);
        return node;
    }

    // Merges the patch, then updates the nodes that it concerns; each tells of it once.
    void Update(const PropertyTree& patch) override;

private:
    struct HeldNode {
        std::string key;
        const Engine::Type* type;
        void* object; // As its own class.
        std::shared_ptr<ConfigNode> node;
    };

    std::shared_ptr<ConfigNode> Find(std::string_view key, const Engine::Type& type) const;
    void Add(std::string_view key, const Engine::Type& type, void* object, std::shared_ptr<ConfigNode> node);

    std::vector<HeldNode> nodes;
};

} // namespace Halvern
