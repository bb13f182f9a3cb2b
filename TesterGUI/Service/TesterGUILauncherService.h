#pragma once

#include "Core/Application/MouseStroke.h"
#include "Core/Services/CoreService.h"
#include "Engine/Base/Task.h"
#include "Engine/Base/Vectors.h"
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
    ScreenCorner CornerAt(Engine::Vector2 position) const;
    void ResetTracking();
    void Track(Engine::Vector2 position);

    std::shared_ptr<TesterGUIConfigNode> configNode;
    ScreenCorner lastCorner = ScreenCorner::None;
    std::size_t currentSequenceIndex = 0; // How many corners were passed.
    Utility::MouseStroke mouse;
    Engine::Subscription started;
    Engine::Subscription watching;
};

} // namespace Halvern::TesterGUI
