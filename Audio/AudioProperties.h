#pragma once

#include "Core/Trees/SmartProperty.h"

#include <memory>
#include <string>

namespace Halvern::Audio {

template<class T>
using Property = std::shared_ptr<SmartProperty<T>>;

// Where the audio service keeps its volumes, mutes and counters: in the data service's local container. Never none;
// without that service, each call gives a new one that is not saved.
class AudioProperties {
public:
    static Property<float> GetPersistentFloatProperty(const std::string& key, float defaultValue);
    static Property<int> GetPersistentIntProperty(const std::string& key, int defaultValue);
    static Property<bool> GetPersistentBoolProperty(const std::string& key, bool defaultValue);
};

} // namespace Halvern::Audio
