#pragma once

#include "CrossPromo/Interface/IClickTarget.h"
#include "CrossPromo/WaterfallSource/CachedRequests.h"
#include "Engine/Base/Event.h"
#include "Engine/Objects/Routine.h"

#include <chrono>
#include <memory>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// Calls the tracking addresses of a click and follows them, up to a store's page where a derived class knows one.
// Addresses that cannot be reached are called again after a later answer.
class ClickTarget : public IClickTarget, public Engine::TaskOwner {
public:
    // Every click of every target, for the game.
    static Engine::Event<const IAdInfo&>& Click();

    ~ClickTarget() override { resending.Stop(); }
    int Priority() const override { return 0; }
    void Initialize() override { }
    void Deinitialize() override { }
    // These two tell of the click, and do nothing else.
    Engine::Task<bool> ExecuteClick(AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo) override;
    Engine::Task<bool> ExecuteClick(AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo, std::string appId,
        std::vector<std::string> trackingEndpoints) override;

protected:
    virtual bool MatchStoreUrl(const std::string& url) const = 0;
    // One after another, for ten seconds altogether, in which each has its share. The first store page that they lead
    // to; empty when there is none.
    Engine::Task<std::string> CallTrackingUrls(std::vector<std::string> urls);

private:
    Engine::Task<std::string> HandleRedirectClickEvent(std::string url, std::chrono::steady_clock::time_point end);
    Engine::Routine FireCachedRequests();

    CachedRequests cachedRequests;
    Engine::RoutineHandle resending;
};

} // namespace Halvern::CrossPromo
