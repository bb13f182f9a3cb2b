#include "Core/Logging/Format.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Diff/TesterModeController.h"
#include "RemoteConfig/Diff/WebConfiguratorService.h"

#include <ctime>
#include <fmt/chrono.h>

namespace Halvern {
namespace WebConfigurator {
namespace {

using TesterGUI::Label;

std::string TimeNow()
{
    return fmt::format("{:%H:%M:%S}", fmt::localtime(std::time(nullptr)));
}

std::string TesterModeStatus()
{
    return Format("Tester Mode Status: {0}", TesterModeController::IsTesterModeEnabled() ? "On" : "Off");
}

class RemoteConfigTesterGui final : public TesterGUI::ITesterGUIFoldout {
public:
    std::string Name() const override { return "Web Configurator"; }

    void FillContent(TesterGUI::IElementFactory& factory) override
    {
        Label& testerMode = factory.AddLabel(TesterModeStatus());
        factory.AddButton("Toggle Tester Mode", [&testerMode] {
            TesterModeController::SetIsTesterModeEnabled(!TesterModeController::IsTesterModeEnabled());
            testerMode.text = TesterModeStatus();
        });
        Label& download = factory.GetLabel("Download status: : " + *lastManualDownloadResult);
        factory.AddButton("Download remote config", [result = lastManualDownloadResult, &download] {
            download.text = Format("Download status: : Downloading... (Started {0})", TimeNow());
            // The answer may come after the console, and this page, have gone.
            Core::GetService<WebConfiguratorService>()->DownloadAndApplyConfigDiff(
                [result, label = Engine::Ref(download)](bool success) {
                    *result = Format("{0} ({1})", success ? "Success" : "Failure", TimeNow());
                    if (label)
                        label->text = "Download status: : " + *result;
                });
        });
        factory.Add(download);
    }

private:
    const std::shared_ptr<std::string> lastManualDownloadResult = std::make_shared<std::string>("Unknown");
};

} // namespace
} // namespace WebConfigurator

void DescribeWebConfiguratorPage(Engine::Types& types)
{
    types.Add<WebConfigurator::RemoteConfigTesterGui>("Halvern.WebConfigurator.RemoteConfigTesterGui")
        .Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern
