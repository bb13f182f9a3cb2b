#include "TesterGUI/Service/TesterGUILauncherService.h"

#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"
#include "TesterGUI/Document/TesterGUIDocumentHandler.h"

namespace Halvern::TesterGUI {

void TesterGUILauncherService::Initialize()
{
    if (Core::IsInitialized())
        Start();
    else
        started = Core::InitializationSucceeded().Subscribe([this] { Start(); });
}

void TesterGUILauncherService::Deinitialize()
{
    started = {};
    watching = {};
}

Engine::Task<> TesterGUILauncherService::Start()
{
    started = {};
    try {
        configNode = Core::Config().GetConfigNode<TesterGUIConfigNode>();
        if (co_await configNode->UpdateRemoteConfigAsync() == RemoteFlagState::Disabled)
            co_return;
        if (configNode->launcherConfiguration.sequence.size() < 3) {
            Log::InfoFormat("[{0}] Not starting, sequence too short", "TesterGUILauncherService");
            co_return;
        }
        if (!configNode->generalConfiguration.disableTesterGUI)
            watching = Core::StagehandHost()->Update().Subscribe([this] { OnUpdate(); });
    } catch (const std::exception& exception) {
        Log::Error(Format("[TesterGUI] Failed to initialize launcher service: {0}", exception.what()));
    }
}

void TesterGUILauncherService::ShowTesterGUI()
{
    if (auto* service = Core::GetService<ITesterGUIService>())
        service->Show();
}

void TesterGUILauncherService::HideTesterGUI()
{
    if (auto* service = Core::GetService<ITesterGUIService>())
        service->Hide();
}

void TesterGUILauncherService::ToggleTesterGUI()
{
    TesterGUIDocumentHandler::IsVisible() ? HideTesterGUI() : ShowTesterGUI();
}

void TesterGUILauncherService::OnUpdate()
{
    const LauncherConfiguration& launcher = configNode->launcherConfiguration;
    if (stroke.Follow(launcher.sequence, launcher.cornerSize))
        ShowTesterGUI();
}

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeTesterGUILauncherService(Engine::Types& types)
{
    types.Add<TesterGUI::TesterGUILauncherService>("Halvern.TesterGUI.TesterGUILauncherService")
        .Base<ICoreService>()
        .With(RequiredServices<>())
        .With(InitializeAfterServices<Vantor::IStagehandHostService, TesterGUI::ITesterGUIService>());
}

} // namespace Halvern
