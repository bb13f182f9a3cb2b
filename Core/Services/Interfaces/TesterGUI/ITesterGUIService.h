#pragma once

#include "Core/Services/ICoreService.h"
#include "Core/Services/Interfaces/TesterGUI/Element.h"

#include <string>

namespace Halvern::TesterGUI {

// The console for testers, which lies over the game: pages of all modules, and the log. TesterGUI/README.md shows how
// to write a page.
class ITesterGUIService : public ICoreService {
public:
    virtual void Show() = 0; // It is visible a frame later.
    virtual void Hide() = 0; // Stays so at the next start.
    virtual bool IsVisible() const = 0;
    virtual Engine::Event<bool>& OnVisibilityChanged() = 0;
    virtual Engine::Event<>& Hidden() = 0;

    // Fills the document that has come onto the screen. Called by its host alone.
    virtual void AttachToDocument(Element& uiDocument) = 0;

    // The graph of frame times, which also shows while the console is closed.
    virtual void ShowFPSCounter() = 0;
    virtual void HideFPSCounter() = 0;
    virtual void PlaceFPSMarker(const std::string& description) = 0;
    virtual void SetFPSPosition(Engine::Rect normalizedRect) = 0; // In parts of the screen, from its upper left corner.
};

} // namespace Halvern::TesterGUI
