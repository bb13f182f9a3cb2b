/*
 * Carries the clicks and the impression of one ad to the cross-promotion service and remembers
 * what has been counted. Both look the service up at the moment they happen and hand it a copy of
 * the facts, while the results of a click go back into the ad's own facts. A click is a coroutine
 * that raises Clicked at its end; an impression is a plain call guarded by a flag.
 */
#include "CrossPromo/Ads/AdBase.h"

#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "CrossPromo/CrossPromoService.h"

#include <random>
#include <stdexcept>

namespace Halvern::CrossPromo {

std::string NewAdId()
{
    // Not from the game's randomness, which ads must not disturb.
    std::random_device random;
    // The mask keeps random bits and the mark sets fixed ones: 0x0fff with 0x4000 turns 0x9abc
    // into 0x4abc, the version digit of a random UUID.
    const auto part = [&random](std::uint32_t mask, std::uint32_t mark) { return (random() & mask) | mark; };
    return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:08x}{:04x}", part(~0u, 0), part(0xffff, 0), part(0x0fff, 0x4000),
        part(0x3fff, 0x8000), part(~0u, 0), part(0xffff, 0));
}

void ReportDisposedAd()
{
    Exceptions::Throw(
        std::logic_error("This ad is disposed and should no longer be used. Request new ad through the service."));
}

AdBase::AdBase(AdUnit adUnit, const CrossPromo::DisplayedAdInfo& facts)
    : adUnit(adUnit)
    , facts(std::make_shared<CrossPromo::DisplayedAdInfo>(facts))
{
}

std::shared_ptr<IAdInfo> AdBase::DisplayedAdInfo() const
{
    return std::make_shared<CrossPromo::DisplayedAdInfo>(*facts);
}

void AdBase::Click()
{
    // The coroutine holds a shared pointer, so the ad outlives the wait. The ad must already be
    // owned by one, or shared_from_this throws.
    ClickAsync(shared_from_this());
}

Engine::Task<> AdBase::ClickAsync(
    std::shared_ptr<AdBase> ad, std::optional<std::string> appId, std::vector<std::string> endpoints)
{
    auto* service = Core::GetService<CrossPromoService>();
    if (!service)
        co_return;
    try {
        // Copied before the click, so AlreadyClicked in it still tells of earlier clicks.
        const auto info = ad->DisplayedAdInfo();
        if (appId) {
            ad->facts->alreadyClicked = co_await service->ExecuteClickAsync(ad->adUnit, info, *appId, endpoints);
            ad->facts->alreadyClickedSplit.insert(*appId);
        } else {
            ad->facts->alreadyClicked = co_await service->ExecuteClickAsync(ad->adUnit, info);
        }
        // Raised whatever the service returned; an exception skips it.
        ad->clicked.Raise();
    } catch (const std::exception& problem) {
        Log::ErrorFormat("[CP] Exception during click: {0}.", problem.what());
    }
}

void AdBase::ImpressOnce(bool doAdvanceQueue)
{
    auto* service = Core::GetService<CrossPromoService>();
    // The flag is set even without a service, so a later call does not make up for the impression.
    if (!std::exchange(impressionTracked, true) && service)
        service->ExecuteImpression(adUnit, DisplayedAdInfo(), doAdvanceQueue);
}

void AdBase::AddTrackingParam(const std::string& key, const std::string& value)
{
    if (facts->trackingEvents)
        facts->trackingEvents->AddParameter(key, value);
}

bool AdBase::CanBeUsed() const
{
    if (isDestroyed)
        ReportDisposedAd();
    return !isDestroyed;
}

} // namespace Halvern::CrossPromo
