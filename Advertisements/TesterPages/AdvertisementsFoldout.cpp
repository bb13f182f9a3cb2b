/*
 * Builds the tester page for advertisements, with one section for each ad result type that has a
 * controller. AddRequests makes the buttons that go through the controller and logs calls, answers
 * and state events. AddStatus lists the unit's providers and refreshes their state on a timer,
 * while the section's title follows the controller's state events. The buttons, timers and
 * listeners hold controllers and providers by reference or pointer, so those must outlive the
 * page's elements.
 */
#include "Core/Advertisements/AdvertisementsConfigNode.h"
#include "Core/Advertisements/AdvertisementsExtensions.h"
#include "Core/Advertisements/DescribeAdUnit.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Core/Text/ClassName.h"

#include <initializer_list>
#include <map>
#include <string_view>

namespace Halvern::Advertisements {
namespace {

using namespace Halvern::TesterGUI;

constexpr int StatusRefreshTime = 100; // Milliseconds.
// Used by the buttons that call a provider directly; Show() on the controller uses
// DefaultPlacement.
constexpr const char* ProviderPlacement = "testergui";
const Engine::Color SelectedProviderColor{0.6f, 0.3f, 0.7f, 0.8f};

// Without a provider the controller would log each question.
bool IsReady(IAdUnitControllerBase& controller)
{
    return controller.CurrentProvider() && controller.IsReady();
}

std::string ReadyOrNothing(IAdUnitControllerBase& controller)
{
    return IsReady(controller) ? "Ready" : "";
}

// Cuts the first occurrence of each part, in the given order and with case respected. A part that
// does not occur changes nothing.
std::string Without(std::string name, std::initializer_list<std::string_view> parts)
{
    for (const std::string_view part : parts) {
        if (const std::size_t place = name.find(part); place != std::string::npos)
            name.erase(place, part.size());
    }
    return name;
}

// "LevelPlay" for the rewarded unit's LevelPlayRewardedProvider.
std::string ShortName(const IAdUnitProviderBase& provider, const std::string& adUnitName)
{
    // The unit's name is cut only if it is spelled as in the class name. AddStatus therefore needs
    // the name made from the result type: "Rewarded" matches in LevelPlayRewardedProvider.
    return Without(ClassName(provider), {"Provider", adUnitName});
}

std::string TextOf(const std::string& adUnitName, const IAdResult& result)
{
    // The pointer cast gives null for other results, which then get the shorter text without
    // WasRewarded.
    if (const auto* rewarded = dynamic_cast<const IRewardedAdResult*>(&result))
        return Format(
            "ShowResult Callback: {0} WasRewarded:{1} Result: {2}", adUnitName, rewarded->WasRewarded(), result);
    return Format("ShowResult Callback for {0} Result: {1}", adUnitName, result);
}

// What the tester may ask of one unit, and what came of it.
void AddRequests(IElementFactory& factory, IAdUnitControllerBase& controller, const std::string& name, bool autoPrepare)
{
    // Created first because the buttons write to it, but placed on the page further down, below
    // them.
    ILogFoldout& log = factory.GetLogFoldout("Logs");
    // Logs the call before making it, so that an answer that comes at once stands below its
    // question.
    const auto add = [&](const char* text, const std::string& line, std::function<void()> action) -> Button& {
        return factory.AddButton(text, [&log, line, action] {
            log.LogSent(line);
            action();
        });
    };
    // The console may be closed when the answer comes.
    const auto tell = [&log, section = Engine::Ref(log.GetVisualElement())](const std::string& text) {
        // The log is held by plain reference, so it may be touched only after its element has
        // proved to be there still.
        if (section)
            log.LogIncoming(text + " " + AdvertisementsExtensions::TimeSinceStartup());
    };
    add("Show()", "Called: Show(OnShowResult,\"default\");", [=, &controller] {
        // The callback copies the name and tell, since the answer can come long after AddRequests
        // has returned.
        controller.ShowForAnyResult([=](IAdResult& result) { tell(TextOf(name, result)); }, DefaultPlacement);
    });
    // With automatic preparation on, the button is slightly faded but still works.
    add("Prepare()", "Called: .Prepare(OnPrepare,\"default\");", [=, &controller] {
        controller.Prepare(
            [=](bool isReady) { tell(Format("PrepareResult Callback for {0} Ready : {1}", name, isReady)); });
    }).opacity = autoPrepare ? 0.8f : 1;
    factory.AddLabel(Format("Auto prepare: {0}", autoPrepare ? "Enabled" : "Disabled"));
    // Null for a unit that is not a banner, which then gets no Hide and Destroy buttons.
    if (auto* banners = dynamic_cast<IBannerController*>(&controller)) {
        factory.AddLabel("Hide:");
        add("Hide()", "Called: Hide();", [banners] { banners->Hide(); });
        add("Destroy()", "Called: Destroy()", [banners] { banners->Destroy(); });
    }
    factory.Add(log.GetVisualElement());
    // Logs state changes whatever caused them, so those of automatic preparation show up as well.
    factory.Content().Listen(
        controller.StateChanged(), [&log](AdState state) { log.LogIncoming(Format("{0} event", state)); });
}

// The unit's providers, each with buttons of its own that go past the controller.
void AddStatus(IElementFactory& parent, IAdUnitControllerBase& controller, const std::string& name)
{
    // A function rather than a text, because the timer below asks for it again and readiness
    // changes. It copies the name, as it outlives this call.
    const auto title = [name, &controller] {
        return Format("Controller Status {0}  {1}", name, ReadyOrNothing(controller));
    };
    IElementFactory& factory = parent.AddSubFactory(title());
    Label& active = factory.AddLabel("Controller status:");
    // Lets the timer find the label of the provider that is active at the moment.
    std::map<IAdUnitProviderBase*, Label*> labels;
    for (IAdUnitProviderBase* provider : controller.Providers()) {
        labels[provider] = &factory.AddLabel(ShortName(*provider, name));
        IElementFactory& row = factory.AddRow();
        // The results of both calls are dropped; the status label below shows what becomes of
        // them.
        row.AddButton("Prepare", [provider] { provider->Prepare(ProviderPlacement); }).widthPercent = 47;
        row.AddButton("Show", [provider] { provider->Show(ProviderPlacement); }).widthPercent = 47;
        Label& status = factory.AddLabel("Status: ");
        factory.ExecuteEvery(
            [provider, &status] {
                status.text = Format("   Status: [{0}]\n   [Ready:{1}]", provider->State(), provider->IsReady());
            },
            StatusRefreshTime, true);
    }
    // Copies the title function and the map of labels, which would otherwise be gone when the
    // timer next runs. The labels themselves belong to the page.
    factory.ExecuteEvery(
        [=, &factory, &controller, &active] {
            factory.SetText(title());
            // Read anew at each refresh, since the controller may have changed its provider.
            IAdUnitProviderBase* current = controller.CurrentProvider();
            active.text = current ? Format("Active provider: [{0}]\n[Ready:{1}] [State:{2}]", ShortName(*current, name),
                                        controller.IsReady(), controller.State())
                                  : Format("No active provider: [Null] [State:{0}]", controller.State());
            // Visits all labels, not just the active one, so that the provider that was active
            // before loses its colour.
            for (const auto& [provider, label] : labels)
                label->background = provider == current ? std::optional(SelectedProviderColor) : std::nullopt;
        },
        StatusRefreshTime, true);
}

// Goes through the known result types and puts both groups of controls into a section for each
// unit.
class AdvertisementsFoldout final : public ITesterGUIFoldout {
    std::string Name() const override { return "Advertisements Tester"; }

