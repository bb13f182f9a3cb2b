#pragma once

#include "Game/Base/Names.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {
class EmbeddedSquare;
}
namespace Halvern::Effects {
class Effect;
}
namespace Halvern::UI {
class IWindow;
}

// Plays films for the publisher's other games on some of the windows.
class CrosspromoController final : public Component {
public:
    CrosspromoController();
    ~CrosspromoController() override;

    // Not before the player has ended a first mission.
    static bool CanShowCrosspromo();
    void ClickedOnQuomb(); // On the film.

    void OnStart() override;
    void OnDestroyed() override;

    std::vector<std::string> boardsWithCrosspromoVideo; // The keys of the windows.
    Ref<Halvern::Effects::Effect> contentAnim;          // On all that is shown; played backwards as a film begins.
    Ref<Picture> rawImage;

private:
    Routine Begin();
    void HandleWindowsWillShow(const Halvern::UI::IWindow& window);
    void Show();
    void Hide();
    Routine WaitForAdAvailable();
    void ShowAdInternal();
    void CurrentAdShown();

    std::unique_ptr<Texture> renderTexture;
    std::shared_ptr<Halvern::CrossPromo::EmbeddedSquare> currentAd;
    Subscription adShown;
    RoutineHandle waitForAdRoutine;
};
