/*
 * Keeps the property records by key and decides which container and tag a property belongs to. A
 * record starts either with a request or with a load, and both ways end in Store, which also
 * listens for value changes. As either may come first, AddLoaded and RequestContainer merge the
 * two: a requested container outranks the one it was loaded from. Apart from where a record
 * belongs, storedIn tells which containers' data still hold it; ToStoreIn reads this before a save
 * and SetStored updates it afterwards, so that a moved value is not lost on the way.
 */
#include "Data/Properties.h"

#include "Core/Logging/Log.h"

#include <algorithm>
#include <typeinfo>
#include <utility>

namespace Halvern::Data {
namespace {

// Has it a key, a tag and a type that can be stored?
bool CanBeSaved(const std::string& key, const std::string& tag, const std::shared_ptr<ISmartProperty>& property)
{
    try {
        // A trial run whose only outcome is whether it throws. Exceptions other than
        // std::logic_error pass through to the caller.
        StoredProperty{property}.Check();
        return !key.empty() && key.find(';') == std::string::npos && tag.find(';') == std::string::npos;
    } catch (const std::logic_error&) {
        return false;
    }
}

// The existing property if the request wants its type.
std::shared_ptr<ISmartProperty> CheckType(const PropertyData& record, const ISmartProperty& wanted)
{
    // Compares addresses, not names: the types match only when both sides return the very same
    // type object.
    if (&record.property->ValueType() == &wanted.ValueType())
        return record.property;
    // Through a reference typeid gives the dynamic type of the property; applied to the pointer it
    // would give that of the pointer.
    const ISmartProperty& property = *record.property;
    const Engine::Type* type = Engine::DynamicTypeOf(typeid(property));
    Log::ErrorFormat("Property with Key '{0}' was already created with different type '{1}'.", record.key,
        type ? type->FullName() : typeid(property).name());
    return nullptr;
}

} // namespace

// The pointer leads into the containers vector and ends its life when Initialize replaces that.
const DataContainerConfiguration* Properties::FindContainer(const std::string& containerKey) const
{
    const auto found = std::ranges::find(containers, containerKey, &DataContainerConfiguration::key);
    return found == containers.end() ? nullptr : &*found;
}

const DataContainerConfiguration* Properties::FindContainerOfProperty(const std::string& key) const
{
    // If two containers list the same property, the earlier one in the configuration wins.
    const auto found = std::ranges::find_if(
        containers, [&](const DataContainerConfiguration& container) { return container.FindProperty(key); });
    return found == containers.end() ? nullptr : &*found;
}

std::shared_ptr<ISmartProperty> Properties::GetProperty(const std::string& key, std::shared_ptr<ISmartProperty> initial,
    const std::string& containerKey, const std::string& tag)
{
    // A property that cannot be saved still works in memory: it is handed out as a temporary one,
    // which belongs to no container.
    if (!CanBeSaved(key, tag, initial)) {
        Log::ErrorFormat("Property '{0}' with tag '{1}' will not be saved: the type of its value and SmartProperty<T> "
                         "must be described, its key must not be empty, and neither may hold a \";\".",
            key, tag);
        return GetTemporaryProperty(key, std::move(initial));
    }
    if (const auto old = Find(key); old && old->deletes > 0)
        RemoveProperty(key); // Otherwise what is stored in it from now on would go too.
    // Looked up again, because the record may just have been removed above.
    const auto record = Find(key);
    if (!record)
        return Create(key, std::move(initial), ResolveContainer(key, containerKey), tag);
    auto property = CheckType(*record, *initial);
    // Container and tag are passed on only once the type fits, so a request of the wrong type
    // leaves the record as it is.
    if (property) {
        RequestContainer(*record, containerKey);
        RequestTag(*record, tag);
    }
    return property;
}

std::shared_ptr<ISmartProperty> Properties::GetTemporaryProperty(
    const std::string& key, std::shared_ptr<ISmartProperty> initial)
{
    const auto record = Find(key);
    // An existing record is returned whatever its container, and no container is requested for it.
    // A new one gets neither container nor tag, so a later GetProperty can still set both.
    return record ? CheckType(*record, *initial) : Create(key, std::move(initial), {}, {});
}

std::string Properties::ResolveContainer(const std::string& key, const std::string& requestedContainerKey) const
{
    // The configuration outranks the request. For a property pinned to "a", a request for "b"
    // gives "a" with a warning, and a request for "" gives "a" silently.
    if (const DataContainerConfiguration* configured = FindContainerOfProperty(key)) {
        if (!requestedContainerKey.empty() && requestedContainerKey != configured->key)
            Log::WarningFormat("Trying to get property '{0}' from container '{1}', but it is configured in Data Config "
                               "with container '{2}'. Container '{2}' will be used for this property.",
                key, requestedContainerKey, configured->key);
        return configured->key;
    }
    if (FindContainer(requestedContainerKey))
        return requestedContainerKey;
    Log::ErrorFormat(
        "Attempting to GetProperty '{0}' from data container '{1}', but '{1}' is not valid data container. "
        "Property will not be saved.",
        key, requestedContainerKey);
    return {};
}

std::shared_ptr<ISmartProperty> Properties::Create(const std::string& key, std::shared_ptr<ISmartProperty> initial,
    const std::string& container, const std::string& tag)
{
    // A new property has the newest format.
    const DataContainerConfiguration* configured = FindContainerOfProperty(key);
    // With three converters configured the version is 3, so none of them is still due for a new
    // value. FindProperty cannot give null here, as the container was chosen by that very test.
    const std::size_t version = configured ? configured->FindProperty(key)->converters.size() : 0;
    Log::InfoFormat("Create Property data '{0}' with default value '{1}', Data Container '{2}', version '{3}'", key,
        *initial, container, version);
    const auto record = std::make_shared<PropertyData>();
    record->key = key;
    record->property = std::move(initial);
    record->requestDataContainerKey = container;
    // Left unset without a container, which is not the same as empty: RequestTag accepts the first
    // tag for an unset one, but reports a different tag once "" was requested.
    if (!container.empty())
        record->requestTag = tag;
    record->version = static_cast<std::uint32_t>(version);
    // Stored before the event is raised, so that a subscriber can already find the property by its
    // key.
    Store(record);
    PropertyCreated.Raise(*record);
    return record->property;
}

// Replaces whatever stands under the key; the callers come here only when nothing does.
void Properties::Store(const std::shared_ptr<PropertyData>& record)
{
    records[record->key] = record;
    // The lambda holds a plain pointer because the record owns this subscription: a shared one
    // would close a cycle and keep the record alive for good.
    record->valueChanges =
        record->property->SmartPropertyValueChanged().Subscribe([this, record = record.get()](ISmartProperty&) {
            record->wasChanged = true;
            PropertyUpdated.Raise(*record);
        });
}

void Properties::RequestContainer(PropertyData& record, const std::string& containerKey)
{
    // The first container requested stays. A different one is reported and otherwise ignored; only
    // MoveProperties changes it later.
    if (!record.requestDataContainerKey.empty()) {
        if (record.requestDataContainerKey != containerKey)
            Log::ErrorFormat("You are trying to access property '{0}' from two different data containers: '{1}' and "
                             "'{2}'. This is not supported. Call either GetProperty or GetTemporaryProperty for one "
                             "property key.",
                record.key, record.requestDataContainerKey, containerKey);
        return;
    }
    record.requestDataContainerKey = ResolveContainer(record.key, containerKey);
    // If the request came to nothing, this falls back to the container that the value was loaded
    // from, so a loaded property keeps its place.
    const std::string& current = record.CurrentDataContainerKey();
    if (!record.loadingDataContainerKey.empty() && record.loadingDataContainerKey != current)
        Log::InfoFormat("Changing container for property '{0}' from '{1}' to '{2}' based on request change.",
            record.key, record.loadingDataContainerKey, current);
    // Taken out before the call, since AddLoaded sets the copy aside again if there is still no
    // requested container. Say the value came from "a" and the copy from "b": a request for "b"
    // takes over the copy's value, a request for "a" only notes that "b" holds one too.
    if (const auto copy = std::exchange(record.copyElsewhere, nullptr))
        AddLoaded(copy);
}

void Properties::RequestTag(PropertyData& record, const std::string& tag)
{
    // Even an empty tag counts as the first request; Tag() then still gives the loaded one.
    if (!record.requestTag) {
        record.requestTag = tag;
        if (!record.loadingTag.empty() && record.loadingTag != tag)
            Log::InfoFormat("Changing tag for property '{0}' from '{1}' to '{2}' based on request change.", record.key,
                record.loadingTag, tag);
    } else if (*record.requestTag != tag) {
        Log::ErrorFormat(
            "You are trying to access property '{0}' with two different tags: '{1}' and '{2}'. This is not "
            "supported. Tag '{1}' will be used. If one of the tags is empty string, it means GetProperty "
            "was called without tag specified in one of the cases.",
            record.key, *record.requestTag, tag);
    }
}

void Properties::AddLoaded(const std::shared_ptr<PropertyData>& loaded)
{
    const auto existing = Find(loaded->key);
    const std::string& from = loaded->loadingDataContainerKey;
    loaded->wasStored = true;
    loaded->storedIn.insert(from);
    if (!existing)
        return Store(loaded);
    // The container that it belongs to knows best; a copy elsewhere is left from before a move.
    const std::string& current = existing->CurrentDataContainerKey();
    // Outdated means that the property's own container has already delivered. If it belongs to "a"
    // but only "b" has loaded so far, the value from "b" is taken for now, and "a" overwrites it
    // when it loads.
    const bool isOutdated = from != current && existing->loadingDataContainerKey == current && !current.empty();
    if (isOutdated && existing->requestDataContainerKey.empty()) {
        // Returns before storedIn is touched: until a request decides, ToStoreIn hands out the
        // copy itself for its container, so that a save there keeps it.
        existing->copyElsewhere = loaded;
        return;
    }
    if (!isOutdated) {
        const bool isTemporary = current.empty();
        if (&existing->property->ValueType() == &loaded->property->ValueType()) {
            // Container and version are set before the value, so whoever hears of the change finds
            // a record that fits it.
            existing->loadingDataContainerKey = from;
            existing->version = loaded->version;
            existing->property->SetValueFrom(*loaded->property);
        } else {
            Log::ErrorFormat("The stored value of property '{0}' is of type '{1}' and was left out: the property was "
                             "already created with type '{2}'.",
                existing->key, loaded->property->ValueType(), existing->property->ValueType());
            if (isTemporary)
                return; // And stays so: it may be of a type that cannot be saved.
            // The property keeps its own value but now counts as loaded from here.
            existing->loadingDataContainerKey = from;
        }
    }
    // Also reached for an outdated copy, whose value is ignored: its container still holds the
    // key, and storedIn has to say so.
    existing->wasStored = true;
    existing->storedIn.insert(from);
}

bool Properties::RemoveProperty(const std::string& key)
{
    const auto record = Find(key);
    if (!record)
        return false;
    // The local shared pointer keeps the record alive past this, so subscribers get a valid record
    // that can no longer be found by key.
    records.erase(key);
    // Others may still hold the property; without this their changes would go on raising
    // PropertyUpdated for a removed record.
    record->valueChanges.End();
    PropertyRemoved.Raise(*record);
    return true;
}

void Properties::BeginDelete(PropertyData& record)
{
    // A count, not a flag, as deletes may overlap: when one of two fails, 2 becomes 1 and the
    // record is still being deleted.
    record.deletes++;
    // The copy goes, but its container is noted: storedIn {a} with a copy from "b" becomes {a, b}.
    if (const auto copy = std::exchange(record.copyElsewhere, nullptr))
        record.storedIn.insert(copy->loadingDataContainerKey);
}

void Properties::EndDelete(const std::shared_ptr<PropertyData>& record, bool hasSucceeded)
{
    record->deletes--;
    // By now the key may hold this record, a new one made during the delete, or nothing. Comparing
    // pointers tells them apart, so a success never removes the new one.
    const auto current = Find(record->key);
    if (hasSucceeded) {
        if (current == record)
            RemoveProperty(record->key);
    } else if (current && current != record) {
        // The stored data outlived the failed delete, so the new record must know which containers
        // still hold the key.
        current->wasStored |= record->wasStored;
        current->storedIn.insert(record->storedIn.begin(), record->storedIn.end());
        if (!current->wasChanged && &current->property->ValueType() == &record->property->ValueType())
            current->property->SetValueFrom(*record->property);
    }
}

std::shared_ptr<PropertyData> Properties::Find(const std::string& key) const
{
    const auto found = records.find(key);
    return found == records.end() ? nullptr : found->second;
}

std::vector<std::shared_ptr<PropertyData>> Properties::InContainer(const std::string& containerKey) const
{
    std::vector<std::shared_ptr<PropertyData>> found;
    for (const auto& [key, record] : records) {
        // An empty key matches nothing; otherwise it would bring in the temporary properties.
        if (!containerKey.empty() && record->CurrentDataContainerKey() == containerKey)
            found.push_back(record);
    }
    return found;
}

std::vector<std::shared_ptr<PropertyData>> Properties::ToStoreIn(const std::string& containerKey) const
{
    std::vector<std::shared_ptr<PropertyData>> found;
    for (const auto& [key, record] : records) {
        const std::string& current = record->CurrentDataContainerKey();
        // After a move from "a" to "b", storedIn is {a} and both containers write the property.
        // Once "b" has saved, it is {a, b}, and the next save of "a" leaves it out. The value thus
        // stands in at least one of them throughout.
        const bool isHereOnly = record->storedIn.contains(containerKey) && !record->storedIn.contains(current);
        if (current == containerKey || isHereOnly)
            found.push_back(record);
        if (record->copyElsewhere && record->copyElsewhere->loadingDataContainerKey == containerKey)
            found.push_back(record->copyElsewhere);
    }
    return found;
}

void Properties::SetStored(
    const std::string& containerKey, const std::vector<std::shared_ptr<PropertyData>>& stored, Others others)
{
    // Erased before the insertion below, or the records just written would lose the container
    // again. If x and y were in "a" and only x was written, only x keeps it.
    if (others == Others::Gone) {
        for (const auto& [key, record] : records)
            record->storedIn.erase(containerKey);
    }
    for (const auto& record : stored)
        record->storedIn.insert(containerKey);
}

bool Properties::MoveProperties(const std::string& sourceContainerKey, const std::string& targetContainerKey)
{
    if (!FindContainer(targetContainerKey))
        return false;
    if (sourceContainerKey == targetContainerKey)
        return true;
    // Sets the request directly, as RequestContainer would refuse a second container. storedIn
    // stays, so the source is still known to hold the old values.
    for (const auto& record : InContainer(sourceContainerKey))
        record->requestDataContainerKey = targetContainerKey;
    return true;
}

std::set<std::string> Properties::DestinationsFrom(const std::string& containerKey) const
{
    std::set<std::string> found;
    for (const auto& [key, record] : records) {
        if (record->storedIn.contains(containerKey))
            found.insert(record->CurrentDataContainerKey());
    }
    // Properties at home here are no destination: with x moved to "b" and y still in "a", the set
    // for "a" goes from {a, b} to {b}.
    found.erase(containerKey);
    return found;
}

bool Properties::WasPropertyMovedToOrFromContainer(const std::string& containerKey) const
{
    // For a property that belongs to "b" but is stored in "a", this is true for "a" and for "b",
    // and false for "c".
    return std::ranges::any_of(records, [&](const auto& entry) {
        const std::string& current = entry.second->CurrentDataContainerKey();
        return std::ranges::any_of(entry.second->storedIn, [&](const std::string& from) {
            return from != current && (from == containerKey || current == containerKey);
        });
    });
}

} // namespace Halvern::Data
