#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Types/Types.h"

namespace Halvern {

// Told when a patch of the configuration has changed this object.
struct IExternalUpdateNotifier {
    virtual ~IExternalUpdateNotifier() = default;
    virtual void UpdatedExternally() = 0;
};

// Says whether patches may change this object in place.
struct IExternalUpdateController {
    virtual ~IExternalUpdateController() = default;
    virtual bool WantsExternalUpdates() const = 0;
};

// The settings of one module, described like every type: its fields are the members of a part of the configuration.
// Config makes it, keeps it, and updates it when a patch arrives.
//
//     struct DataConfigNode : ConfigNode {
//         static constexpr const char* ConfigKey = "data";
//         std::string defaultDataContainerKey = "Local";
//     };
class ConfigNode : public IExternalUpdateNotifier, public IExternalUpdateController {
public:
    ConfigNode() = default;
    ConfigNode(const ConfigNode&) = delete;
    ConfigNode& operator=(const ConfigNode&) = delete;

    virtual bool IsValid() const { return true; }
    // Repairs settings that make no sense, after loading and after each patch. True when it changed something.
    virtual bool Validate() { return false; }
    // After a patch, before the event.
    virtual void OnContentExternallyUpdated() { }
    bool WantsExternalUpdates() const override { return true; }

    void UpdatedExternally() override
    {
        OnContentExternallyUpdated();
        UpdatedExternallyEvent.Raise();
    }
    Engine::Event<> UpdatedExternallyEvent;
};

} // namespace Halvern
