/*
 * Runs the building mode from the keys and the middle of the view. In each update the one live
 * instance either toggles the menu or, while the menu is closed, casts a ray and works out where
 * the chosen thing would stand. The results lie in state shared through the World, where the
 * static getters read them. A click on a fitting place raises the place request, and its listeners
 * take the pose from those getters.
 */
#include "Game/Front/Multiplayer/Building/BSystem.h"

#include "Engine/Input/Input.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Types/Types.h"
#include "Game/Base/TakesKeys.h"
#include "Game/Front/Multiplayer/Building/BSystemUI.h"
#include "Game/Front/Multiplayer/Building/PlaceableObject.h"
#include "Game/Front/Multiplayer/Building/PlaceableSO.h"
#include "Game/Front/Multiplayer/Controllers/TPCameraController.h"

#include <stdexcept>

namespace {

// The ray begins 2 in front of the camera and runs for 15, so it passes over what is nearer than 2
// and ends at 17.
constexpr float CameraForwardOffset = 2;
constexpr float MaxPlacementDistance = 15;

struct Statics {
    Ref<PlaceableSO> currentPlaceableSO;
    Ref<PlaceableObject> editTarget;
    Event<> onCurrentPlaceableSOChanged;
    Event<> onPlaceRequest;
    Vector3 position;
    Quaternion rotation;
    bool canPlace = false;
    bool inMenu = false;
    bool editMode = false;
};

// The state belongs to the current World, not to the component, which is why OnWake has to reset
// parts of it.
Statics& Shared()
{
    return World::Current().Room<Statics>();
}

// Any layer whose name contains the word counts, in the same letter case. Renaming a layer can
// therefore change what snaps or can be picked.
bool LayerNameHas(const SceneObject& object, std::string_view word)
{
    return Layers::Name(object.Layer()).find(word) != std::string::npos;
}

// Takes a key or a mouse button. The press counts only when play is what receives keys at the
// moment.
bool WasPressedInPlay(auto keyOrButton)
{
    return Input::WasPressed(keyOrButton) && TakesKeys::Reach(KeyTaker::Play);
}

} // namespace

PlaceableSO* BSystem::currentPlaceableSO()
{
    return Shared().currentPlaceableSO.Get();
}

void BSystem::SetCurrentPlaceableSO(PlaceableSO* placeableSO)
{
    Shared().currentPlaceableSO = placeableSO;
    // The last aim judged another thing, so its verdict is dropped until the next Aim. This comes
    // before the event, so that listeners see the new choice and no stale permission.
    Shared().canPlace = false;
    OnCurrentPlaceableSOChangedAction().Raise();
}

Event<>& BSystem::OnCurrentPlaceableSOChangedAction()
{
    return Shared().onCurrentPlaceableSOChanged;
}

Vector3 BSystem::position()
{
    return Shared().position;
}

Quaternion BSystem::rotation()
{
    return Shared().rotation;
}

bool BSystem::canPlace()
{
    return Shared().canPlace;
}

Event<>& BSystem::OnPlaceRequestAction()
{
    return Shared().onPlaceRequest;
}

// Four turns bring a floor back to where it was, two a wall. With nothing chosen the turn is a
// quarter.
void BSystem::Rotate()
{
    const PlaceableSO* chosen = currentPlaceableSO();
    const float degrees = chosen && chosen->type == PlaceableSO::Type::Wall ? 180 : 90;
    Shared().rotation = Quaternion::Euler(0, degrees, 0) * rotation();
}

bool& BSystem::inMenu()
{
    return Shared().inMenu;
}

bool& BSystem::editMode()
{
    return Shared().editMode;
}

PlaceableObject* BSystem::EditTarget()
{
    return Shared().editTarget.Get();
}

// A second instance in the scene is an error and throws before it touches the shared state.
void BSystem::OnWake()
{
    if (Instance)
        throw std::logic_error("Instance");
    Instance = this;
    _camera = Scenes::FindObject("MainCamera");
    inMenu() = false;
    SetCurrentPlaceableSO(nullptr);
}

