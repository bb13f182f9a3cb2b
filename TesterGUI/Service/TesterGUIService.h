#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIService.h"
#include "Engine/Base/Task.h"
#include "TesterGUI/Console/OutputPanel.h"
#include "TesterGUI/Document/StatusDisplayer.h"
#include "TesterGUI/Service/TesterGUIConfigNode.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Halvern::TesterGUI {

// Owns the pages and the log, which outlive each opening of the console.
class TesterGUIService final : public CoreService<ITesterGUIService>, public Engine::TaskOwner {
public:
    ~TesterGUIService() override;

    void Show() override;
    void Hide() override { Hide(true); }
    void Hide(bool savePreference);
    bool IsVisible() const override { return isVisible; }
    Engine::Event<bool>& OnVisibilityChanged() override { return onVisibilityChanged; }
    Engine::Event<>& Hidden() override { return hidden; }
    void AttachToDocument(Element& uiDocument) override;

    void ShowFPSCounter() override;
    void HideFPSCounter() override;
    void PlaceFPSMarker(const std::string& description) override;
    void SetFPSPosition(Engine::Rect normalizedRect) override;

    // In the line at the foot of the console; nothing while that is closed.
    void DisplayStatus(const std::string& message);

    TesterGUIConfigNode& ConfigNode();
    OutputPanel& Console() { return *console; }
    const std::vector<std::unique_ptr<ITesterGUIFoldout>>& ToolFoldouts() const { return *toolFoldouts; }

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> Start();
    Engine::Task<> Bind(Engine::Ref<Element> document);
    void CreateFoldouts();

    std::shared_ptr<TesterGUIConfigNode> configNode;
    std::unique_ptr<OutputPanel> console;
    std::optional<std::vector<std::unique_ptr<ITesterGUIFoldout>>> toolFoldouts; // By name; made at the first opening.
    Engine::Ref<StatusDisplayer> statusDisplayHandler;                           // Of the open document.
    bool isVisible = false;
    Engine::Event<bool> onVisibilityChanged;
    Engine::Event<> hidden;
    Engine::Subscription started;
};

} // namespace Halvern::TesterGUI
