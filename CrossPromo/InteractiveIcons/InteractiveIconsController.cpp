/*
 * Turns the next usable entry of a placement's queue into an interactive icon and holds it by id
 * until OnAdUnloaded drops it. The held icons are also the record of which games are taken, so a
 * game stays blocked until its icon is reported as unloaded.
 */
#include "CrossPromo/InteractiveIcons/InteractiveIconsController.h"

#include "Core/Logging/Log.h"

#include <algorithm>

namespace Halvern::CrossPromo {

std::shared_ptr<IAd> InteractiveIconsController::GetAdForPlacement(const std::string& placement)
{
    AdQueue* queue = FindQueue(placement);
    if (!queue)
        return nullptr;
    // Bounded by the queue's size, so that the search ends without an ad when each look meets a
    // game that already has an icon.
    for (int looked = 0; looked < queue->Size(); looked++) {
        const auto next = FindNext(placement);
        if (!next)
            return nullptr;
        const bool isShown = std::ranges::any_of(
            icons, [&](const auto& entry) { return entry.second->PromotedAppId() == next->internalId; });
        if (isShown) {
            queue->Advance();
            continue;
        }
        const auto icon = std::make_shared<InteractiveIcon>(next, placement);
        icons[icon->Identifier()] = icon;
        Log::InfoFormat(
            "[CP] Add icon id to icons. Id: {0} Uri: {1}.", icon->Identifier(), next->LocalContentAssetUrl());
        queue->Advance();
        Log::InfoFormat("[CP] Created interactive icon ad with content at index {0} out of {1}.",
            next->ContentIndex + 1, next->contents.size());
        return icon;
    }
    return nullptr;
}

void InteractiveIconsController::OnAdUnloaded(const std::string& adId)
{
    Log::InfoFormat("[CP] Icon with id {0} has been unloaded.", adId);
    icons.erase(adId);
}

} // namespace Halvern::CrossPromo
