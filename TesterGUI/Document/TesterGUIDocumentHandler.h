#pragma once

#include "Core/Services/Interfaces/TesterGUI/Element.h"
#include "Engine/Objects/Component.h"
#include "TesterGUI/Document/Brush.h"
#include "TesterGUI/Document/Panel.h"

#include <memory>

namespace Halvern::TesterGUI {

// Brings the console's document onto the screen, over everything else. While it is there, the game gets no input. There
// is one host; a second one in a scene goes away by itself.
class TesterGUIDocumentHandler : public Engine::Component {
public:
    bool showOnStart = false;

    // Made when there is none, and kept through scene changes.
    static TesterGUIDocumentHandler& Instance();
    static void ShowStatic();
    static void HideStatic();
    static bool IsVisible(); // The document is shown.

    Element* Doc() const { return isShowing ? document.get() : nullptr; }
    Panel* DocumentPanel() const { return panel.get(); }
    // False while the console has not started, or without its layout or panel settings, which is not tried again.
    bool ShowUIDocument();
    void HideUIDocument();

    // Once a frame, when the picture is made, with a brush for drawing over the game.
    Engine::Event<Brush&>& OnGUIEvent() { return onGUIEvent; }
    Engine::Event<>& OnApplicationQuitEvent() { return onApplicationQuitEvent; }

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroyed() override;
    void OnApplicationQuit() override { onApplicationQuitEvent.Raise(); }

private:
    bool CheckDocument();
    void ReadInput();
    void Draw();
    void TakeInput();
    void GiveInputBack();

    static inline Engine::Ref<TesterGUIDocumentHandler> instance;

    std::unique_ptr<Panel> panel;
    std::unique_ptr<Element> document; // After hiding until the next frame, since a button in it may have hidden it.
    bool hasFailed = false;
    bool isShowing = false;
    bool eventSystemExisted = false;
    Brush brush;
    Engine::Event<Brush&> onGUIEvent;
    Engine::Event<> onApplicationQuitEvent;
};

} // namespace Halvern::TesterGUI
