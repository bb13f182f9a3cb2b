#include "TesterGUI/Service/TesterGUILauncherService.h"

#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"
#include "Engine/Types/Types.h"
#include "TesterGUI/Document/TesterGUIDocumentHandler.h"

namespace Halvern::TesterGUI {

using Engine::Input;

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
    if (!Input::Touches().empty()) {
        const Engine::Touch& touch = Input::Touches().front();
        if (touch.phase == Engine::TouchPhase::Began)
            ResetTracking();
        else if (touch.phase == Engine::TouchPhase::Moved)
            Track(touch.position);
    } else if (Input::WasPressed(Engine::MouseButton::Left)) {
        ResetTracking();
        mouse.Begin();
    } else if (Input::IsHeld(Engine::MouseButton::Left)) {
        Track(mouse.Follow());
    }
}

ScreenCorner TesterGUILauncherService::CornerAt(Engine::Vector2 position) const
{
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    const float size = configNode->launcherConfiguration.cornerSize;
    const float x = position.x / static_cast<float>(screen.width);
    const float y = position.y / static_cast<float>(screen.height);
    const bool isTop = y >= 1 - size;
    const bool isBottom = y <= size;
    if (x <= size && (isTop || isBottom))
        return isTop ? ScreenCorner::TopLeft : ScreenCorner::BottomLeft;
    if (x >= 1 - size && (isTop || isBottom))
        return isTop ? ScreenCorner::TopRight : ScreenCorner::BottomRight;
    return ScreenCorner::None;
}

void TesterGUILauncherService::ResetTracking()
{
    currentSequenceIndex = 0;
    lastCorner = ScreenCorner::None;
}

void TesterGUILauncherService::Track(Engine::Vector2 position)
{
    const auto& sequence = configNode->launcherConfiguration.sequence;
    const ScreenCorner corner = CornerAt(position);
    if (currentSequenceIndex >= sequence.size() || corner == lastCorner)
        return;
    lastCorner = corner;
    if (corner == ScreenCorner::None)
        return;
    if (corner != sequence[currentSequenceIndex])
        return ResetTracking(); // Counts anew when the stroke stays there: it may be the first one.
    if (++currentSequenceIndex < sequence.size())
        return;
    ShowTesterGUI();
    ResetTracking();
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
