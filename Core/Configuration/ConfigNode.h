#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Types/Type.h"

#include <string_view>

namespace Halvern {

// On each described ConfigNode: its ConfigKey.
struct ConfigKeyMark : Engine::Mark {
    explicit ConfigKeyMark(std::string_view (*key)())
        : key(key)
    {
    }
    std::string_view (*key)();
};

// The settings of one module, described like every type: its fields are the members of a part of the configuration.
// Config makes it, keeps it, and updates it when a patch arrives.
//
//     struct DataConfigNode : ConfigNode {
//         static constexpr const char* ConfigKey = "data";
//         std::string defaultDataContainerKey = "Local";
//     };
class ConfigNode {
public:
    ConfigNode() = default;
    virtual ~ConfigNode() = default;
    ConfigNode(const ConfigNode&) = delete;
    ConfigNode& operator=(const ConfigNode&) = delete;

    virtual bool IsValid() const { return true; }
    // Repairs settings that make no sense, after loading and after each patch. True when it changed something.
    virtual bool Validate() { return false; }
    // False for settings that hold for the whole run: patches leave this node alone, and reach the next one.
    virtual bool WantsExternalUpdates() const { return true; }
    // After a patch has changed this node, before the event.
    virtual void OnContentExternallyUpdated() { }

    template<class Node>
        requires requires { Node::ConfigKey; }
    static ConfigKeyMark MarkFor()
    {
        return ConfigKeyMark([]() -> std::string_view { return Node::ConfigKey; });
    }

    Engine::Event<> UpdatedExternally;
};

} // namespace Halvern
