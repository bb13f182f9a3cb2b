/*
 * Gives testers two pages of buttons for trying services by hand. FirebaseFoldout asks Core for
 * the analytics and remote config services at each press, so a page can be built before those
 * exist. QuixSDKAdsTesterGUI goes through the static calls of QuixSDK instead and so tries the
 * same path as game code that uses that class. Results appear as labels on the page or as lines in
 * the log.
 */
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Types/Types.h"
#include "Platform/LegacyFacade/QuixSDK.h"

namespace Halvern {
namespace TesterGUI::QuixSDK {
namespace {

using Thornlake::Quixline::QuixSDK;

// Analytics and remote values by hand.
class FirebaseFoldout final : public ITesterGUIFoldout {
public:
    std::string Name() const override { return "Firebase"; }

    void FillContent(IElementFactory& factory) override
    {
        // Both handlers hold the factory by reference and add to it when pressed, so it must live
        // as long as its buttons.
        factory.AddButton("Test Event", [&factory] { SendTestEvent(factory); });
        factory.AddButton("Fetch Remote Config", [&factory] { FetchRemoteConfig(factory); });
    }

private:
    static void SendTestEvent(IElementFactory& factory)
    {
        auto* analytics = Core::GetService<Firebase::IFirebaseService>();
        // Shows whether the service was found. The labels below appear in either case, but without
        // a service nothing is sent.
        factory.AddLabel(Format("Core::GetService<IFirebaseService>() {0}", analytics != nullptr));
        // A float, a string and an int, so that one event tries three kinds of value. The label
        // beneath repeats this by hand and must be changed along with it.
        const EventParameters parameters{{"keyA", 1.0f}, {"keyB", std::string("val2")}, {"keyC", 15}};
        factory.AddLabel(R"(parameters{{"keyA", 1.0f}, {"keyB", "val2"}, {"keyC", 15}})");
        factory.AddLabel(R"(LogEvent("testEvent", parameters))");
        if (analytics)
            analytics->LogEvent("testEvent", parameters);
    }

    static void FetchRemoteConfig(IElementFactory& factory)
    {
        auto* remoteConfig = Core::GetService<Firebase::IFirebaseRemoteConfigService>();
        if (!remoteConfig)
            return Log::Info("No FirebaseRemoteConfig");
        // The outcome comes through one of two callbacks. They write to the log and do not hold
        // the factory, so they do not depend on the page still being there.
        remoteConfig->FetchRemoteConfig(
            [](const Firebase::RemoteValues& values) {
                // Gathered into one text, so that the values stay together as a single log entry.
                std::string text = "[FirebaseTester]: Config Received :\n";
                for (const auto& [key, value] : values)
                    text += "Firebase: " + key + "=" + value + "\n";
                Engine::PlainLog::Info(text);
            },
            [] { Engine::PlainLog::Info("[FirebaseTester]: Fetch failed"); });
        // Says that the call was made, not that the fetch succeeded.
        factory.LogResult("FetchRemoteConfig(succeeded, failed) called");
    }
};

class QuixSDKAdsTesterGUI final : public ITesterGUIFoldout {
public:
    static constexpr const char* DefaultPlacementIdentifier = "default";

    std::string Name() const override { return "Advertisements QuixSDK"; }

    void FillContent(IElementFactory& content) override
    {
        content.AddButton("Show Rewarded Video", [] { QuixSDK::ShowRewarded(DefaultPlacementIdentifier); });
        content.AddButton("Show Interstitial", [] { QuixSDK::ShowInterstitial(DefaultPlacementIdentifier); });
        content.AddButton("Show Banner", [] { QuixSDK::ShowBanner(); });
        content.AddButton("Hide Banner", [] { QuixSDK::HideBanner(); });
        content.AddLabel("IsReady");
        // More than a question: QuixSDK prepares an ad when none is ready, so a first press may
        // log False and a later one True. QuixSDK ignores the second argument.
        content.AddButton(
            "Is Rewarded ready", [] { Tell(QuixSDK::IsRewardedReady(DefaultPlacementIdentifier, false)); });
        content.AddButton(
            "Is Interstitial ready", [] { Tell(QuixSDK::IsInterstitialReady(DefaultPlacementIdentifier)); });
    }

private:
    // Shown even where the configuration hides what the framework logs.
    static void Tell(bool isReady) { Engine::PlainLog::Info(isReady ? "True" : "False"); }
};

} // namespace
} // namespace TesterGUI::QuixSDK

void DescribeFacadePages(Engine::Types& types)
{
    using namespace TesterGUI;
    types.Add<TesterGUI::QuixSDK::FirebaseFoldout>("Halvern.TesterGUI.QuixSDK.FirebaseFoldout")
        .Base<ITesterGUIFoldout>();
    types.Add<TesterGUI::QuixSDK::QuixSDKAdsTesterGUI>("Halvern.TesterGUI.QuixSDK.QuixSDKAdsTesterGUI")
        .Base<ITesterGUIFoldout>();
}

} // namespace Halvern
