#pragma once

#include "Game/Base/Names.h"

#include <optional>
#include <string>

class EffectWrapper;
namespace Halvern::UI {
class Label;
}

// Quits at a second press of the back key. It belongs on an object that is on only with the title's hub: the main menu,
// or the lower panel.
class BackButtonExitConfirm final : public Component {
public:
    float exitDelay = 2; // Seconds of real time.
    Ref<EffectWrapper> toast;
    Ref<Halvern::UI::Label> toastLabel;

    // For as long as a second press counts.
    void ShowToast(const std::string& message);

    void OnUpdate() override;
    void OnDisabled() override;

private:
    bool IsCovered() const;

    std::optional<double> lastBackPressTime;
    double toastEnd = 0;
    bool wasCovered = false;
};
