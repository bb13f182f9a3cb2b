/*
 * Shows and hides the console's document, and takes the input from the game in between.
 * ShowUIDocument loads the layout and the panel, takes the input and lets the service fill the
 * document. From then on ReadInput, OnUpdate and Draw work on it through the events of the world
 * and the component's own update. While isShowing is true, document and panel are both set; hiding
 * clears the flag at once, but the document goes only at the next ReadInput.
 */
#include "TesterGUI/Document/TesterGUIDocumentHandler.h"

#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IInputService.h"
#include "Engine/Base/Clock.h"
#include "Engine/Canvas/CanvasRoom.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Engine/Types/Types.h"
#include "TesterGUI/Document/DocumentLayout.h"
#include "TesterGUI/Service/TesterGUIService.h"

namespace Halvern::TesterGUI {

using Engine::Input;

// Looks for a host in three steps: the remembered one, one that lies in a scene, and at last a new
// object that persists.
TesterGUIDocumentHandler& TesterGUIDocumentHandler::Instance()
{
    if (!instance)
        instance = Engine::Scenes::FindFirst<TesterGUIDocumentHandler>();
    if (!instance) {
        Engine::SceneObject& object = Engine::SceneObject::Create("TesterGUI");
        object.Persist();
        instance = object.AddComponent<TesterGUIDocumentHandler>();
    }
    return *instance;
}

void TesterGUIDocumentHandler::ShowStatic()
{
    if (!Instance().ShowUIDocument())
        Log::Error("[TesterGUI] Could not show UI Document.");
}

// Uses the remembered host instead of Instance(), so that hiding does not create one.
void TesterGUIDocumentHandler::HideStatic()
{
    if (instance)
        instance->HideUIDocument();
}

bool TesterGUIDocumentHandler::IsVisible()
{
    return instance && instance->isShowing;
}

void TesterGUIDocumentHandler::OnWake()
{
    // The canvases come first, and this lies over them.
    Engine::CanvasRoom::Current();
    Listen(Engine::World::Current().LayingOut, [this] { Draw(); });
    Listen(Engine::World::Current().Reading, [this] { ReadInput(); });
}

void TesterGUIDocumentHandler::OnStart()
{
    if (!instance)
        instance = this;
    // Nothing of this object may be touched after DestroyNow, hence the return in the same
    // statement.
    if (instance != this)
        return Engine::DestroyNow(this);
    if (showOnStart && !ShowUIDocument())
        Log::Error("[TesterGUI] Could not show UI Document.");
}

// A host that goes while its document is shown would otherwise leave the pointer switched off.
void TesterGUIDocumentHandler::OnDestroyed()
{
    if (isShowing)
        GiveInputBack();
}

// The layout is read anew for each showing, while the panel is made once and then kept. Changed
// panel settings therefore have no effect on a panel that exists.
bool TesterGUIDocumentHandler::CheckDocument()
{
    const DisplayConfiguration display = Core::Config().GetConfigNode<TesterGUIConfigNode>()->displayConfiguration;
    document = ReadDocument(display.uxmlFileName);
    if (!document) {
        Log::ErrorFormat("[{0}:{1}] Failed to load UXML Layout.", "TesterGUIDocumentHandler", "CheckDocument");
        return false;
    }
    if (panel)
        return true;
    auto settings = PanelSettings::Load(display.panelSettingsFileName);
    if (!settings) {
        Log::InfoFormat("[{0}:{1}] Failed to load panel settings.", "TesterGUIDocumentHandler", "CheckDocument");
        return false;
    }
    panel = std::make_unique<Panel>(std::move(settings));
    return true;
}

bool TesterGUIDocumentHandler::ShowUIDocument()
{
    if (isShowing)
        return true;
    auto* service = Core::GetService<ITesterGUIService>();
    // A failure is remembered, and the short circuit then skips the loading in later calls. A
    // service that has not started yet does not count as a failure, so a later call can still
    // succeed.
    hasFailed = hasFailed || !CheckDocument();
    if (hasFailed || (service && !service->IsInitialized()))
        return false;
    // Set before AttachToDocument, because Doc() gives null as long as this is false.
    isShowing = true;
    TakeInput();
    if (service)
        service->AttachToDocument(*document);
    return true;
}

void TesterGUIDocumentHandler::HideUIDocument()
{
    // Only the call that really ends the showing goes on, so a second one does not switch the
    // pointer on again.
    if (!std::exchange(isShowing, false))
        return;
    GiveInputBack();
}

void TesterGUIDocumentHandler::TakeInput()
{
    // Remembered so that GiveInputBack does not enable a pointer that was already off before the
    // console came.
    eventSystemExisted = Engine::Pointer::IsEnabled();
    Engine::Pointer::SetEnabled(false);
    Input::CaptureMouse(false);
    Input::Withhold();
}

void TesterGUIDocumentHandler::GiveInputBack()
{
    // Whoever has ended it meanwhile brings it back too.
    const Halvern::Input::IInputService* service = Core::Input();
    if (eventSystemExisted && (!service || service->HasEventSystem()))
        Engine::Pointer::SetEnabled(true);
}

// Both keyboard states are taken before the panel reads its input, since that may end the typing.
// Escape during typing thus does not close the console.
void TesterGUIDocumentHandler::ReadInput()
{
    if (!isShowing)
        document.reset();
    if (!isShowing || Engine::StandInScreen::Current())
        return;
    const bool wasTyping = panel->IsTyping();
    const bool goesBack = Input::WasPressed(Engine::Key::Escape);
    panel->ReadInput();
    Input::Withhold();
    // isShowing is asked again because a handler run by the panel may have hidden the document in
    // the meantime.
    if (wasTyping || !goesBack || !isShowing
        || !Core::Config().GetConfigNode<TesterGUIConfigNode>()->launcherConfiguration.allowClosingWithBack)
        return;
    if (auto* service = Core::GetService<ITesterGUIService>())
        service->Hide();
}

void TesterGUIDocumentHandler::OnUpdate()
{
    if (isShowing)
        document->RunSchedules(Engine::Clock::RealTime());
}

// The panel is drawn first and the handlers of onGUIEvent after it, so what they draw comes later.
// They are called even when the console is hidden, which lets the frame time graph stay over the
// game.
void TesterGUIDocumentHandler::Draw()
{
    // What another program puts on the screen covers the console too.
    if (isShowing && !Engine::StandInScreen::Current())
        panel->Draw(*document);
    if (!onGUIEvent.HasHandlers())
        return;
    brush.Begin(static_cast<float>(Engine::Display::Screen().height), 1);
    onGUIEvent.Raise(brush);
    brush.Finish();
}

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeTesterGUIDocumentHandler(Engine::Types& types)
{
    types.Add<TesterGUI::TesterGUIDocumentHandler>("Halvern.TesterGUI.TesterGUIDocumentHandler")
        .Base<Engine::Component>()
        .Field("showOnStart", &TesterGUI::TesterGUIDocumentHandler::showOnStart);
}

} // namespace Halvern
