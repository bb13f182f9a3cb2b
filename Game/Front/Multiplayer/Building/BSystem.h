#pragma once

#include "Game/Base/Names.h"

#include <optional>

class PlaceableObject;
class PlaceableSO;

// The building mode: X opens its menu, the middle of the view aims at where the chosen thing would stand, and R turns
// it. Floors and walls snap to those that stand already. One for each scene.
class BSystem final : public Component {
public:
    static inline Ref<BSystem> Instance;

    // None while nothing is chosen.
    static PlaceableSO* currentPlaceableSO();
    static void SetCurrentPlaceableSO(PlaceableSO* placeableSO);
    static Event<>& OnCurrentPlaceableSOChangedAction();

    // Where the middle of the chosen thing would be, and whether it fits there.
    static Vector3 position();
    static Quaternion rotation();
    static bool canPlace();
    // A click while it fits. The mode itself places nothing.
    static Event<>& OnPlaceRequestAction();
    // A wall by half a turn, anything else by a quarter.
    static void Rotate();

    static bool& inMenu();
    // In it, X no longer opens the menu.
    static bool& editMode();
    // Picked with E while nothing is chosen.
    static PlaceableObject* EditTarget();

    void OnWake() override;
    void OnUpdate() override;

    // What the aim meets: with nothing chosen, and with each type.
    LayerMask _defaultMask;
    LayerMask _objectMask;
    LayerMask _floorMask;
    LayerMask _wallMask;
    LayerMask _placeObstacleMask;
    Ref<SceneObject> placeableObjectTemplate;

private:
    static void ToggleMenu();
    void Aim();
    LayerMask AimingMask() const;
    std::optional<RayHit> RaycastForward() const;

    Ref<SceneObject> _camera;
};
