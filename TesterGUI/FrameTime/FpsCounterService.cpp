/*
 * Feeds frame times into a buffer and has them drawn over the game. Initialize makes the buffer
 * and the displayer, and measuring begins at once, when the console opens or when the graph is
 * first shown, depending on the settings. Each update adds a sample and, if visible, redraws the
 * texture; the handler's GUI event puts it on the screen.
 */
#include "TesterGUI/FrameTime/FpsCounterService.h"

#include "Core/Configuration/Config.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Base/Clock.h"
#include "Engine/Types/Types.h"
#include "TesterGUI/Document/TesterGUIDocumentHandler.h"
#include "TesterGUI/Service/PrefsParam.h"
#include "TesterGUI/Service/TesterGUIService.h"

#include <algorithm>

namespace Halvern::TesterGUI {

FpsCounterService* FpsCounterService::Running()
{
    auto* counter = Core::GetService<FpsCounterService>();
    return counter && counter->IsInitialized() ? counter : nullptr;
}

void FpsCounterService::Initialize()
{
    configNode = Core::Config().GetConfigNode<TesterGUIConfigNode>();
    // At least one sample, at most 2048: a setting of 0 becomes 1, and 5000 becomes 2048. The
    // displayer is built on this buffer, so the buffer comes first.
    samples.emplace(std::clamp(configNode->fpsCounterSettings.sampleCount, 1, 2048));
    displayer = std::make_unique<FpsGraphDisplayer>(configNode->fpsCounterSettings, *samples);
    if (configNode->fpsCounterSettings.captureInTheBackground)
        return StartMeasurements();
    // Closing the console does not stop the measuring, so the graph has no gap when it is opened
    // again.
    watchingConsole = Core::GetService<TesterGUIService>()->OnVisibilityChanged().Subscribe([this](bool isOpen) {
        if (isOpen)
            StartMeasurements();
    });
}

void FpsCounterService::Deinitialize()
{
    watchingConsole = {};
    measuring = {};
    Hide();
}

// May be called repeatedly; a second subscription would add each frame twice.
void FpsCounterService::StartMeasurements()
{
    if (!measuring)
        measuring = Core::StagehandHost()->Update().Subscribe([this] { OnUpdate(); });
}

void FpsCounterService::OnUpdate()
{
    samples->Add(Engine::Clock::UnscaledFrameTime());
    if (isVisible)
        displayer->RedrawTexture();
}

void FpsCounterService::PlaceFPSMarker(const std::string&)
{
    // The marker takes the place of a sample in the buffer, and RedrawTexture recognises it by its
    // value and draws a column in the marker colour.
    samples->Add(FpsGraphDisplayer::SpecialMarkerValue);
}

void FpsCounterService::SetVisbile(bool visible)
{
    if (std::exchange(isVisible, visible) == visible)
        return;
    if (!visible) {
        drawing = {};
        return;
    }
    // The place is set before the drawing starts. These keys are the ones of the sliders in
    // FpsCounterFoldout.
    displayer->SetPlace({FloatParam("fpsXStart", 0.02f).Value(), FloatParam("fpsXEnd", 0.98f).Value(),
        FloatParam("fpsYStart", 0.86f).Value(), FloatParam("fpsYEnd", 0.95f).Value()});
    drawing =
        TesterGUIDocumentHandler::Instance().OnGUIEvent().Subscribe([this](Brush& brush) { displayer->Draw(brush); });
    StartMeasurements();
}

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeFpsCounterService(Engine::Types& types)
{
    types.Add<TesterGUI::FpsCounterService>("Halvern.TesterGUI.FpsCounterService")
        .Base<ICoreService>()
        .With(RequiredServices<TesterGUI::TesterGUIService, Vantor::IStagehandHostService>());
}

} // namespace Halvern
