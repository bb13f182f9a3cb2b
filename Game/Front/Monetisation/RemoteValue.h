#pragma once

#include "Game/Base/Names.h"
#include "Game/Front/Monetisation/RemoteKeys.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

// Settings that can be changed from afar. A read gives its default while no values are loaded, for a missing key, and
// for a text that is not of the wanted kind.
class RemoteValue {
public:
    using Table = std::map<std::string, std::string, std::less<>>;

    // Once the values are loaded, another fetch must be forced; the event of success then comes at once.
    static void InitializeAndFetch(bool forceFetch = false);
    static bool IsRemoteConfigLoaded();
    static bool IsFetching();
    static Event<>& RemoteConfigLoadingSucceeded();
    static Event<>& RemoteConfigLoadingFailed(); // Earlier values stay.
    // How a fetch ends: these values replace all earlier ones.
    static void RemoteConfigFetchedSuccess(Table config);
    static void RemoteConfigFetchedFail();

    static std::string GetParameter(std::string_view keyName, const char* defaultValue = "", bool toUpper = false);
    static int GetParameter(std::string_view keyName, int defaultValue);
    // With "." before the fraction; "," only groups digits.
    static float GetParameter(std::string_view keyName, float defaultValue);
    // "True" or "False", in any letter case.
    static bool GetParameter(std::string_view keyName, bool defaultValue);
    static bool ToBool(std::string text, bool defaultValue);

    template<class T>
    static auto GetParameter(const RemoteKey<T>& key)
    {
        return GetParameter(key.name, key.standard);
    }

    // A list of texts; separators at its ends do not count.
    static std::vector<std::string> GetSplitParameters(
        char separator, std::string_view keyName, const char* defaultValue = "");
    // Empty when a single one is no number.
    static std::vector<int> GetSplitParametersInt(
        char separator, std::string_view keyName, const char* defaultValue = "");
    static std::vector<float> GetSplitParametersFloat(
        char separator, std::string_view keyName, const char* defaultValue = "");
};
