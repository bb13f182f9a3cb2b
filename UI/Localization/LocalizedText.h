#pragma once

#include "Engine/Base/Event.h"

#include <string>
#include <utility>
#include <vector>

namespace Engine {
class Types;
}

namespace Halvern::Localization {

// A key, or a text that reads the same in every language.
struct LocalizedEntry {
    LocalizedEntry() = default;
    explicit LocalizedEntry(std::string text, bool isKey = true);

    // The key itself while there is no service.
    std::string Value() const;

    bool isValueLocalizedStringKey = true;
    std::string localizedStringKey;
    std::string rawString;
};

// A text to hand around: an entry with parameters that are entries too. It is resolved when it is read or changed, and
// does not hear of a new language by itself. A copy takes the content, not who subscribed.
class LocalizedText {
public:
    LocalizedText() = default;
    explicit LocalizedText(LocalizedEntry entry, std::vector<LocalizedEntry> parameters = {});
    explicit LocalizedText(std::string key, std::vector<LocalizedEntry> parameters = {})
        : LocalizedText(LocalizedEntry(std::move(key)), std::move(parameters))
    {
    }
    LocalizedText(std::string text, bool isKey, std::vector<LocalizedEntry> parameters = {})
        : LocalizedText(LocalizedEntry(std::move(text), isKey), std::move(parameters))
    {
    }
    LocalizedText(const LocalizedText& other)
        : LocalizedText(other.localizedEntry, other.localizedTextParams)
    {
    }
    LocalizedText& operator=(const LocalizedText& other);

    const std::string& Value() const;
    // As it was resolved last.
    const std::string& ToString() const { return value; }
    const LocalizedEntry& Entry() const { return localizedEntry; }
    std::vector<std::string> Parameters() const;

    void SetLocalizedStringKey(std::string key);
    void SetRawString(std::string text);
    void SetLocalizedStringParameter(int index, std::string key)
    {
        SetParameter(index, LocalizedEntry(std::move(key)));
    }
    void SetRawStringParameter(int index, std::string text)
    {
        SetParameter(index, LocalizedEntry(std::move(text), false));
    }

    void MarkDirty();
    // Changes between the two are resolved once, at the last end.
    void BeginBatchEdit() { openBatchEdits++; }
    void EndBatchEdit();

    Engine::Event<> BecameDirty;
    mutable Engine::Event<> ValueUpdated;

private:
    friend void DescribeLocalizedText(Engine::Types& types);

    void SetParameter(int index, LocalizedEntry entry);
    std::string Resolve() const;

    LocalizedEntry localizedEntry;
    std::vector<LocalizedEntry> localizedTextParams;
    int openBatchEdits = 0;
    mutable bool isDirty = true;
    mutable std::string value;
};

} // namespace Halvern::Localization
