#pragma once

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Game/Base/Names.h"

#include <string>

namespace Halvern::UI {
class Label;
}

// Sells the next level of one upgrade, for money or for a video. At the top level it is off and sells nothing.
class UIUpgradeButton final : public Component, public Engine::IPointerDown, public Engine::IPointerUp {
public:
    std::string upgradeName;
    std::string upgradeAudioName; // May be empty.
    Ref<Halvern::UI::Label> lvlLabel;
    Ref<Halvern::UI::Label> priceLabel;
    Ref<Picture> buttonOffImage;
    Ref<Picture> buttonPressedImage;
    Ref<SceneObject> buttonOnContainer; // May be none.
    Ref<SceneObject> forMoneyContainer;
    Ref<SceneObject> forVideoContainer;
    Ref<SceneObject> topLevelContainer; // In place of those two.

    bool isForVideo = false; // Its group decides.

    int Level() const;
    bool IsAtTopLevel() const;
    bool IsEnoughMoney() const;
    bool CanBuy() const { return isForVideo || IsEnoughMoney(); }

    void UpdateView();
    void OnButtonClicked();
    // One level, free of charge.
    void Upgrade();
    void SetPointDown(bool value);

    void OnStart() override { UpdateView(); }
    void OnUpdate() override { UpdateView(); }
    void OnDisabled() override { SetPointDown(false); }
    void OnPointerDown(PointerEvent&) override { SetPointDown(true); }
    void OnPointerUp(PointerEvent&) override { SetPointDown(false); }

private:
    int Price() const;
    void HearOfVideo(bool wasWatched);

    bool isPointDown = false;
    Tween pressFade;
};
