#pragma once

#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "Engine/Bridge/Bridge.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// What all ads share that a phone's plug-in shows as web pages. Each kind has a class of the plug-in of its own.
namespace Halvern::CrossPromo {

// What the plug-in replaces in the page, in this order, as JSON.
using ContentMap = std::vector<std::pair<std::string, std::string>>;
std::string ToJson(const ContentMap& contents);
inline constexpr const char* VideoPlaceholder = "$asset_path_0$";
inline constexpr const char* InstalledGamesPlaceholder = "$whitelist_0$";

// A game that the page has on it, when it was tapped or seen.
struct WebEventData {
    std::vector<std::string> links; // Whom to tell of it.
    std::string platformId;         // Of the game, in its store.
};

struct WebAppImpressEvent {
    std::vector<WebEventData> data;
};

struct MoreGamesClickCallbackData {
    std::string type;
    std::string platformId;
};

struct MoreGamesImpressionCallbackData {
    std::string type;
    std::vector<std::string> platformIds;
};

// None, after a warning, for data that makes no sense.
template<class T>
std::unique_ptr<T> ReadEventData(const std::string& data)
{
    try {
        return Json::DeserializeFromString<T>(data);
    } catch (const std::exception& problem) {
        Log::WarningFormat("[CP] The page of an ad sent data that cannot be read: {0}", problem.what());
        return nullptr;
    }
}

// After so many seconds without a word of the plug-in, a show has failed.
inline constexpr double LongestPluginSilence = 10;

// Runs calls to the plug-in. False, after an error, when one of them throws.
bool CallPlugin(const std::function<void()>& calls);

// The controller of an ad unit that the plug-in shows. Main thread only.
class IWebViewController {
public:
    virtual ~IWebViewController() = default;
    virtual void HandleAdEvent(const std::string& adId, const std::string& eventId, const std::string& data) = 0;
};

// Listens to the plug-in, which may call from any thread, and hands on to the controller of the present service. Once
// that has gone, nobody hears of the ads that it has shown.
class AndroidCallbackHandler final : public Engine::Bridge::Object {
public:
    explicit AndroidCallbackHandler(AdUnit adUnit);
};

} // namespace Halvern::CrossPromo
