/*
 * Keeps the state of a vehicle's sign, shows the parts that belong to it and acts on a tap.
 * ChangeState is the way in from outside and lets the lock win; OnClick opens the car store, seats
 * the player or lets him out, by the state. UpdateView derives what is visible from the state, the
 * shared hiding switch and the stored tutorial flag, so it has to run after any of them changes.
 */
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"

#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/KeyNames.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include <algorithm>

namespace {

const StoredFlag HandWasShown{"isTutorialHandShowed", 5};

struct VehicleButtons {
    bool areHidden = false;
};

} // namespace

// One value for all signs of the current world. Writing to it does not redraw them: each keeps its
// look until its next UpdateView.
bool& ButtonVehicle::forceHideGetInButton()
{
    return World::Current().Room<VehicleButtons>().areHidden;
}

bool ButtonVehicle::isTutorialHandShowed()
{
    return HandWasShown.Get();
}

void ButtonVehicle::SetIsTutorialHandShowed(bool value)
{
    HandWasShown.Set(value);
}

// What the scene has set is kept; only the gaps are filled from the objects above.
void ButtonVehicle::OnWake()
{
    if (!vehicleSync)
        vehicleSync = Object().GetComponentInParents<VehicleSync>();
    if (!vehicleDriver)
        vehicleDriver = Object().GetComponentInParents<VehicleDriver>();
}

void ButtonVehicle::OnUpdate()
{
    // Without a key label the rest is skipped too, both the wheel and the shift towards the
    // player.
    if (!ShowsGetIn() || !getInKey)
        return;
    StayInReach();
    getInKey->text = PlaysByTouch() ? "" : NameOf(Key::G);
    SetActive(getInWheel, PlaysByTouch());
}

// Upright, the picture ends close beside him who stands at the door: over the middle of the roof the sign would lie
// below the buttons there, or off the screen.
void ButtonVehicle::StayInReach()
{
    const PlayerInteraction* player = PlayerInteraction::OfThePlayer();
    const SceneObject* vehicle = Object().Parent();
    if (!player || !vehicle)
        return;
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    // On a wide screen the limit is 0, which holds the sign on the middle line.
    const float farthest = screen.height > screen.width ? 0.8f : 0; // Metres towards his side.
    Vector3 place = Object().LocalPosition();
    // Measured in the vehicle's space, so it holds however the car is turned. Upright, a player at
    // 1.5 puts the sign at 0.8, and one at -0.3 puts it at -0.3.
    place.x = std::clamp(vehicle->ToLocal(player->Object().Position()).x, -farthest, farthest);
    Object().SetLocalPosition(place);
}

void ButtonVehicle::ChangeState(ButtonState state)
{
    // The lock is read only at this moment. After it is lifted the state must be set again, as
    // VehicleSync::UnlockVehicle does.
    buttonState = vehicleSync && vehicleSync->isLockedNoBought ? ButtonState::Locked : state;
    UpdateView();
}

bool ButtonVehicle::ShowsGetIn() const
{
    return buttonState == ButtonState::GetIn && !forceHideGetInButton();
}

void ButtonVehicle::UpdateView()
{
    // The hand goes with the offer and stays away for good once he has got in through a sign.
    SetActive(getInHandTutorial, ShowsGetIn() && !isTutorialHandShowed());
    SetActive(getInButton, ShowsGetIn());
    SetActive(lockedButton, buttonState == ButtonState::Locked);
    SetActive(getOutButton, false);
}

void ButtonVehicle::OnClick()
{
    PlayerInteraction* player = PlayerInteraction::OfThePlayer();
    if (!player)
        return;
    if (buttonState == ButtonState::Locked)
        ShowWindow(WindowKeys::CarStore);
    else if (buttonState == ButtonState::GetIn)
        Seat(*player);
    else if (buttonState == ButtonState::GetOut)
        player->GetOutVehicle();
    // Needed because Seat changes the state without drawing it.
    UpdateView();
}

void ButtonVehicle::Seat(PlayerInteraction& player)
{
    if (vehicleDriver)
        player.GetInVehicle(*vehicleDriver);
    else if (vehicleSync)
        player.GetInVehicle(*vehicleSync);
    // Tells whether he was taken in. If not, the offer stands and the tutorial hand is not used
    // up.
    if (!player.IsBlocked())
        return;
    SetIsTutorialHandShowed(true);
    // Set directly, since ChangeState would turn it into Locked for a car that is not bought.
    buttonState = ButtonState::GetOut;
}

void DescribeButtonVehicle(Engine::Types& types)
{
    types.Add<ButtonVehicle>("ButtonVehicle")
        .Base<Component>()
        .Field("vehicleSync", &ButtonVehicle::vehicleSync)
        .Field("vehicleDriver", &ButtonVehicle::vehicleDriver)
        .Field("getInButton", &ButtonVehicle::getInButton)
        .Field("getOutButton", &ButtonVehicle::getOutButton)
        .Field("lockedButton", &ButtonVehicle::lockedButton)
        .Field("getInHandTutorial", &ButtonVehicle::getInHandTutorial)
        .Field("getInKey", &ButtonVehicle::getInKey)
        .Field("getInWheel", &ButtonVehicle::getInWheel)
        .Operation("OnClick", &ButtonVehicle::OnClick);
}
