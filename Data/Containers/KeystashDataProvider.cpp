/*
 * Keeps the texts of a container in the engine's preferences, next to a list of their keys for
 * each identifier and profile. Loading, deleting and the test for emptiness go by that list alone.
 * Each save or delete builds a Change, which reads the list, puts or removes texts while noting
 * what stood there before, and at last commits list and texts with one flush. A set of initialised
 * identifiers, shared by all providers, lets a write take a key out of the lists of other
 * containers.
 */
#include "Data/Containers/KeystashDataProvider.h"

#include "Core/Logging/Log.h"
#include "Data/Containers/DataContainerFormatters.h"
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

// The profile "p1" and the key "gold" give "p1#gold".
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
    const std::string chunk = StringContainerToDictionaryProviderFormatter::ChunkPrefix(dataIdentifier);
    for (std::size_t start = 0; start < list.size();) {
        // The identifier may hold a ";".
        const bool isChunk = list.compare(start, chunk.size(), chunk) == 0;
        // With the identifier "a;b", the list "chunk_a;b_0;chunk_a;b_1" splits into two keys, as
        // the search starts behind the prefix. The last key has no ";" after it, so its end is cut
        // down to the size of the list.
        const std::size_t end = std::min(list.find(';', isChunk ? start + chunk.size() : start), list.size());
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

// Changes the texts of one container and profile, with their list.
class Change {
public:
    // The list is read with this-> because the parameters are moved from by then. It needs keys to
    // be declared after the other two members.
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
            // A key that another container took is gone from this list, so it counts as new here
            // and is taken back.
            if (!Contains(keys, key)) {
                keys.push_back(key);
                TakeFromOthers(key);
            }
        }
    }

    void DeleteAllBut(const DataTexts& texts)
    {
        // The old list is walked while the new one fills: "a;b;c" with texts for a and c leaves
        // "a;c" and deletes b.
        for (const std::string& key : std::exchange(keys, {})) {
            if (texts.contains(key))
                keys.push_back(key);
            else
                Put(ProfileKey(profile, key), {});
        }
    }

    // What could not be written stays for the next flush of the preferences, or is taken back.
    enum class WhenItFails { Keep, TakeBack };
    void Commit(const DataCallback& callback, WhenItFails whenItFails = WhenItFails::Keep)
    {
        // Before the flush, so that texts and list are written out together.
        PutKeyList(dataIdentifier, keys);
        if (Preferences::Flush())
            return Answer(callback);
        if (whenItFails == WhenItFails::TakeBack) {
            // Restored before the answer, so that whoever is called finds the old texts and lists.
            // The map is emptied first because Put fills it again.
            for (const auto& [key, text] : std::exchange(before, {}))
                Put(key, text);
        }
        Answer(callback,
            DataOperationResult::Failure(DataErrorCodes::CannotSaveData, "The preferences could not be written."));
    }

private:
    void Put(const std::string& storedKey, const std::optional<std::string>& text)
    {
        // The first entry for a key stands, so a list that is put twice in one change still goes
        // back to its state before the change. No value means the key was absent, and putting that
        // back deletes it.
        before.emplace(
            storedKey, Preferences::Has(storedKey) ? std::optional(Preferences::GetText(storedKey)) : std::nullopt);
        text ? Preferences::SetText(storedKey, *text) : Preferences::Delete(storedKey);
    }

    void PutKeyList(const std::string& identifier, const Keys& list)
    {
        Put(KeyListKey(identifier, profile),
            list.empty() ? std::nullopt : std::optional(fmt::to_string(fmt::join(list, ";"))));
    }

    // Containers that store each property under its own key share these keys: the last one to write a property has it.
    void TakeFromOthers(const std::string& key)
    {
        for (const std::string& other : DataIdentifiers()) {
            Keys theirs = ReadKeyList(other, profile);
            // Only the list of the other container changes, as the text already belongs to this
            // one. Left in that list, the key would let the other container delete the text with
            // its own next full save.
            if (other != dataIdentifier && std::erase(theirs, key) > 0)
                PutKeyList(other, theirs);
        }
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
    // From here on, writes of other containers can take keys out of this one's list.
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
    // With a and b stored and b and c given, a is deleted, b is overwritten and c is added.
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
    // Works on the profile that was passed, which need not be the provider's own. Taking back on
    // failure keeps the promise of the interface that a failed delete deletes nothing.
    Change change(DataIdentifier(), profile);
    change.DeleteAllBut({});
    change.Commit(callback, Change::WhenItFails::TakeBack);
}

void DescribeProviders(Engine::Types& types)
{
    types.Add<IDataProvider>("Halvern.Data.IDataProvider").Interface();
    types.Add<KeystashDataProvider>("Halvern.Data.KeystashDataProvider").Base<IDataProvider>();
}

} // namespace Halvern::Data
