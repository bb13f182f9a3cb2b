#pragma once

#include "Engine/Objects/World.h"
#include "Game/Base/Names.h"

class PlayerInteraction;

// Floats over the player, or over what he drives, and points to where the mission goes on.
class IndicatorHintArrow final : public Component {
public:
    static constexpr int CallOrder = 10; // After the player has been put on his seat.

    // The mission asks to hide it.
    static bool& hideIndicator() { return World::Current().Room<Wishes>().hideIndicator; }
    // It is shown also without a mission.
    static bool& forceShow() { return World::Current().Room<Wishes>().forceShow; }

    // It follows the anchor but stays the player's child, so that it outlives the vehicle. Without an anchor it is
    // smaller and higher.
    void SetVehicleView(SceneObject* anchor);
    void SetPlayerView();

    void OnStart() override;
    void OnLateUpdate() override;

    Ref<SceneObject> vehicleIndicator; // Is switched off.
    Ref<SceneObject> playerIndicator;  // What is seen of it; points along +z.
    Ref<Mesh> turnMesh;                // Its mesh while the way leads back. May be none.
    bool useHintController = false;

    // Running state.
    bool playerView = true;
    Vector3 dir;

private:
    struct Wishes {
        bool hideIndicator = false;
        bool forceShow = false;
    };

    void Place(SceneObject* anchor, float height, float scale);
    void Turn();
    void SuitCamera();
    void MakeRoom(Vector3 eye);

    Ref<PlayerInteraction> rider;
    Ref<SceneObject> vehicleAnchor;
    Vector3 authoredScale;
    Ref<Mesh> aheadMesh;
    Vector3 heading = Vector3::Forward();
    bool turnsLeft = false;
    float size = 1;     // Of its own.
    float away = 0;     // Seconds until a fight or a work is taken to be over.
    Vector3 workPlace;  // Where his machine last broke something.
    float interval = 0; // Seconds until it asks for the direction again.
};
