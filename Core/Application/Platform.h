#pragma once

#include <string_view>

namespace Halvern {

// The platform that the program was built for, as the build wrote it beside the configuration.
class Platform {
public:
    enum Number : int {
        MissingPlatformFile = -2,
        Unknown = 0,
        iOS = 1,
        tvOS = 2,
        Android = 3,
        Amazon = 4,
        Windows = 5,
        WSAPlayer = 5,
        macOS = 7,
        WindowsStandalone = 8,
        Linux = 9,
        WebGL = 10,
        SamsungTV = 11,
        Switch = 12,
        DedicatedServer = 13,
        PS4 = 14,
        PS5 = 15,
        XboxOne = 16,
        XboxSeries = 17,
    };
    static constexpr int AllPlatforms[] = {iOS, tvOS, Amazon, Android, Windows, macOS, WindowsStandalone, Linux, WebGL,
        SamsungTV, Switch, DedicatedServer, PS4, PS5, XboxOne, XboxSeries};

    // One of these numbers, or another one that a newer build wrote. Read once; a missing file is looked for each time.
    static int Current();
    static std::string_view CurrentPlatformName() { return GetPlatformName(Current()); }
    static void ReloadCurrentPlatformFile();
    static std::string_view GetPlatformName(int platform);

private:
    static inline int current = -1;
};

} // namespace Halvern
