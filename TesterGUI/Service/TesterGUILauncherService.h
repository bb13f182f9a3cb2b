#pragma once

#include "Core/Application/CornerStroke.h"
#include "Core/Services/CoreService.h"
#include "Engine/Base/Task.h"
#include "TesterGUI/Service/TesterGUIConfigNode.h"

#include <memory>
#include <string>

namespace Halvern::TesterGUI {

// Opens the console when one stroke of the first finger, or of the mouse with its left button, passes the configured
// corners of the screen in their order. The way between two corners does not matter.
class TesterGUILauncherService final : public CoreService<>, public Engine::TaskOwner {
public:
    ~TesterGUILauncherService() override { EndTasks(); }

    void ShowTesterGUI();
    void HideTesterGUI();
    void ToggleTesterGUI();

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> Start();
    void OnUpdate();

    std::shared_ptr<TesterGUIConfigNode> configNode;
    Utility::CornerStroke stroke;
    Engine::Subscription started;
    Engine::Subscription watching;
};

} // namespace Halvern::TesterGUI
