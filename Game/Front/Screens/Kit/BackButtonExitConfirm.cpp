/*
 * Asks for a second press of Escape before it quits the application. Each update first takes down
 * an expired toast, then checks whether something covers this object, and only then looks at the
 * key. The first press stores its time and shows the toast; a second one within exitDelay requests
 * the quit.
 */
#include "Game/Front/Screens/Kit/BackButtonExitConfirm.h"

#include "Engine/Application/Application.h"
#include "Engine/Input/Input.h"
#include "Engine/Types/Types.h"
#include "Game/Base/LocalizeString.h"
#include "Game/Base/TakesKeys.h"
#include "Game/Front/Screens/Kit/EffectWrapper.h"
#include "UI/Controls/Label.h"
#include "UI/Windows/FocusableWindow.h"

#include <utility>

void BackButtonExitConfirm::OnUpdate()
{
    if (toast && toast->IsShown() && Clock::RealTime() >= toastEnd)
        toast->Hide();
    // The press may have closed the cover earlier in this frame.
    if (std::exchange(wasCovered, IsCovered()) || wasCovered || !Input::WasPressed(Key::Escape))
        return;
    // With a delay of 2, a press at 10.0 shows the toast and one at 11.5 quits, but one at 12.0
    // counts as a first press again.
    if (!lastBackPressTime || Clock::RealTime() - *lastBackPressTime >= exitDelay) {
        lastBackPressTime = Clock::RealTime();
        ShowToast(Utils::Localizations::LocalizeString::GetLocalize("play.back_again", "Press BACK again to exit"));
    } else if (Engine::Application::Exists()) {
        Engine::Application::Current().RequestQuit();
    }
}

void BackButtonExitConfirm::OnDisabled()
{
    // A press from before the switch-off must not count as the first of two afterwards.
    lastBackPressTime.reset();
    if (toast && toast->IsShown())
        toast->Hide();
}

bool BackButtonExitConfirm::IsCovered() const
{
    const auto* window = Object().GetComponentInParents<Halvern::UI::FocusableWindow>();
    const auto* owner = Object().GetComponentInParents<TakesKeys>();
    // Without a window above it, focus does not matter; without a TakesKeys above it, it asks as
    // Play.
    return (window && !window->IsFocused()) || !TakesKeys::Reach(owner ? owner->taker : KeyTaker::Play);
}

void BackButtonExitConfirm::ShowToast(const std::string& message)
{
    if (!toast || !toastLabel)
        return;
    toastLabel->SetTextDirectly(message);
    toast->Show();
    toastEnd = Clock::RealTime() + exitDelay;
}

void DescribeBackButtonExitConfirm(Engine::Types& types)
{
    types.Add<BackButtonExitConfirm>("BackButtonExitConfirm")
        .Base<Component>()
        .Field("exitDelay", &BackButtonExitConfirm::exitDelay)
        .Field("toast", &BackButtonExitConfirm::toast)
        .Field("toastLabel", &BackButtonExitConfirm::toastLabel);
}
