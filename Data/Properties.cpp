#include "Data/Properties.h"

#include "Core/Logging/Log.h"

#include <algorithm>
#include <typeinfo>
#include <utility>

namespace Halvern::Data {
namespace {

// Has it a key, a tag and a type that can be stored?
bool CanBeSaved(const std::string& key, const std::string& tag, const ISmartProperty& property)
{
    const Engine::Type* type = Engine::DynamicTypeOf(typeid(property));
    const bool isDescribed = type && type->CanCreate() && type->Is(Engine::TypeOf<ISmartProperty>());
    return isDescribed && !key.empty() && key.find(';') == std::string::npos && tag.find(';') == std::string::npos;
}

// The existing property if the request wants its type.
std::shared_ptr<ISmartProperty> CheckType(const PropertyData& record, const ISmartProperty& wanted)
{
    if (&record.property->ValueType() == &wanted.ValueType())
        return record.property;
    const ISmartProperty& property = *record.property;
    const Engine::Type* type = Engine::DynamicTypeOf(typeid(property));
    Log::ErrorFormat("Property with Key '{0}' was already created with different type '{1}'.", record.key,
        type ? type->FullName() : typeid(property).name());
    return nullptr;
}

} // namespace

void Properties::Initialize(std::vector<DataContainerConfiguration> configurations, std::string defaultKey)
{
    containers = std::move(configurations);
    defaultContainerKey = std::move(defaultKey);
}

const DataContainerConfiguration* Properties::FindContainer(const std::string& containerKey) const
{
    const auto found = std::ranges::find(containers, containerKey, &DataContainerConfiguration::key);
    return found == containers.end() ? nullptr : &*found;
}

const DataContainerConfiguration* Properties::FindContainerOfProperty(const std::string& key) const
{
    const auto found = std::ranges::find_if(
        containers, [&](const DataContainerConfiguration& container) { return container.FindProperty(key); });
    return found == containers.end() ? nullptr : &*found;
}

std::shared_ptr<ISmartProperty> Properties::GetProperty(const std::string& key, std::shared_ptr<ISmartProperty> initial,
    const std::string& containerKey, const std::string& tag)
{
    if (!CanBeSaved(key, tag, *initial)) {
        Log::ErrorFormat(
            "Property '{0}' with tag '{1}' will not be saved: its type must be described, its key must not "
            "be empty, and neither may hold a \";\".",
            key, tag);
        return GetTemporaryProperty(key, std::move(initial));
    }
    const std::string& wantedContainer = containerKey.empty() ? defaultContainerKey : containerKey;
    if (const auto old = Find(key); old && old->isQueuedForDelete)
        RemoveProperty(key); // Otherwise what is stored in it from now on would go too.
    const auto record = Find(key);
    if (!record)
        return Create(key, std::move(initial), ResolveContainer(key, wantedContainer), tag);
    auto property = CheckType(*record, *initial);
    if (property) {
        RequestContainer(*record, wantedContainer);
        RequestTag(*record, tag);
    }
    return property;
}

std::shared_ptr<ISmartProperty> Properties::GetTemporaryProperty(
    const std::string& key, std::shared_ptr<ISmartProperty> initial)
{
    const auto record = Find(key);
    return record ? CheckType(*record, *initial) : Create(key, std::move(initial), {}, {});
}

std::string Properties::ResolveContainer(const std::string& key, const std::string& requestedContainerKey) const
{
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
    const std::size_t version = configured ? configured->FindProperty(key)->converters.size() : 0;
    Log::InfoFormat("Create Property data '{0}' with default value '{1}', Data Container '{2}', version '{3}'", key,
        *initial, container, version);
    const auto record = std::make_shared<PropertyData>();
    record->key = key;
    record->property = std::move(initial);
    record->requestDataContainerKey = container;
    if (!container.empty())
        record->requestTag = tag;
    record->version = static_cast<std::uint32_t>(version);
    Store(record);
    PropertyCreated.Raise(*record);
    return record->property;
}

void Properties::Store(const std::shared_ptr<PropertyData>& record)
{
    records[record->key] = record;
    record->valueChanges =
        record->property->SmartPropertyValueChanged().Subscribe([this, record = record.get()](ISmartProperty&) {
            record->wasChanged = true;
            PropertyUpdated.Raise(*record);
        });
}

void Properties::RequestContainer(PropertyData& record, const std::string& containerKey)
{
    if (!record.requestDataContainerKey.empty()) {
        if (record.requestDataContainerKey != containerKey)
            Log::ErrorFormat("You are trying to access property '{0}' from two different data containers: '{1}' and "
                             "'{2}'. This is not supported. Call either GetProperty or GetTemporaryProperty for one "
                             "property key.",
                record.key, record.requestDataContainerKey, containerKey);
        return;
    }
    record.requestDataContainerKey = ResolveContainer(record.key, containerKey);
    const std::string& current = record.CurrentDataContainerKey();
    if (!record.loadingDataContainerKey.empty() && record.loadingDataContainerKey != current) {
        Log::InfoFormat("Changing container for property '{0}' from '{1}' to '{2}' based on request change.",
            record.key, record.loadingDataContainerKey, current);
        RememberMove(Find(record.key), record.loadingDataContainerKey);
    }
    if (const auto copy = std::exchange(record.copyElsewhere, nullptr))
        AddLoaded(copy);
}

void Properties::RequestTag(PropertyData& record, const std::string& tag)
{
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
    if (!existing) {
        Store(loaded);
        if (loaded->CurrentDataContainerKey() != from)
            RememberMove(loaded, from);
        return;
    }
    // The container that it belongs to knows best; a copy elsewhere is left from before a move.
    const std::string& current = existing->CurrentDataContainerKey();
    const bool isOutdated = from != current && existing->loadingDataContainerKey == current && !current.empty();
    if (isOutdated && existing->requestDataContainerKey.empty())
        existing->copyElsewhere = loaded;
    if (!isOutdated) {
        const bool isTemporary = current.empty();
        if (&existing->property->ValueType() == &loaded->property->ValueType()) {
            existing->loadingDataContainerKey = from;
            existing->version = loaded->version;
            existing->property->SetValueFrom(*loaded->property);
        } else {
            Log::ErrorFormat("The stored value of property '{0}' is of type '{1}' and was left out: the property was "
                             "already created with type '{2}'.",
                existing->key, loaded->property->ValueType(), existing->property->ValueType());
            if (isTemporary)
                return; // And stays so: it may be of a type that cannot be saved.
            existing->loadingDataContainerKey = from;
        }
    }
    if (existing->CurrentDataContainerKey() != from)
        RememberMove(existing, from);
}

bool Properties::RemoveProperty(const std::string& key)
{
    const auto record = Find(key);
    if (!record)
        return false;
    records.erase(key);
    record->valueChanges.End();
    PropertyRemoved.Raise(*record);
    return true;
}

void Properties::RestoreIntoSuccessor(const PropertyData& record)
{
    const auto successor = Find(record.key);
    if (!successor || successor.get() == &record)
        return;
    successor->wasStored |= record.wasStored;
    if (!successor->wasChanged && &successor->property->ValueType() == &record.property->ValueType())
        successor->property->SetValueFrom(*record.property);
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
        if (!containerKey.empty() && record->CurrentDataContainerKey() == containerKey)
            found.push_back(record);
    }
    return found;
}

