#pragma once

#include "Game/Town/Shell/Controls/ICanBeTapped.h"

namespace Engine {
class WorldLabel;
}

// A cash machine: a tap on its collider, which lies on the layer Vehicles, asks for a video, and that pays.
class ATMController final : public Component, public ICanBeTapped {
public:
    Ref<SceneObject> atmParent;       // Shown while the player is near.
    Ref<Engine::WorldLabel> cashText; // May be none.

    // What all machines pay on top of four default rewards; it grows with each video. Stored.
    static int AtmMoreMoneyPerVideo();
    static void SetAtmMoreMoneyPerVideo(int value);
    static int Payout();

    void OnClick() override;
    void UpdateView();

    void OnStart() override;

private:
    void HearOfVideo(bool wasWatched);
    void UpdateAvailability();
};
