#pragma once

#include "Core/Trees/SmartProperty.h"
#include "Engine/Objects/Routine.h"

#include <memory>
#include <string>

namespace Halvern::Audio {

template<class T>
using Property = std::shared_ptr<SmartProperty<T>>;

// Where the audio service keeps its volumes, mutes and counters. Never none.
class AudioProperties {
public:
    // In the data service's local container. Without that service, each call gives a new one that is not saved.
    static Property<float> GetPersistentFloatProperty(const std::string& key, float defaultValue);
    static Property<int> GetPersistentIntProperty(const std::string& key, int defaultValue);
    static Property<bool> GetPersistentBoolProperty(const std::string& key, bool defaultValue);

    // The same one for a key as long as the world lasts; only the first default counts.
    static Property<float> GetTemporaryFloatProperty(const std::string& key, float defaultValue);
    static std::shared_ptr<Engine::RoutineHandle> GetTemporaryIEnumeratorProperty(const std::string& key);
};

} // namespace Halvern::Audio