void BSystem::OnUpdate()
{
    // An instance that did not become the one in charge must not act, or one key press would
    // toggle the menu twice.
    if (Instance != Ref(this))
        return;
    // Escape closes the menu but does not open it. The press must also reach whoever holds the
    // keys now: the menu when it is open, play when it is closed.
    const bool isMenuKeyPressed = Input::WasPressed(Key::X) || (inMenu() && Input::WasPressed(Key::Escape));
    if (isMenuKeyPressed && TakesKeys::Reach(inMenu() ? KeyTaker::KitMenu : KeyTaker::Play))
        ToggleMenu();
    else if (!inMenu())
        Aim();
}

void BSystem::ToggleMenu()
{
    // The edit mode stops the menu from opening, but one that is already open can still be closed.
    if (editMode() && !inMenu())
        return;
    inMenu() = !inMenu();
    TPCameraController::LockCursor(!inMenu());
    BSystemUI::Instance->SetActive(inMenu());
}

void BSystem::Aim()
{
    Statics& mode = Shared();
    // Cleared first, so that each early return below leaves nothing placeable.
    mode.canPlace = false;
    const std::optional<RayHit> hit = RaycastForward();
    if (!hit)
        return;
    const PlaceableSO* chosen = currentPlaceableSO();
    const SceneObject& met = *hit->object;
    const bool snaps = LayerNameHas(met, "Trigger");
    // The position is the middle of the thing, so it is raised by half its height: one 3 high,
    // aimed at ground of height 0, gets its middle at 1.5.
    mode.position = hit->point + Vector3::Up() * (chosen ? chosen->GetSize().y / 2 : 0);
    // A trigger gives its whole pose, which replaces both the point that was hit and any turn made
    // before.
    if (snaps) {
        mode.position = met.Position();
        mode.rotation = met.Rotation();
    }
    if (!chosen) {
        // The object that was hit may be a part of the placed thing, so the search goes up through
        // its parents. It can find none, which clears the target.
        if (LayerNameHas(met, "Placeable") && WasPressedInPlay(Key::E))
            mode.editTarget = met.GetComponentInParents<PlaceableObject>();
        return;
    }
    // What may not stand on the ground needs a trigger to snap to. In both cases the box at the
    // new pose must also be free of obstacles.
    mode.canPlace =
        (chosen->CanBePlacedOnGround() || snaps) && !chosen->CheckBox(mode.position, mode.rotation, _placeObstacleMask);
    if (WasPressedInPlay(Key::R))
        Rotate();
    if (mode.canPlace && WasPressedInPlay(MouseButton::Left))
        OnPlaceRequestAction().Raise();
}

LayerMask BSystem::AimingMask() const
{
    const PlaceableSO* chosen = currentPlaceableSO();
    if (!chosen)
        return _defaultMask;
    if (chosen->type == PlaceableSO::Type::Object)
        return _objectMask;
    // Any type other than an object or a floor aims with the wall's mask.
    return chosen->type == PlaceableSO::Type::Floor ? _floorMask : _wallMask;
}

// Without a camera there is no hit, and Aim then leaves nothing placeable.
std::optional<RayHit> BSystem::RaycastForward() const
{
    if (!_camera)
        return std::nullopt;
    const Vector3 forward = _camera->Forward();
    return Physics::Raycast(
        _camera->Position() + forward * CameraForwardOffset, forward, MaxPlacementDistance, AimingMask());
}

void DescribeBSystem(Engine::Types& types)
{
    types.Add<BSystem>("BSystem")
        .Base<Component>()
        .Field("_defaultMask", &BSystem::_defaultMask)
        .Field("_objectMask", &BSystem::_objectMask)
        .Field("_floorMask", &BSystem::_floorMask)
        .Field("_wallMask", &BSystem::_wallMask)
        .Field("_placeObstacleMask", &BSystem::_placeObstacleMask)
        .Field("placeableObjectTemplate", &BSystem::placeableObjectTemplate);
}
