/*
 * Shows how the mediation is set up, as values that a tester can copy, and offers its own checks.
 * The page reads the current settings and the attribution's identifier, then adds the two buttons,
 * and last the adapters and the ad unit identifiers. The values are read once, while the page is
 * filled, whereas the buttons act when they are pressed.
 */
#include "Advertisements/Mediation/LevelPlayConfigNode.h"
#include "Advertisements/Mediation/LevelPlayInitializer.h"
#include "Advertisements/Mediation/StandIn/MediationSdk.h"
#include "Core/Logging/Format.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Input/Input.h"
#include "Engine/Types/Types.h"

namespace Halvern::Advertisements {
namespace {

using namespace Halvern::TesterGUI;
using namespace LevelPlay;

// Gives the adapters twice: as one text for the clipboard and as a row each. A name "Foo" with
// version "1.2" becomes "Foo: 1.2" in the text and "Foo 1.2" in its row.
void AddAdapters(IElementFactory& factory, const std::vector<LevelPlayAdapterVersionInfo>& adapters)
{
    std::string list = "Android adapters:\n";
    for (const auto& [name, version] : adapters)
        list += Format("{0}: {1}\n", name, version);
    IElementFactory& versions = factory.AddSubFactory("Adapter Versions");
    // The text is captured by value, since the local string is gone by the time the button is
    // pressed.
    versions.AddButton("Copy adapter versions:", [list] {
        Engine::Input::SetClipboard(list);
        Engine::PlainLog::Info("[LevelPlayFoldout] Copied adapter info");
    });
    for (const auto& [name, version] : adapters)
        versions.AddCopiableValue("", name + " " + version);
}

// How the mediation is set up. Its buttons answer in the plain log, which no setting hides.
class LevelPlayFoldout final : public ITesterGUIFoldout {
    std::string Name() const override { return "LevelPlay"; }

    void FillContent(IElementFactory& factory) override
    {
        const LevelPlayConfigNode& settings = LevelPlayConfigNode::Current();
        factory.AddCopiableValue("App Key", settings.appKey);
        factory.AddCopiableValue("AdMob ID", settings.adMobAppId);
        factory.AddCopiableValue("Service ID", settings.serviceId);
        // The service may be absent; a label then says so, instead of the row silently lacking.
        if (auto* attribution = Core::GetService<Attribution::IAttributionService>())
            factory.AddCopiableValue("UserJourney Attribution Id (UniqueDeviceId)", attribution->UniqueDeviceId());
        else
            factory.AddLabel("(No User Journey Attribution Id (UniqueDeviceId)).");
        factory.AddButton("Test Suite", [] {
            // The suite is launched from the continuation, so it waits until the initialization
            // has ended. The validation below starts none.
            LevelPlayInitializer::EnsureIronSourceIsInitialized().Then([] {
                Engine::PlainLog::Info("[LevelPlayFoldout] Launching test suite.");
                MediationSdk::Current().LaunchTestSuite();
            });
        });
        factory.AddButton("Validate Integration", [] {
            Engine::PlainLog::Info("[LevelPlayFoldout] Validating integration. (check native logs)");
            MediationSdk::Current().ValidateIntegration();
        });

        const auto adapters = LevelPlayAdapterVersionInfo::AdapterList();
        // An empty list ends the page here, so the ad unit identifiers further down are left out
        // too.
        if (adapters.empty()) {
            factory.AddLabel("Adapter info not available.\nThis is normal when running in editor.");
            return;
        }
        AddAdapters(factory, adapters);
        IElementFactory& ids = factory.AddSubFactory("Ad Unit Ids:");
        for (const AdFormat format : {AdFormat::Rewarded, AdFormat::Interstitial, AdFormat::Banner}) {
            // A format with several identifiers gets one row for each, all under the same caption;
            // a format without any gets none.
            for (const std::string& id : settings.GetAdUnitIds(format))
                ids.AddCopiableValue(Format("{0}", format), id);
        }
    }
};

} // namespace

void DescribeLevelPlayFoldout(Engine::Types& types)
{
    types.Add<LevelPlayFoldout>("Halvern.Advertisements.LevelPlay.LevelPlayFoldout").Base<ITesterGUIFoldout>();
}

} // namespace Halvern::Advertisements