    void FillContent(IElementFactory& factory) override
    {
        auto* service = Core::GetService<IAdvertisementsService>();
        factory.AddLabel("Available ad units:");
        for (const Engine::Type* resultType : GetAdResultTypes()) {
            // Without the service the controller is none for each type: the page then holds just
            // its heading, and an error is logged for each.
            IAdUnitControllerBase* controller = service ? service->FindController(*resultType) : nullptr;
            const std::string name = GetAdUnitName(*resultType);
            if (!controller) {
                Log::ErrorFormat("[AdvertisementsFoldout:{0}] Controller was not returned", resultType->ShortName());
                continue;
            }
            IElementFactory& unit = factory.AddSubFactory(name);
            AddRequests(unit, *controller, name,
                AdvertisementsConfigNode::Current().GetConfigForAdUnit(*resultType).autoPrepare);
            // "MoreGames" for IMoreGamesAdResult, whose unit is called "CrossPromoMoreGames".
            AddStatus(unit, *controller, Without(resultType->ShortName().substr(1), {"Result", "Ad"}));
            // Called once by hand because the listener reports changes only, and the unit may be
            // ready already when the page opens.
            const auto showTitle = [=, &unit] { unit.SetText(name + " " + ReadyOrNothing(*controller)); };
            showTitle();
            unit.Content().Listen(controller->StateChanged(), [showTitle](AdState) { showTitle(); });
        }
    }
};

} // namespace

// The class is local to this file, so this registration is what makes it known to the rest of the
// program.
void DescribeAdvertisementsFoldout(Engine::Types& types)
{
    types.Add<AdvertisementsFoldout>("Halvern.Advertisements.TesterGUI.AdvertisementsFoldout")
        .Base<ITesterGUIFoldout>();
}

} // namespace Halvern::Advertisements
