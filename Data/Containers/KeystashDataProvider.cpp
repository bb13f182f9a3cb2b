#include "Data/Containers/KeystashDataProvider.h"

#include "Core/Logging/Log.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <optional>
#include <set>
#include <vector>

namespace Halvern::Data {
namespace {

using Engine::Preferences;

using Keys = std::vector<std::string>; // In the order in which they were added.

std::string ProfileKey(const std::string& profile, const std::string& key)
{
    return profile.empty() ? key : profile + "#" + key;
}

std::string KeyListKey(const std::string& dataIdentifier, const std::string& profile)
{
    return ProfileKey(profile, "dict_formatter_meta_" + dataIdentifier);
}

bool Contains(const Keys& keys, const std::string& key)
{
    return std::ranges::find(keys, key) != keys.end();
}

Keys ReadKeyList(const std::string& dataIdentifier, const std::string& profile)
{
    Keys keys;
    const std::string list = Preferences::GetText(KeyListKey(dataIdentifier, profile));
    for (std::size_t start = 0; start < list.size();) {
        const std::size_t end = std::min(list.find(';', start), list.size());
        keys.push_back(list.substr(start, end - start));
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

// Changes the texts of one container and profile, with their list: all of them, or none when they cannot be written.
class Change {
public:
    Change(std::string dataIdentifier, std::string profile)
        : dataIdentifier(std::move(dataIdentifier))
        , profile(std::move(profile))
        , keys(ReadKeyList(this->dataIdentifier, this->profile))
    {
    }

    void Write(const DataTexts& texts)
    {
        for (const auto& [key, text] : texts) {
            Put(ProfileKey(profile, key), text);
            if (!Contains(keys, key))
                keys.push_back(key);
        }
    }

    void DeleteAllBut(const DataTexts& texts)
    {
        for (const std::string& key : std::exchange(keys, {})) {
            if (texts.contains(key))
                keys.push_back(key);
            else if (!BelongsToAnother(key))
                Put(ProfileKey(profile, key), {});
        }
    }

    void Commit(const DataCallback& callback)
    {
        Put(KeyListKey(dataIdentifier, profile),
            keys.empty() ? std::nullopt : std::optional(fmt::to_string(fmt::join(keys, ";"))));
        if (Preferences::Flush())
            return Answer(callback);
        // Otherwise the next flush would carry out what is answered as failed.
        for (const auto& [key, text] : std::exchange(before, {}))
            Put(key, text);
        Answer(callback,
            DataOperationResult::Failure(DataErrorCodes::CannotSaveData, "The preferences could not be written."));
    }

private:
    void Put(const std::string& storedKey, const std::optional<std::string>& text)
    {
        before.emplace(
            storedKey, Preferences::Has(storedKey) ? std::optional(Preferences::GetText(storedKey)) : std::nullopt);
        text ? Preferences::SetText(storedKey, *text) : Preferences::Delete(storedKey);
    }

    // Containers that store each property under its own key share these keys: a property that has left this container
    // may stand in another one by now.
    bool BelongsToAnother(const std::string& key) const
    {
        return std::ranges::any_of(DataIdentifiers(), [&](const std::string& other) {
            return other != dataIdentifier && Contains(ReadKeyList(other, profile), key);
        });
    }

    std::string dataIdentifier;
    std::string profile;
    Keys keys;
    std::map<std::string, std::optional<std::string>> before; // By stored key.
};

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
    Change change(DataIdentifier(), ProfileIdentifier());
    change.DeleteAllBut(texts);
    change.Write(texts);
    change.Commit(callback);
}

void KeystashDataProvider::SaveSelected(const DataTexts& texts, DataCallback callback)
{
    Change change(DataIdentifier(), ProfileIdentifier());
    change.Write(texts);
    change.Commit(callback);
}

void KeystashDataProvider::IsProfileEmpty(
    const std::string& profile, std::function<void(const DataOperationResult&, bool isEmpty)> callback)
{
    callback({}, ReadKeyList(DataIdentifier(), profile).empty());
}

void KeystashDataProvider::DeleteProfileData(const std::string& profile, DataCallback callback)
{
    Change change(DataIdentifier(), profile);
    change.DeleteAllBut({});
    change.Commit(callback);
}

void DescribeProviders(Engine::Types& types)
{
    types.Add<IDataProvider>("Halvern.Data.IDataProvider").Interface();
    types.Add<KeystashDataProvider>("Halvern.Data.KeystashDataProvider").Base<IDataProvider>();
}

} // namespace Halvern::Data
