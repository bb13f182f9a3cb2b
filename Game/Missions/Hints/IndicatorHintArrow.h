#pragma once

#include "Engine/Objects/World.h"
#include "Game/Names.h"

// Floats over the player, or over what he drives, and points to where the mission goes on.
class IndicatorHintArrow final : public Component {
public:
    // The mission asks to hide it.
    static bool& hideIndicator() { return World::Current().Room<Wishes>().hideIndicator; }
    // It is shown also without a mission.
    static bool& forceShow() { return World::Current().Room<Wishes>().forceShow; }

    // Without an anchor it stays with the player, smaller and higher.
    void SetVehicleView(SceneObject* anchor);
    void SetPlayerView();

    void OnWake() override;
    void OnUpdate() override;

    Ref<SceneObject> vehicleIndicator; // Is switched off.
    Ref<SceneObject> playerIndicator;  // What is seen of it; points along +z.
    bool useHintController = false;

    // Running state.
    bool playerView = true;
    Vector3 dir;

private:
    struct Wishes {
        bool hideIndicator = false;
        bool forceShow = false;
    };

    void HangFrom(SceneObject* parent, Vector3 position, float scale);
    void Turn();

    Ref<SceneObject> playerParent;
    float interval = 0; // Seconds until it asks for the direction again.
};
