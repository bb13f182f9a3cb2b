#include "Data/Containers/KeystashDataProvider.h"

#include "Core/Logging/Log.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"

#include <fmt/ranges.h>

namespace Halvern::Data {
namespace {

using Engine::Preferences;

void Flush(const DataCallback& callback)
{
    Answer(callback,
        Preferences::Flush()
            ? DataOperationResult()
            : DataOperationResult::Failure(DataErrorCodes::CannotSaveData, "The preferences could not be written."));
}

std::string ProfileKey(const std::string& profile, const std::string& key)
{
    return profile.empty() ? key : profile + "#" + key;
}

std::string KeyListKey(const std::string& dataIdentifier, const std::string& profile)
{
    return ProfileKey(profile, "dict_formatter_meta_" + dataIdentifier);
}

std::set<std::string> ReadKeyList(const std::string& dataIdentifier, const std::string& profile)
{
    std::set<std::string> keys;
    const std::string list = Preferences::GetText(KeyListKey(dataIdentifier, profile));
    for (std::size_t start = 0; start < list.size();) {
        const std::size_t end = std::min(list.find(';', start), list.size());
        keys.insert(list.substr(start, end - start));
        start = end + 1;
    }
    return keys;
}

// Of all containers that were initialised.
std::set<std::string>& DataIdentifiers()
{
    static std::set<std::string> identifiers;
    return identifiers;
}

} // namespace

void KeystashDataProvider::Initialize(bool, DataCallback callback)
{
    Log::InfoFormat("Initialize Dictionary Data Provider with identifier '{0}' and profile '{1}'", DataIdentifier(),
        ProfileIdentifier());
    DataIdentifiers().insert(DataIdentifier());
    isInitialized = true;
    Answer(callback);
}

DataTexts KeystashDataProvider::LoadAll()
{
    DataTexts texts;
    for (const std::string& key : ReadKeyList(DataIdentifier(), ProfileIdentifier()))
        texts[key] = Preferences::GetText(ProfileKey(ProfileIdentifier(), key));
    return texts;
}

void KeystashDataProvider::CanSave(DataCallback callback)
{
    Answer(callback);
}

void KeystashDataProvider::SaveAll(const DataTexts& texts, DataCallback callback)
{
    std::set<std::string> keys;
    for (const auto& [key, text] : texts) {
        Preferences::SetText(ProfileKey(ProfileIdentifier(), key), text);
        keys.insert(key);
    }
    for (const std::string& key : ReadKeyList(DataIdentifier(), ProfileIdentifier())) {
        if (!keys.contains(key))
            DeleteText(ProfileIdentifier(), key);
    }
    WriteKeyList(keys);
    Flush(callback);
}

void KeystashDataProvider::SaveSelected(const DataTexts& texts, DataCallback callback)
{
    std::set<std::string> keys = ReadKeyList(DataIdentifier(), ProfileIdentifier());
    for (const auto& [key, text] : texts) {
        Preferences::SetText(ProfileKey(ProfileIdentifier(), key), text);
        keys.insert(key);
    }
    WriteKeyList(keys);
    Flush(callback);
}

void KeystashDataProvider::IsProfileEmpty(
    const std::string& profile, std::function<void(const DataOperationResult&, bool isEmpty)> callback)
{
    callback({}, ReadKeyList(DataIdentifier(), profile).empty());
}

void KeystashDataProvider::DeleteProfileData(const std::string& profile, DataCallback callback)
{
    for (const std::string& key : ReadKeyList(DataIdentifier(), profile))
        DeleteText(profile, key);
    Preferences::Delete(KeyListKey(DataIdentifier(), profile));
    Flush(callback);
}

// Containers that store each property under its own key share these keys: a property that has left this container may
// stand in another one by now.
void KeystashDataProvider::DeleteText(const std::string& profile, const std::string& key) const
{
    for (const std::string& identifier : DataIdentifiers()) {
        if (identifier != DataIdentifier() && ReadKeyList(identifier, profile).contains(key))
            return;
    }
    Preferences::Delete(ProfileKey(profile, key));
}

void KeystashDataProvider::WriteKeyList(const std::set<std::string>& keys)
{
    if (keys.empty())
        Preferences::Delete(KeyListKey(DataIdentifier(), ProfileIdentifier()));
    else
        Preferences::SetText(KeyListKey(DataIdentifier(), ProfileIdentifier()), fmt::to_string(fmt::join(keys, ";")));
}

void DescribeProviders(Engine::Types& types)
{
    types.Add<IDataProvider>("Halvern.Data.IDataProvider").Interface();
    types.Add<KeystashDataProvider>("Halvern.Data.KeystashDataProvider").Base<IDataProvider>();
}

} // namespace Halvern::Data
