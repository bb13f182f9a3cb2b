/*
 * Keeps a text as a key or a raw string with its parameters, and resolves it into a stored value.
 * Edits go through MarkDirty, which resolves at once unless a batch edit is open; Value resolves
 * only when something has changed, then raises ValueUpdated. The parameters are entries too, so
 * each can be a key with its own translation.
 */
#include "UI/Localization/LocalizedText.h"

#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Text/LocalizedText.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Types/Types.h"
#include "UI/Localization/CompositeFormat.h"
#include "UI/Localization/LanguageFollower.h"

#include <algorithm>

namespace Halvern::Localization {

void DescribeLocalizedText(Engine::Types& types)
{
    types.Add<LocalizedEntry>("Halvern.Localization.LocalizedEntry")
        .Field(
            "isLocaleKey", &LocalizedEntry::isValueLocalizedStringKey, Engine::FormerName("isValueLocalizedStringKey"))
        .Field("localeKey", &LocalizedEntry::localizedStringKey, Engine::FormerName("localizedStringKey"))
        .Field("rawString", &LocalizedEntry::rawString);
    types.Add<LocalizedText>("Halvern.Localization.LocalizedText")
        .Field("localizedEntry", &LocalizedText::localizedEntry)
        .Field("localizedTextParams", &LocalizedText::localizedTextParams);
}

LocalizedEntry::LocalizedEntry(std::string text, bool isKey)
    : isValueLocalizedStringKey(isKey)
{
    (isKey ? localizedStringKey : rawString) = std::move(text);
}

std::string LocalizedEntry::Value() const
{
    if (!isValueLocalizedStringKey)
        return rawString;
    // The key stands in for its translation until the service runs.
    return RunningLocalization() ? Halvern::LocalizedText(localizedStringKey) : localizedStringKey;
}

LocalizedText::LocalizedText(LocalizedEntry entry, std::vector<LocalizedEntry> parameters)
    : localizedEntry(std::move(entry))
    , localizedTextParams(std::move(parameters))
{
}

LocalizedText& LocalizedText::operator=(const LocalizedText& other)
{
    // Only the content is taken over. The handlers and the count of open batch edits remain those
    // of this object.
    localizedEntry = other.localizedEntry;
    localizedTextParams = other.localizedTextParams;
    isDirty = true;
    // Resolving now matters only to those who wait for ValueUpdated. Without them the next call of
    // Value does it.
    if (ValueUpdated.HasHandlers())
        MarkDirty();
    return *this;
}

const std::string& LocalizedText::Value() const
{
    if (isDirty) {
        value = Resolve();
        // Cleared before the event, so a handler that calls Value gets the stored text and does
        // not start the work again.
        isDirty = false;
        ValueUpdated.Raise();
    }
    return value;
}

std::string LocalizedText::Resolve() const
{
    const ILocalizationService* service = RunningLocalization();
    try {
        // Without the service the parameters are not put in, and the entry's own text is returned
        // at the end.
        if (service && !localizedTextParams.empty())
            return localizedEntry.isValueLocalizedStringKey
                ? service->GetStringFormat(localizedEntry.localizedStringKey, Parameters())
                : CompositeFormat(localizedEntry.rawString, Parameters());
    } catch (const FormatException& exception) {
        // The text is then returned below with its places unfilled.
        Log::ErrorFormat("Incorrect parameters count ({0}) in LocalizedText using localized string key \"{1}\". "
                         "FormatException message: {2}",
            localizedTextParams.size(), localizedEntry.localizedStringKey, exception.what());
    } catch (...) {
        // Other exceptions end here as well, so Value still has a text to store.
        Engine::PlainLog::CurrentException("the localization service");
    }
    return localizedEntry.Value();
}

std::vector<std::string> LocalizedText::Parameters() const
{
    std::vector<std::string> values;
    values.reserve(localizedTextParams.size());
    for (const LocalizedEntry& entry : localizedTextParams)
        values.push_back(entry.Value());
    return values;
}

void LocalizedText::SetLocalizedStringKey(std::string key)
{
    localizedEntry = LocalizedEntry(std::move(key));
    MarkDirty();
}

void LocalizedText::SetRawString(std::string text)
{
    localizedEntry = LocalizedEntry(std::move(text), false);
    MarkDirty();
}

void LocalizedText::SetParameter(int index, LocalizedEntry entry)
{
    if (index < 0)
        return Exceptions::Throw(std::invalid_argument("Index has to be greater than 0"));
    const auto place = static_cast<std::size_t>(index);
    // A gap is filled with default entries: index 2 on an empty list makes three, of which the
    // last is set below.
    localizedTextParams.resize(std::max(localizedTextParams.size(), place + 1));
    localizedTextParams[place] = std::move(entry);
    MarkDirty();
}

void LocalizedText::MarkDirty()
{
    isDirty = true;
    // Raised inside a batch edit too. If a handler calls Value, the text is resolved there and the
    // call below finds nothing to do.
    BecameDirty.Raise();
    if (openBatchEdits == 0)
        Value();
}

void LocalizedText::EndBatchEdit()
{
    // Tested before the count goes down, so it cannot fall below zero.
    if (openBatchEdits == 0)
        return Exceptions::Throw(std::logic_error("No batch edit is open"));
    // Only the last end resolves. With two edits open the first call goes from 2 to 1 and leaves
    // the text dirty; the second reaches 0 and resolves all the changes together.
    if (--openBatchEdits == 0)
        Value();
}

} // namespace Halvern::Localization
