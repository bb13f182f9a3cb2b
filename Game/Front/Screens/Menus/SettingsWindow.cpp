/*
 * Carries the stored settings to the audio service, the mixer and the renderer, and shows each as
 * a pair of on and off objects. A press flips the stored value first, and then the rest is applied
 * and redrawn from the store, so the window keeps no copy of its own. Initialize does the same for
 * all of them at the start, before the player opens the window. Vibration is only stored and shown
 * here.
 */
#include "Game/Front/Screens/Menus/SettingsWindow.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAudioService.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Render/Screenshot.h"
#include "Engine/Sound/Mixer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Settings.h"
#include "Game/Base/Switching.h"
#include "Game/Town/Shell/Cameras/DynamicResolution.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Town/Vehicles/Traffic/TrafficController.h"

namespace {

// One set of render values for each level of quality. UpdateHQ picks a set and applies it, with
// exceptions for a vehicle title.
struct Quality {
    float shadowDistance;
    int shadowMapSize;
    float detailBias;
    int bonesPerVertex;
};

constexpr float RowSpacing = 16;

constexpr Quality High{.shadowDistance = 60, .shadowMapSize = 2048, .detailBias = 1, .bonesPerVertex = 2};
constexpr Quality Low{.shadowDistance = 40, .shadowMapSize = 1024, .detailBias = 0.5f, .bonesPerVertex = 1};

void UpdateMute()
{
    using Halvern::Audio::IAudioService;
    Core::Try<IAudioService>([](IAudioService& audio) { audio.SetMute(!Settings::AudioEnabled()); });
    // Engines, shots and the sounds of places do not go through the service.
    Engine::Mixer::Current().SetVolume(Settings::AudioEnabled() ? 1 : 0);
}

void ShowSwitch(const Ref<SceneObject>& on, const Ref<SceneObject>& off, bool isOn)
{
    SetActive(on, isOn);
    SetActive(off, !isOn);
}

void UseResolution(const Ref<DynamicResolution>& resolution, bool isUsed)
{
    if (!resolution)
        return;
    // Done for the unused one as well, before its object is switched off.
    resolution->Initialize();
    resolution->Object().SetActive(isUsed);
}

} // namespace

void SettingsWindow::Initialize()
{
    // The audio service may start after the windows do.
    Listen(Core::InitializationSucceeded(), UpdateMute);
    // Does not wait for the service, so that the mixer has the right volume from the start; the
    // listener above repeats it once the service is there.
    UpdateMute();
    UpdateHQ();
    UpdateView();
    StandardWindow::Initialize();
}

void SettingsWindow::OnWillShow()
{
    StandardWindow::OnWillShow();
    const bool hasTraffic = static_cast<bool>(TrafficController::Instance);
    // The row's active state also records which height the frame has. When it already matches, the
    // frame fits, and changing it again on each show would let it grow or shrink without end.
    if (!frame || !traffic || traffic->Object().IsActive() == hasTraffic)
        return;
    traffic->Object().SetActive(hasTraffic);
    // A row 84 high makes 100 with the spacing: the frame loses 100 in a world without traffic,
    // and gets the same 100 back in one that has it.
    const float room = traffic->Size().y + RowSpacing;
    frame->SetSizeDelta(frame->SizeDelta() + Vector2(0, hasTraffic ? room : -room));
}

void SettingsWindow::ButtonChangeAudio()
{
    Settings::SetAudioEnabled(!Settings::AudioEnabled());
    UpdateMute();
    UpdateView();
}

void SettingsWindow::ButtonChangeVibration()
{
    Settings::SetVibrationEnabled(!Settings::VibrationEnabled());
    UpdateView();
}

void SettingsWindow::ButtonChangeHQ()
{
    Settings::SetHighQuality(!Settings::HighQuality());
    UpdateHQ();
    UpdateView();
}

void SettingsWindow::UpdateHQ()
{
    const bool isHigh = Settings::HighQuality();
    const Quality& quality = isHigh ? High : Low;
    const bool isVehicleTitle = MultiProjectTypeConfig::ItsVehicleTitle();
    Engine::SetShadowDistance(quality.shadowDistance);
    Engine::SetShadowMapSize(quality.shadowMapSize);
    // Set at both levels of quality. In other titles the kind of shadow is left as it is.
    if (isVehicleTitle)
        Engine::SetHardShadows(true);
    // A vehicle title keeps the bias of 1 in low quality too, where others drop to 0.5.
    Engine::SetDetailBias(isVehicleTitle ? High.detailBias : quality.detailBias);
    Engine::SetBonesPerVertex(quality.bonesPerVertex);
    // The two get opposite flags, so that where both exist, one object is on and the other off.
    UseResolution(qualityResolutionLow, !isHigh);
    UseResolution(qualityResolutionHQ, isHigh);
}

void SettingsWindow::UpdateView()
{
    ShowSwitch(audioOn, audioOff, Settings::AudioEnabled());
    ShowSwitch(vibrationOn, vibrationOff, Settings::VibrationEnabled());
    ShowSwitch(hqOn, hqOff, Settings::HighQuality());
}

void DescribeSettingsWindow(Engine::Types& types)
{
    types.Add<SettingsWindow>("SettingsWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Field("audioOn", &SettingsWindow::audioOn)
        .Field("audioOff", &SettingsWindow::audioOff)
        .Field("vibrationOn", &SettingsWindow::vibrationOn)
        .Field("vibrationOff", &SettingsWindow::vibrationOff)
        .Field("hqOn", &SettingsWindow::hqOn)
        .Field("hqOff", &SettingsWindow::hqOff)
        .Field("frame", &SettingsWindow::frame)
        .Field("traffic", &SettingsWindow::traffic)
        .Field("qualityResolutionLow", &SettingsWindow::qualityResolutionLow)
        .Field("qualityResolutionHQ", &SettingsWindow::qualityResolutionHQ)
        .Operation("ButtonChangeAudio", &SettingsWindow::ButtonChangeAudio)
        .Operation("ButtonChangeVibration", &SettingsWindow::ButtonChangeVibration)
        .Operation("ButtonChangeHQ", &SettingsWindow::ButtonChangeHQ);
}
