#pragma once

#include "Game/Base/Names.h"

// The trigger zone of a shop: its list is on the screen while a player stands here on foot.
class ItemShopInteraction final : public Component {
public:
    // Until the next physics step in which the player is still here.
    void DisableItemShopUI();
    // Frees and shows the cursor, whatever the value.
    void LockCursor(bool value);

    void OnUpdate() override;
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

    Ref<SceneObject> itemShopUI;      // The list.
    Ref<SceneObject> itemShopTitelUI; // A sign that always faces the camera.
    Ref<SceneObject> interactUI;      // A sign that does so while the player is here.

    // Running state.
    bool inTrigger = false;
    Ref<SceneObject> player;

private:
    void Leave();
};
