#pragma once

#include "Core/Logging/Log.h"
#include "Core/Text/TextUtility.h"
#include "Engine/Base/Event.h"
#include "Engine/Store/Preferences.h"

#include <charconv>
#include <concepts>
#include <optional>
#include <string>
#include <utility>

namespace Halvern::TesterGUI {

// How a value lies in the preferences: as a text that no locale changes.
inline std::string ToStoredText(const std::string& value)
{
    return value;
}
std::string ToStoredText(std::same_as<bool> auto value)
{
    return value ? "True" : "False";
}
std::string ToStoredText(std::floating_point auto value)
{
    return fmt::format("{}", value);
}

// None for a text that is no such value.
template<class T>
std::optional<T> FromStoredText(const std::string& text)
{
    if constexpr (std::is_same_v<T, std::string>) {
        return text;
    } else if constexpr (std::is_same_v<T, bool>) {
        return Utility::TextUtility::ParseBool(text);
    } else {
        T value{};
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
    }
}

// A choice of the tester that survives the end of the program. Read once, when it is made.
template<class T>
class PrefsParam {
public:
    explicit PrefsParam(const std::string& prefsKey, T defaultValue = {})
        : key("TesterGuiPrefs_" + prefsKey)
        , lastValue(std::move(defaultValue))
    {
        if (!HasValue())
            return;
        const std::string stored = Engine::Preferences::GetText(key);
        if (auto value = FromStoredText<T>(stored))
            lastValue = std::move(*value);
        else
            Log::Error(Format("[TesterGUI:PrefsParam] Failed to parse stored value for key {0}={1} with exception "
                              "'{2}'. This issue should be transient - will dissapear when new values are serialized",
                key, stored, "not a value of this kind"));
    }
    virtual ~PrefsParam() = default;

    const T& Value() const { return lastValue; }
    // Nothing happens when it is the same, except that an empty text is stored the first time.
    void SetValue(const T& value)
    {
        if (value == lastValue && (HasValue() || !std::is_same_v<T, std::string> || value != T()))
            return;
        SaveValue(value);
        onChanged.Raise();
    }
    virtual void SaveValue(const T& newValue)
    {
        lastValue = newValue;
        Engine::Preferences::SetText(key, ToStoredText(newValue));
        Engine::Preferences::Flush();
    }
    bool HasValue() const { return Engine::Preferences::Has(key); }

    const std::string key; // Of the preference.
    Engine::Event<> onChanged;

private:
    T lastValue;
};

// The same for a value that several owners write: read anew each time. Throws for a stored text that is no such value.
template<class T>
class PrefsParamPrefs {
public:
    explicit PrefsParamPrefs(const std::string& key, T defaultValue = {})
        : key("PrefsParam_" + key)
        , value(std::move(defaultValue))
    {
    }

    bool HasValue() const { return Engine::Preferences::Has(key); }
    bool IsSet() const { return HasValue(); }
    const T& Value()
    {
        if (HasValue())
            value = FromStoredText<T>(Engine::Preferences::GetText(key)).value();
        return value;
    }
    void SetValue(T newValue)
    {
        value = std::move(newValue);
        Engine::Preferences::SetText(key, ToStoredText(value));
        Engine::Preferences::Flush();
        onChanged.Raise();
    }

    const std::string key;
    Engine::Event<> onChanged; // Also when the value is the same.

private:
    T value;
};

using BoolParam = PrefsParam<bool>;
using FloatParam = PrefsParam<float>;
using StringParam = PrefsParam<std::string>;

} // namespace Halvern::TesterGUI
