#pragma once

#include "Game/Names.h"

#include <map>
#include <string>
#include <string_view>

// Settings that can be changed from afar. A read gives its default while no values are loaded, for a missing key, and
// for a text that is not of the wanted kind.
class RemoteValue {
public:
    using Table = std::map<std::string, std::string, std::less<>>;

    static bool IsRemoteConfigLoaded();
    static Event<>& RemoteConfigLoadingSucceeded();
    // For whoever fetches them: these replace all earlier values.
    static void RemoteConfigFetchedSuccess(Table config);

    static std::string GetParameter(std::string_view keyName, const char* defaultValue = "");
    static int GetParameter(std::string_view keyName, int defaultValue);
    // With "." before the fraction; "," only groups digits.
    static float GetParameter(std::string_view keyName, float defaultValue);
    // "True" or "False", in any letter case.
    static bool GetParameter(std::string_view keyName, bool defaultValue);
};
