#pragma once

#include "Game/Base/Names.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppCrossPromoInfo.h"
#include "Game/Town/Shell/World/StagehandSingleton.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Engine {
class Label;
class VideoPlayer;
} // namespace Engine

// Promotes another of the publisher's titles on the whole screen, in place of an advertisement: by a picture or a film,
// and after a countdown by its end card. It stays until the player closes it, and the game stands still meanwhile.
class DisplayAppPanel final : public StagehandSingleton<DisplayAppPanel> {
public:
    static constexpr int CallOrder = -2000; // Takes the keys before anybody else reads them.

    enum class Role { Interstitial, RewardVideo };

    // Breaks may be filled, and there are titles to show for a reward.
    static bool CanShowAnyVideoReward();

    // Shows any title that has what the role needs. False when none can be shown now, or one is shown already. Every
    // click on the title calls the first, and the closing calls the second.
    bool Show(Role role, std::function<void(const DisplayAppCrossPromoInfo&)> onClick, std::function<void()> onClose);
    bool IsShowing() const { return currentInfo != nullptr; }

    void ButtonClose(); // Nothing before the countdown has ended. Escape does the same.
    void ButtonCreative();

    void OnWake() override;
    void OnUpdate() override;
    void OnDisabled() override { Hide(); }

    std::vector<DisplayAppCrossPromoInfo> customCrossPromo; // Added to the catalogue.
    std::vector<Ref<SceneObject>> contents;                 // Shown and hidden with the panel.
    Ref<Picture> interstitialImage;
    Ref<Picture> videoImage;
    Ref<Engine::VideoPlayer> videoPlayer;
    Ref<Engine::Label> appName;
    int interstitialTimeToClose = 2; // Seconds of real time.
    int videoTimeToClose = 15;
    bool canUseInterstitialAsVideo = true; // Where no title has a film.

    Ref<Engine::Label> closeButtonTxt;                   // The seconds, then a cross.
    std::vector<Ref<SceneObject>> closeButtonEndObjects; // In place of the cross.
    std::vector<Ref<Picture>> closeButtonProgressObjects;
    bool progressAsLoading = false; // They fill up instead of running out.

private:
    DisplayAppCrossPromoInfo* Choose(Role role, bool& isFilm) const;
    void Hide();
    void SetContent(bool isShown);
    void ShowPicture(Texture* picture);
    void ShowFilm(const std::string& film, bool loops);
    Routine PlayWhenLoaded(std::string file);
    void ShowEndCard();
    Routine CloseTimer(int timeToClose);
    void SetCloseButton(bool isOpen);
    void SetProgress(float left);

    DisplayAppCrossPromoInfo* currentInfo = nullptr; // None while hidden.
    std::function<void(const DisplayAppCrossPromoInfo&)> clicked;
    std::function<void()> closed;
    std::unique_ptr<Texture> screen; // What the film is played into.
    RoutineHandle filmStart;
    RoutineHandle countdown;
    bool canUseCloseButton = false;
    bool isEndCardShowing = false;
    Engine::Hold time;
};
