/*
 * Reads the build's platform number from a text resource, holds it for the whole process and maps
 * numbers to names.
 */
#include "Core/Application/Platform.h"

#include "Core/Text/TextUtility.h"
#include "Engine/Objects/Resources.h"

#include <charconv>
#include <iterator>

namespace Halvern {

int Platform::Current()
{
    if (current < 0)
        ReloadCurrentPlatformFile();
    return current;
}

void Platform::ReloadCurrentPlatformFile()
{
    current = MissingPlatformFile;
    const auto text = Engine::Resources::Read("Core/BuildDefines/platformInfo", {".txt"});
    if (!text)
        return;
    const std::string digits = Utility::TextUtility::RemoveWhitespaces(*text);
    const char* end = digits.data() + digits.size();
    // The whole text must be one number: "8" gives 8, while "8a", an empty file or a number too
    // large for int gives Unknown.
    if (const auto [stop, error] = std::from_chars(digits.data(), end, current); error != std::errc() || stop != end)
        current = Unknown;
}

std::string_view Platform::GetPlatformName(int platform)
{
    // The number is the index. No enumerator has 6, but its entry must stay, or 7 would no longer
    // give "macOS".
    static constexpr std::string_view names[] = {"Unknown", "iOS", "tvOS", "Android", "Amazon", "WSAPlayer", "Unknown",
        "macOS", "WindowsStandalone", "Linux", "WebGL", "SamsungTV", "Nintendo Switch", "Dedicated Server", "PS4",
        "PS5", "XboxOne", "XboxSeries"};
    return platform >= 0 && platform < static_cast<int>(std::size(names)) ? names[platform] : names[Unknown];
}

} // namespace Halvern