std::vector<std::shared_ptr<PropertyData>> Properties::ToStoreIn(const std::string& containerKey) const
{
    auto found = InContainer(containerKey);
    for (const auto& move : moves) {
        const bool isHereOnly =
            move->from == containerKey && !move->hasArrived && Find(move->record->key) == move->record;
        if (isHereOnly && std::ranges::find(found, move->record) == found.end())
            found.push_back(move->record);
    }
    return found;
}

bool Properties::MoveProperties(const std::string& sourceContainerKey, const std::string& targetContainerKey)
{
    if (!FindContainer(targetContainerKey))
        return false;
    if (sourceContainerKey == targetContainerKey)
        return true;
    for (const auto& record : InContainer(sourceContainerKey)) {
        record->requestDataContainerKey = targetContainerKey;
        RememberMove(record, sourceContainerKey);
    }
    return true;
}

void Properties::RememberMove(const std::shared_ptr<PropertyData>& record, const std::string& from)
{
    const auto known =
        std::ranges::find_if(moves, [&](const auto& move) { return move->record == record && move->from == from; });
    if (known == moves.end())
        moves.push_back(std::make_shared<Move>(record, from));
    else
        (*known)->hasArrived = false;
}

bool Properties::WasPropertyMovedToOrFromContainer(const std::string& containerKey) const
{
    return std::ranges::any_of(moves, [&](const auto& move) {
        return move->from == containerKey || move->record->CurrentDataContainerKey() == containerKey;
    });
}

void Properties::ForgetMoves(const std::vector<std::shared_ptr<Move>>& done)
{
    std::erase_if(moves, [&](const auto& move) { return std::ranges::find(done, move) != done.end(); });
}

} // namespace Halvern::Data
