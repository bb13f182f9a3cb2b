#pragma once

#include "Advertisements/Selectors/PatternEntryPlayer.h"
#include "Advertisements/Selectors/PatternSelectorConfigNode.h"
#include "Advertisements/Selectors/SelectionReason.h"
#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "Engine/Base/Ref.h"
#include "Engine/Base/Task.h"

#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Halvern::Advertisements::Selectors {

// The settings by which the pattern selector of one ad unit chooses, and its place in the patterns. The payer's place
// outlives the program.
class ParametersLoader final : public Engine::Tracked, public Engine::TaskOwner {
public:
    ParametersLoader(std::optional<CrossPromo::AdUnit> adUnit, std::string adUnitName);

    // From the cross-promotion server or the configuration, once.
    Engine::Task<> EnsureConfigLoaded();
    void ImportSelectorData(const CrossPromo::SelectorData& data);
    // The defaults until the settings are there.
    const CrossPromo::SelectorData& Data() const { return data; }

    const std::string& AdUnit() const { return adUnitName; }
    // With persistData: ever; otherwise since the start of the program.
    bool DidUserBuySomething() const;

    // These three are none until the settings are there.
    PatternEntryPlayer* DefaultPatternPlayer() const { return defaultPatternPlayer.get(); }
    PatternEntryPlayer* PayerPatternPlayer() const { return payerPatternPlayer.get(); }
    PatternEntryPlayer* CurrentPlayer() const { return currentPlayer; }
    void SetCurrentPlayer(PatternEntryPlayer* player) { currentPlayer = player; }
    void OnSuccessfulImpression();

    // Sends the event of an impression that mediation missed.
    static void ReportSelectedProvider(const MissedImpressionReport& report);

private:
    void OnPurchaseMade();

    std::optional<CrossPromo::AdUnit> adUnit; // None: the defaults hold.
    std::string adUnitName;
    CrossPromo::SelectorData data = CreateDefaultSelector();
    std::unique_ptr<PatternEntryPlayer> defaultPatternPlayer;
    std::unique_ptr<PatternEntryPlayer> payerPatternPlayer;
    PatternEntryPlayer* currentPlayer = nullptr;
    bool purchaseEventReceived = false;
    Engine::Subscription purchases;
    Engine::Subscription payerSteps;
};

// The settings of all units that have loaded theirs, by the name of the unit. For testers.
struct LoadedParameters {
    static LoadedParameters& Current();

    std::map<std::string, Engine::Ref<ParametersLoader>> byAdUnit;
};

} // namespace Halvern::Advertisements::Selectors
