#pragma once

#include "CrossPromo/Interface/IAd.h"
#include "CrossPromo/Interface/WaterfallEntry.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

class IClickTarget;

// Keeps the queues of one ad unit, and makes its ads.
class IAdUnitController {
public:
    virtual ~IAdUnitController() = default;

    virtual bool IsAvailable() const = 0; // It has received entries.
    virtual void Initialize() = 0;
    virtual void Deinitialize() = 0;
    virtual std::shared_ptr<IAd> GetAdForPlacement(const std::string& placement) = 0; // None when none is ready.
    // Adds to the queues.
    virtual void SetWaterfallsData(const std::vector<WaterfallEntry>& entries) = 0;
    virtual bool IsAdAvailableForPlacement(const std::string& placement) = 0;
    // Past the ad that was just shown.
    virtual void AdvanceQueue(const std::string& placement) = 0;
};

// On a controller whose ads fill the screen.
class IFullscreenAdController {
public:
    virtual ~IFullscreenAdController() = default;

    virtual bool IsCurrentlyDisplayingFullscreenAd() const = 0;
};

class IMoreGamesController {
public:
    virtual ~IMoreGamesController() = default;

    // The address of the page, and the games on it by id.
    virtual void SetMoreGamesData(
        const std::string& contentUrl, std::map<std::string, std::shared_ptr<IAdInfo>> adInfos) = 0;
    virtual void SetClickTarget(std::shared_ptr<IClickTarget> clickTarget) = 0;
};

} // namespace Halvern::CrossPromo
