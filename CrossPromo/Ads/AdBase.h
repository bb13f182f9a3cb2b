#pragma once

#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "CrossPromo/Interface/IAd.h"
#include "CrossPromo/Tracking/DisplayedAdInfo.h"
#include "Engine/Base/Task.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

class CrossPromoService;

// Names an ad to those who display it.
std::string NewAdId(); // "0f8fad5b-d9cb-469f-a165-70867728950e".

// Reports the misuse of an ad that is over.
void ReportDisposedAd();

// What most ads have in common: events, facts, and how clicks and impressions reach the service. One whose service has
// gone counts nothing any more.
class AdBase : public IAd, public std::enable_shared_from_this<AdBase> {
public:
    AdBase(AdUnit adUnit, const CrossPromo::DisplayedAdInfo& facts);

    const std::string& Identifier() const { return identifier; }

    Engine::Event<>& Shown() final { return shown; }
    Engine::Event<>& Hidden() final { return hidden; }
    Engine::Event<>& ShowFailed() final { return showFailed; }
    Engine::Event<>& Clicked() final { return clicked; }

    // A copy.
    std::shared_ptr<IAdInfo> DisplayedAdInfo() const override;
    // Clicked follows once the click has been carried out.
    void Click() override;
    void Destroy() override { isDestroyed = true; }
    // Only the first time.
    void Impress() override { ImpressOnce(true); }
    void AddTrackingParam(const std::string& key, const std::string& value) override;

protected:
    void ImpressOnce(bool doAdvanceQueue);
    // Of the whole ad or, with an id, of one game on it.
    static Engine::Task<> ClickAsync(
        std::shared_ptr<AdBase> ad, std::optional<std::string> appId = {}, std::vector<std::string> endpoints = {});
    // False, after the misuse was reported, for one that is destroyed.
    bool CanBeUsed() const;

    const AdUnit adUnit;
    std::shared_ptr<CrossPromo::DisplayedAdInfo> facts; // Never none.
    bool isDestroyed = false;
    bool impressionTracked = false;

    Engine::Event<> shown;
    Engine::Event<> hidden;
    Engine::Event<> showFailed;
    Engine::Event<> clicked;

private:
    const std::string identifier = NewAdId();
};

} // namespace Halvern::CrossPromo
