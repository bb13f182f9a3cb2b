/*
 * Declares the service that owns the frame time samples, their displayer and the subscriptions
 * that drive both.
 */
#pragma once

#include "Core/Services/CoreService.h"
#include "TesterGUI/FrameTime/FpsGraphDisplayer.h"
#include "TesterGUI/FrameTime/FrameTimeBuffer.h"

#include <memory>
#include <optional>
#include <string>

namespace Halvern::TesterGUI {

// Measures how long frames take, and shows it over the game.
class FpsCounterService final : public CoreService<> {
public:
    static FpsCounterService* Running(); // None unless it has started.

    bool IsVisible() const { return isVisible; }
    void SetVisbile(bool visible);
    void Show() { SetVisbile(true); }
    void Hide() { SetVisbile(false); }
    void PlaceFPSMarker(const std::string& description);
    // Needs Initialize to have run, as does Samples(); going through Running() ensures that.
    FpsGraphDisplayer& Displayer() { return *displayer; }
    const FrameTimeBuffer& Samples() const { return *samples; }

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    void StartMeasurements();
    void OnUpdate();

    // Members are destroyed from the last to the first, so the subscriptions end before the
    // displayer and samples that their handlers use. Keep this order.
    std::shared_ptr<TesterGUIConfigNode> configNode;
    std::optional<FrameTimeBuffer> samples;
    std::unique_ptr<FpsGraphDisplayer> displayer;
    bool isVisible = false;
    Engine::Subscription measuring;
    Engine::Subscription drawing;
    Engine::Subscription watchingConsole;
};

} // namespace Halvern::TesterGUI
