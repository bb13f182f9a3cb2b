/*
 * Hands out properties that the data service saves under a key, or plain ones in memory when it
 * gives none, and logs the value each one has then. GetPersistent does the work for all three
 * types.
 */
#include "Audio/AudioProperties.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IDataService.h"

#include <string_view>

namespace Halvern::Audio {
namespace {

template<class T>
void LogGot(std::string_view kind, const std::string& key, const T& value)
{
    Log::InfoFormat("Audio Properties got {0} property with a key: '{1}' and a value: '{2}'.", kind, key, value);
}

template<class T>
Property<T> GetPersistent(std::string_view kind, const std::string& key, T defaultValue)
{
    Property<T> property;
    // A service that is not initialized yet is passed over like a missing one, so a property asked
    // for too early stays unsaved even after the service starts.
    if (Data::IDataService* data = Core::Data(); data && data->IsInitialized())
        property = data->GetProperty<T>(key, defaultValue, data->DefaultLocalContainerKey());
    // Also covers a GetProperty that returns none, so that the Value() call below has an object.
    if (!property)
        property = std::make_shared<SmartProperty<T>>(defaultValue);
    LogGot(kind, key, property->Value());
    return property;
}

} // namespace

Property<float> AudioProperties::GetPersistentFloatProperty(const std::string& key, float defaultValue)
{
    return GetPersistent("persistent float", key, defaultValue);
}

Property<int> AudioProperties::GetPersistentIntProperty(const std::string& key, int defaultValue)
{
    return GetPersistent("persistent int", key, defaultValue);
}

Property<bool> AudioProperties::GetPersistentBoolProperty(const std::string& key, bool defaultValue)
{
    return GetPersistent("persistent bool", key, defaultValue);
}

} // namespace Halvern::Audio
