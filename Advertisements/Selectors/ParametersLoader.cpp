/*
 * Gathers the settings of a pattern selector and keeps its two pattern players. EnsureConfigLoaded
 * picks the source, waits for the remote timeout and passes the result to ImportSelectorData,
 * which builds the players and restores the payer's place. Afterwards, impressions advance the
 * current player and purchases reset the payer's one. The place in the payer pattern is stored in
 * the preferences under the name of the ad unit, so that name has to be different for each unit.
 */
#include "Advertisements/Selectors/ParametersLoader.h"

#include "Advertisements/Selectors/RemoteTimeout.h"
#include "Core/Configuration/Config.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IBusinessLogicService.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Engine/Objects/World.h"
#include "Engine/Store/Preferences.h"

namespace Halvern::Advertisements::Selectors {

using BusinessLogic::IBusinessLogicService;
using Engine::Preferences;

ParametersLoader::ParametersLoader(std::optional<CrossPromo::AdUnit> adUnit, std::string adUnitName)
    : adUnit(adUnit)
    , adUnitName(std::move(adUnitName))
{
}

Engine::Task<> ParametersLoader::EnsureConfigLoaded()
{
    // ImportSelectorData creates this player, so its presence means that the settings are there.
    if (defaultPatternPlayer)
        co_return;
    if (!Core::Try<IBusinessLogicService>([this](auto& businessLogic) {
            purchases = businessLogic.PurchaseMade().Subscribe([this] { OnPurchaseMade(); });
        }))
        Log::Info("[PatternSelector] No business logic found!");

    const auto settings = Core::Config().GetConfigNode<PatternSelectorConfigNode>();
    // Started before the server is asked, so that the two requests overlap; the wait for it comes
    // further down.
    if (settings->loadTimeoutFromFirebase)
        RemoteTimeout::Current().Fetch();
    // Stays in force if there is no ad unit, no service or no answer, or if the request throws.
    CrossPromo::SelectorData loaded = CreateDefaultSelector();
    if (!settings->loadRemoteSelectorConfiguration) {
        loaded = settings->selectorConfigManual;
    } else if (auto* crossPromo = adUnit ? Core::GetService<CrossPromo::ICrossPromoService>() : nullptr) {
        try {
            if (const auto answer = co_await crossPromo->GetPatternSelectorDataAsync(*adUnit))
                loaded = *answer;
            else
                Log::InfoFormat("[PatternSelector] received null selector data for {0}, using defaults.", adUnitName);
        } catch (...) {
            Log::InfoFormat(
                "Exception while importing selector configuration from crosspromo {0}", Exceptions::Current());
        }
    }
    // Has to come before the import, which reads the timeout.
    co_await RemoteTimeout::Current().Fetched();
    ImportSelectorData(loaded);
}

void ParametersLoader::ImportSelectorData(const CrossPromo::SelectorData& newData)
{
    data = newData;
    // A remote timeout other than 0 wins: with 3000 in the data and 5000 from remote, 5000 holds.
    // If both are 0, DefaultTimeout does.
    if (const int timeout = RemoteTimeout::Current().Milliseconds())
        data.timeoutMs = timeout;
    if (data.timeoutMs <= 0) // As a record that leaves it out says.
        data.timeoutMs = DefaultTimeout;
    Log::InfoFormat("[PatternSelector] Imported selector data {0}", data);

    payerPatternPlayer =
        std::make_unique<PatternEntryPlayer>(PatternEntryPlayer::PayerName, data.payerPattern, data.loopPayerPattern);
    // The default pattern always starts over at its end, while the payer's does so only if the
    // data says so.
    defaultPatternPlayer =
        std::make_unique<PatternEntryPlayer>(PatternEntryPlayer::DefaultName, data.defaultPattern, true);
    const std::string key = "PatternSelector_PayerPatternIndex_" + adUnitName;
    // Each step is saved, even without persistData, which only decides whether the saved place is
    // read again. The restoring below raises this event too and so writes the place back, after
    // SetIndex has fitted it to a pattern that may be shorter than the saved index.
    payerSteps = payerPatternPlayer->OnStepChanged().Subscribe(
        [this, key] { Preferences::SetInt(key, payerPatternPlayer->Index()); });
    if (data.persistData && Preferences::Has(key))
        payerPatternPlayer->SetIndex(Preferences::GetInt(key));
    // A bare pointer to one of the players that were just replaced, so it must be set anew with
    // each import.
    SetCurrentPlayer(defaultPatternPlayer.get());

    LoadedParameters::Current().byAdUnit[adUnitName] = this;
}

bool ParametersLoader::DidUserBuySomething() const
{
    // Without persistData only a purchase event that arrived here counts, not what the business
    // logic remembers.
    if (!data.persistData)
        return purchaseEventReceived;
    return Core::Ask<IBusinessLogicService>(&IBusinessLogicService::HasMadePurchase);
}

void ParametersLoader::OnSuccessfulImpression()
{
    if (currentPlayer)
        currentPlayer->AdvanceStep();
}

void ParametersLoader::OnPurchaseMade()
{
    // Set even before the settings are there, so a purchase during loading is not forgotten.
    purchaseEventReceived = true;
    if (payerPatternPlayer)
        payerPatternPlayer->Reset();
}

void ParametersLoader::ReportSelectedProvider(const MissedImpressionReport& report)
{
    auto* analytics = Core::GetService<Firebase::IFirebaseService>();
    if (!analytics || !IsFallbackFill(report.crossPromoSelectionReason))
        return;
    // A failure here is only logged, so it does not disturb the handling of the finished
    // advertisement.
    try {
        analytics->LogEvent(GetFirebaseEventName(report.crossPromoSelectionReason), report.ToDictionary());
    } catch (...) {
        Log::WarningFormat("[PatternSelector:{0}] Exception while sending event to firebase: {1}",
            "ReportSelectedProvider", Exceptions::Current());
    }
}

LoadedParameters& LoadedParameters::Current()
{
    return Engine::World::Current().Room<LoadedParameters>();
}

} // namespace Halvern::Advertisements::Selectors
