#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Application/Application.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Values/FirebaseRemoteConfigConfigNode.h"

#include <algorithm>

namespace Halvern {
namespace Firebase {
namespace {

using TesterGUI::IElementFactory;

std::shared_ptr<FirebaseRemoteConfigConfigNode> ConfigNode()
{
    return Core::Config().GetConfigNode<FirebaseRemoteConfigConfigNode>();
}

// Whether a tester has, or could have, another value.
std::string OverrideNote(const std::string& key)
{
    const auto node = ConfigNode();
    const auto has = [&](bool enabled) {
        return std::ranges::any_of(node->overrideValues,
            [&](const OverrideKeyValuePair& pair) { return pair.key == key && pair.enabled == enabled; });
    };
    if (!node->UseOverrideValues())
        return has(true) || has(false) ? " [Override Available]" : "";
    return std::string(has(true) ? " [Override]" : "") + (has(false) ? " [Override Available]" : "");
}

void ShowValues(IElementFactory& list, const RemoteValues& values)
{
    list.Clear();
    list.SetText(Format("{0} ({1})", "Remote Values", values.size()));
    for (const auto& [key, value] : values)
        list.AddValueLabel(key, value + OverrideNote(key));
}

void AddOverrides(IElementFactory& factory)
{
    const auto node = ConfigNode();
    const auto count = std::ranges::count_if(node->overrideValues, &OverrideKeyValuePair::Enabled);
    if (count == 0)
        return;
    auto& restart =
        factory.GetButton("Restart App to apply changes", [] { Engine::Application::Current().RequestQuit(); });
    restart.isVisible = false;
    factory.AddToggle(Format("Use {0} overrides", count), node->UseOverrideValues(), [&restart](bool isOn) {
        restart.isVisible = true;
        FirebaseRemoteConfigConfigNode::SetUseOverrideValues(isOn);
    });
    factory.Add(restart);
    if (!node->UseOverrideValues()) {
        factory.AddLabel(node->useOverrideValues ? "Use the toggle to enable overrides for this install."
                                                 : "Overrides are disabled globally.");
        return;
    }
    factory.AddLabel("Used value overrides:");
    auto& box = factory.AddRoundedBox();
    for (const OverrideKeyValuePair& pair : node->overrideValues) {
        if (pair.Enabled())
            factory.AddLabelTo(pair.ToString(), box);
    }
}

class FirebaseRemoteConfigFoldout final : public TesterGUI::ITesterGUIFoldout {
public:
    std::string Name() const override { return "Firebase Remote Config"; }

    void FillContent(IElementFactory& factory) override
    {
        auto* service = Core::GetService<IFirebaseRemoteConfigService>();
        if (!service) {
            factory.AddLabel("Firebase remote config service not available.");
            return;
        }
        IElementFactory& list = factory.AddSubFactory("Remote Values");
        list.AddLabel("No values received (Please fetch).");
        const Engine::Ref<TesterGUI::Foldout> section = list.Foldout(); // Values may come after the console has closed.
        const auto show = [&list, section](const RemoteValues& values) {
            if (section)
                ShowValues(list, values);
        };
        updated = service->RemoteConfigUpdated().Subscribe(
            [show](const RemoteValues& values, const std::vector<std::string>&) { show(values); });
        factory.AddButton("Fetch Remote Config", [service, show, section, &factory] {
            show({});
            service->FetchRemoteConfig(
                [show](const RemoteValues& values) {
                    Log::InfoFormat("[FirebaseRemoteConfigFoldout] Config Received with {0} values", values.size());
                    show(values);
                },
                [section, &factory] {
                    Log::Info("[FirebaseRemoteConfigFoldout] Fetch failed");
                    if (section)
                        factory.AddLabel("Fetch failed.");
                });
        });
        AddOverrides(factory);
    }

private:
    Engine::Subscription updated;
};

class FirebaseSDKFoldout final : public TesterGUI::ITesterGUIFoldout {
public:
    std::string Name() const override { return "FirebaseSDK"; }

    void FillContent(IElementFactory& factory) override
    {
        factory.AddButton("Test Event", [] {
            Engine::PlainLog::Info("FirebaseSDKFoldout :: Test Event"); // Whatever the configuration hides.
            if (auto* firebase = Core::GetService<IFirebaseService>())
                firebase->LogEvent("testEvent", {{"keyA", 1.0f}, {"keyB", "val2"}, {"keyC", 15}});
        });
    }
};

} // namespace
} // namespace Firebase

void DescribeFirebasePages(Engine::Types& types)
{
    using TesterGUI::ITesterGUIFoldout;
    types.Add<Firebase::FirebaseRemoteConfigFoldout>("Halvern.Firebase.FirebaseRemoteConfigFoldout")
        .Base<ITesterGUIFoldout>();
    types.Add<Firebase::FirebaseSDKFoldout>("Halvern.Firebase.FirebaseSDKFoldout").Base<ITesterGUIFoldout>();
}

} // namespace Halvern
