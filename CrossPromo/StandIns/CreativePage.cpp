#include "CrossPromo/StandIns/CreativePage.h"

#include "Core/Files/FileUtility.h"
#include "Core/Trees/PropertyTree.h"
#include "CrossPromo/WebViews/WebView.h"

#include <charconv>
#include <filesystem>
#include <optional>
#include <string_view>

namespace Halvern::CrossPromo {
namespace {

constexpr std::uintmax_t LargestPage = 1 << 20; // Bytes.
constexpr std::size_t LongestText = 100;
constexpr std::size_t MostGames = 6;

std::string ToPath(std::string_view address)
{
    constexpr std::string_view scheme = "file://";
    if (!address.starts_with(scheme))
        return {};
    address.remove_prefix(scheme.size());
    if (std::filesystem::exists(address)) // It was not escaped.
        return std::string(address);
    std::string path;
    for (std::size_t i = 0; i < address.size(); i++) {
        unsigned char byte = 0;
        // "%20" becomes a space: both digits must be hexadecimal, and the loop's own step
        // completes the three characters. "%2G", or "%2" at the end, stays as it is.
        if (address[i] == '%' && i + 2 < address.size()
            && std::from_chars(&address[i + 1], &address[i + 3], byte, 16).ptr == &address[i + 3]) {
            path += static_cast<char>(byte);
            i += 2;
        } else {
            path += address[i];
        }
    }
    return path;
}

// Moves on behind it. None when the text lacks either mark, or is longer than anyone would show.
std::optional<std::string> TextBetween(std::string_view& page, std::string_view begin, std::string_view end)
{
    const std::size_t from = page.find(begin);
    const std::size_t to = from == std::string::npos ? from : page.find(end, from + begin.size());
    if (to == std::string::npos)
        return std::nullopt;
    const std::string_view text = page.substr(from + begin.size(), to - from - begin.size());
    // The end mark stays in front. After a game's id the rest starts at its closing quote, so the
    // search for the name begins inside the same tag. An overlong text is passed as well, though
    // none is returned.
    page.remove_prefix(to);
    return text.size() > LongestText ? std::nullopt : std::optional<std::string>(text);
}

} // namespace

CreativePage ReadCreativePage(const std::string& path, const std::string& contents)
{
    CreativePage result;
    std::string installed;
    if (const auto map = Json::GetPropertyTreeFromJson(contents)) {
        if (const auto asset = map->GetProperty(VideoPlaceholder))
            result.asset = ToPath(asset->Value());
        // With a separator on both sides, the id "ab" is not found in "abc".
        if (const auto games = map->GetProperty(InstalledGamesPlaceholder))
            installed = ", " + games->Value() + ", ";
    }
    std::error_code problem;
    // With an error code, a missing file is reported in problem rather than thrown.
    const auto size = std::filesystem::file_size(path, problem);
    const auto text = problem || size > LargestPage
        ? std::nullopt
        : Utility::FileUtility::ReadTextFile(path, Utility::TargetDirectory::Global);
    if (!text) {
        Log::WarningFormat("[CP] The page \"{0}\" of an ad cannot be shown.", path);
        return result;
    }
    std::string_view rest = *text;
    result.title = TextBetween(rest, "<title>", "</title>").value_or("");
    // Installed games do not count towards the limit. A missing mark or an overlong id or name
    // ends the list.
    while (result.games.size() < MostGames) {
        const auto id = TextBetween(rest, "data-game=\"", "\"");
        const auto name = id ? TextBetween(rest, ">", "<") : std::nullopt;
        if (!name)
            break;
        if (installed.find(", " + *id + ", ") == std::string::npos)
            result.games.push_back({*id, *name});
    }
    return result;
}

} // namespace Halvern::CrossPromo
