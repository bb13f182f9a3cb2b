#pragma once

#include "Engine/Store/Preferences.h"

#include <string>
#include <type_traits>

// A whole number, a float or a text in the preferences, read and written at every access.
template<class T>
struct StoredValue {
    std::string key;
    T fallback{};

    T Get() const
    {
        if constexpr (std::is_same_v<T, int>)
            return Engine::Preferences::GetInt(key, fallback);
        else if constexpr (std::is_same_v<T, float>)
            return Engine::Preferences::GetFloat(key, fallback);
        else
            return Engine::Preferences::GetText(key, fallback);
    }
    void Set(const T& value) const
    {
        if constexpr (std::is_same_v<T, int>)
            Engine::Preferences::SetInt(key, value);
        else if constexpr (std::is_same_v<T, float>)
            Engine::Preferences::SetFloat(key, value);
        else
            Engine::Preferences::SetText(key, value);
    }
};

// A switch in the preferences. Saves hold some as 1 and some as 5; every other number reads as off.
struct StoredFlag {
    std::string key;
    int storedForTrue = 1;
    bool fallback = false;

    bool Get() const { return Engine::Preferences::GetInt(key, fallback ? storedForTrue : 0) == storedForTrue; }
    void Set(bool value) const { Engine::Preferences::SetInt(key, value ? storedForTrue : 0); }
};
