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

} // namespace

void KeystashDataProvider::Initialize(bool, DataCallback callback)
{
    Log::InfoFormat("Initialize Dictionary Data Provider with identifier '{0}' and profile '{1}'", DataIdentifier(),
        ProfileIdentifier());
    isInitialized = true;
    Answer(callback);
}

DataTexts KeystashDataProvider::LoadAll()
{
    DataTexts texts;
    for (const std::string& key : ReadKeyList(ProfileIdentifier()))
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
    for (const std::string& key : ReadKeyList(ProfileIdentifier())) {
        if (!keys.contains(key))
            Preferences::Delete(ProfileKey(ProfileIdentifier(), key));
    }
    WriteKeyList(keys);
    Flush(callback);
}

void KeystashDataProvider::SaveSelected(const DataTexts& texts, DataCallback callback)
{
    std::set<std::string> keys = ReadKeyList(ProfileIdentifier());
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
    callback({}, ReadKeyList(profile).empty());
}

void KeystashDataProvider::DeleteProfileData(const std::string& profile, DataCallback callback)
{
    for (const std::string& key : ReadKeyList(profile))
        Preferences::Delete(ProfileKey(profile, key));
    Preferences::Delete(KeyListKey(profile));
    Flush(callback);
}

std::string KeystashDataProvider::KeyListKey(const std::string& profile) const
{
    return ProfileKey(profile, "dict_formatter_meta_" + DataIdentifier());
}

std::set<std::string> KeystashDataProvider::ReadKeyList(const std::string& profile) const
{
    std::set<std::string> keys;
    const std::string list = Preferences::GetText(KeyListKey(profile));
    for (std::size_t start = 0; start < list.size();) {
        const std::size_t end = std::min(list.find(';', start), list.size());
        keys.insert(list.substr(start, end - start));
        start = end + 1;
    }
    return keys;
}

void KeystashDataProvider::WriteKeyList(const std::set<std::string>& keys)
{
    if (keys.empty())
        Preferences::Delete(KeyListKey(ProfileIdentifier()));
    else
        Preferences::SetText(KeyListKey(ProfileIdentifier()), fmt::to_string(fmt::join(keys, ";")));
}

void DescribeProviders(Engine::Types& types)
{
    types.Add<IDataProvider>("Halvern.Data.IDataProvider").Interface();
    types.Add<KeystashDataProvider>("Halvern.Data.KeystashDataProvider").Base<IDataProvider>();
}

} // namespace Halvern::Data
