/*
 * Shows which pattern each ad unit follows and where its players stand, and lets a tester move
 * them on or pretend a purchase. Draw builds the whole page from the loaded parameters, which are
 * shared with the selectors. Two kinds of timers keep it current: those of the labels rewrite
 * their texts, and that of the page calls Draw again when the number of units changes.
 */
#include "Advertisements/Selectors/ParametersLoader.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IBusinessLogicService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Types/Types.h"

namespace Halvern::Advertisements {
namespace {

using namespace Halvern::TesterGUI;
using BusinessLogic::IBusinessLogicService;
using Selectors::LoadedParameters;
using Selectors::ParametersLoader;
using Selectors::PatternEntryPlayer;

constexpr int RefreshTime = 200; // Milliseconds.

// "c [m] m  Mediation": the letter whose turn it is stands in brackets.
std::string ShowPattern(const PatternEntryPlayer& player)
{
    std::string text;
    for (int i = 0; i < static_cast<int>(player.PatternString().size()); i++) {
        const char letter = player.PatternString()[static_cast<std::size_t>(i)];
        // For the pattern "cm" at index 1 this gives "c " and then the m in green within brackets.
        // An index outside the text marks no letter.
        text += i == player.Index() ? Format("[<color=green>{0}</color>] ", letter) : Format("{0} ", letter);
    }
    return text + Format(" {0}", player.CurrentStep());
}

std::string ShowParameters(const ParametersLoader& parameters)
{
    const CrossPromo::SelectorData& data = parameters.Data();
    std::string text = Format("Timeout: {0}ms\nCurrent Pattern Player: {1} pattern\nDefaultPattern: {2}\n"
                              "Payer Pattern Mechanism On: {3}\nIs Paying user: {4}\n",
        data.timeoutMs, parameters.CurrentPlayer()->Name(), data.defaultPattern, data.payerPatternOn,
        parameters.DidUserBuySomething());
    // The payer pattern and the threshold are told only while their mechanism is on, as they have
    // no effect otherwise.
    if (data.payerPatternOn)
        text += Format("Payer Pattern: {0}\n", data.payerPattern);
    text += Format("Ecpm Mechanism On: {0}\n", data.ecpmOn);
    if (data.ecpmOn)
        text += Format("Ecpm threshold: {0}\n", data.ecpmThreshold);
    return text + Format("Persistence across sessions: {0}", data.persistData);
}

// Works on the loader's own player, not on a copy: the label follows its real position, and the
// button really moves it on.
void AddPlayer(IElementFactory& factory, const ParametersLoader& parameters, PatternEntryPlayer& player)
{
    Label& label = factory.AddLabel("");
    factory.ExecuteEvery(
        [&] {
            // Players are told apart by address, so two with the same pattern are not confused.
            // The current one reads "[Pattern X]", the other "Pattern X".
            const bool isCurrent = parameters.CurrentPlayer() == &player;
            label.text = Format("{0}Pattern {1}{2} Index: {3} loop: {4} \n{5}", isCurrent ? "[" : "", player.Name(),
                isCurrent ? "]" : "", player.Index(), player.Loop(), ShowPattern(player));
        },
        RefreshTime, true);
    factory.AddButton("Advance Player", [&player] { player.AdvanceStep(); });
}

void AddAdUnit(IElementFactory& page, const ParametersLoader& parameters)
{
    IElementFactory& factory = page.AddSubFactory(parameters.AdUnit());
    Label& label = factory.AddLabel("");
    factory.ExecuteEvery([&] { label.text = ShowParameters(parameters); }, RefreshTime, true);
    AddPlayer(factory, parameters, *parameters.DefaultPatternPlayer());
    // Decided while drawing. If the mechanism is switched on later, the label above tells so at
    // its next refresh, but this player appears only with the next Draw.
    if (parameters.Data().payerPatternOn)
        AddPlayer(factory, parameters, *parameters.PayerPatternPlayer());
}

void Draw(IElementFactory& factory)
{
    // Draw also runs on a page that is already filled, so the old elements have to go first, or
    // each unit would be listed twice.
    factory.Clear();
    const auto& units = LoadedParameters::Current().byAdUnit;
    if (units.empty()) {
        factory.AddLabel("No patterns loaded");
        factory.AddLabel(
            "This can happen when no ad units were prepared (list populates when an ad unit starts to load.");
        return;
    }
    factory.AddLabel("Loaded Patterns:");
    for (const auto& [name, parameters] : units) {
        // A unit may be listed without parameters; it is passed over.
        if (parameters)
            AddAdUnit(factory, *parameters);
    }
    // The purchase buttons need the service that records purchases, so without it the page ends
    // with the patterns.
    if (!Core::GetService<IBusinessLogicService>())
        return;
    factory.AddLabel("Simulate payer");
    factory.AddButton("Simulate Purchase", [&factory] {
        Core::GetService<IBusinessLogicService>()->TrackCustomPurchase(2, "TEST", "TEST_simulated_purchase");
        factory.LogResult("This user has just spent 2usd");
    });
    factory.AddButton("Clear Purchase Status", [&factory] {
        Core::GetService<IBusinessLogicService>()->ClearPurchaseStatus();
        factory.LogResult("Paying user flag cleared.");
    });
}

class PatternSelectorFoldout final : public ITesterGUIFoldout {
    std::string Name() const override { return "Pattern Selector"; }

    void FillContent(IElementFactory& factory) override
    {
        Draw(factory);
        // Another unit may load its settings while the page is open.
        factory.ExecuteEvery(
            [&factory, shown = LoadedParameters::Current().byAdUnit.size()]() mutable {
                if (shown != LoadedParameters::Current().byAdUnit.size())
                    Draw(factory);
                shown = LoadedParameters::Current().byAdUnit.size();
            },
            RefreshTime);
    }
};

} // namespace

void DescribePatternSelectorFoldout(Engine::Types& types)
{
    types.Add<PatternSelectorFoldout>("Halvern.Advertisements.Selectors.PatternSelectorFoldout")
        .Base<ITesterGUIFoldout>();
}

} // namespace Halvern::Advertisements
