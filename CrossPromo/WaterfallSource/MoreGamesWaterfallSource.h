#pragma once

#include "CrossPromo/Interface/IAdUnitController.h"
#include "CrossPromo/WaterfallSource/ServerRecords.h"
#include "Engine/Base/Task.h"

#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Halvern::CrossPromo {

// Asks the server, once for the whole run, for the page that lists several games, and tells its controller where that
// page is and what is on it.
class MoreGamesWaterfallSource : public Engine::TaskOwner {
public:
    void QueryForMoreGames(const std::string& appId, const std::string& advertisingId);
    // It hears at once what is already known. None to let go of it.
    void AttachController(IMoreGamesController* newController);
    bool ContentFetched() const { return response.has_value(); }

private:
    Engine::Task<> FetchContent(CrossPromoWaterfallQuery query);
    bool OnContentFetched(const std::string& content); // False for one that makes no sense.

    IMoreGamesController* controller = nullptr;
    std::optional<MoreGamesResponse> response;
    std::map<std::string, std::shared_ptr<IAdInfo>> adInfos; // By game.
};

} // namespace Halvern::CrossPromo
