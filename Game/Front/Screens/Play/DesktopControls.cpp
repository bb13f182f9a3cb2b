#include "Game/Front/Screens/Play/DesktopControls.h"

#include "Engine/Canvas/Pointer.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/TakesKeys.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Kit/KeyCap.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/Controls/InputWrapper.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"
#include "Game/Town/Vehicles/Seats/IRide.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float DegreesPerPixel = 0.15f;
constexpr float UsualShorterSide = 540; // Pixels of a screen on which a finger turns as far as the mouse.
constexpr float YawFactor = 1.5f;       // By which the look input turns faster to the side than up and down.
constexpr float DragThreshold = 4;      // Pixels that a click may slip.

// Without a play screen, as in a sample, every key acts.
bool IsOffered(Key key)
{
    return !FindWindow<GameplayWindow>() || KeyCap::IsOffered(key);
}

// A press shorter than a frame counts for a whole one.
bool IsUsed(Key key)
{
    return (Input::IsHeld(key) || Input::WasPressed(key)) && IsOffered(key);
}

bool CanAim()
{
    const auto* window = FindWindow<GameplayWindow>();
    return !window || (window->shootingJoystick && window->shootingJoystick->IsActiveInTree());
}

bool WasMoveKeyPressed()
{
    constexpr Key keys[] = {Key::W, Key::A, Key::S, Key::D, Key::Up, Key::Left, Key::Down, Key::Right};
    return std::ranges::any_of(keys, [](Key key) { return Input::WasPressed(key); });
}

// While a device does something, and once when it has ended.
bool HasNews(bool& wasActive, bool isActive)
{
    return std::exchange(wasActive, isActive) || isActive;
}

} // namespace

void DesktopControls::OnUpdate()
{
    if (!GameInput::Ins)
        return;
    if (!World::Current().HasFocus() || SceneLoader::IsChangingScene() || !GameInput::IsPlayerInControl())
        return LetGo();
    isIdle = false;
    Move();
    Drive();
    if (Input::WasPressed(Key::G))
        GetInOrOut();
    UseHands();
    UseMouse();
    Look(Input::IsMouseCaptured() ? Input::MouseMovement() : FingerMovement());
}

void DesktopControls::OnDisabled()
{
    Input::CaptureMouse(false);
}

void DesktopControls::LetGo()
{
    if (std::exchange(isIdle, true))
        return;
    GameInput::Ins->ReleaseControls();
    steering = 0;
    Input::CaptureMouse(false);
    dragged.reset();
    lookingFinger.reset();
}

void DesktopControls::Move()
{
    const Vector2 way{InputWrapper::GetAxis("Horizontal"), InputWrapper::GetAxis("Vertical")};
    if (HasNews(isMoving, way != Vector2()))
        GameInput::Ins->ChangelMoveInput(way);
    if (auto* window = WasMoveKeyPressed() ? FindWindow<GameplayWindow>() : nullptr)
        window->StartGameplayButton();
}

void DesktopControls::Drive()
{
    GameInput& input = *GameInput::Ins;
    const PlayerInteraction* driver = PlayerInteraction::OfThePlayer();
    const VehicleSync* car = driver ? driver->myVehicle() : nullptr;
    const bool drives = driver && driver->Ride();
    const float pedal = drives ? InputWrapper::GetAxis("Vertical") : 0;
    if (HasNews(isOnPedal, pedal != 0))
        input.ChangeIsSteeringWheelHold(pedal != 0);
    if (pedal != 0)
        input.ChangeGearInput(pedal > 0 ? 1 : -1);
    const float wanted = drives ? InputWrapper::GetAxis("Horizontal") : 0;
    steering = car ? TurnWheel(wanted, car->Object()) : wanted;
    if (HasNews(isSteering, steering != 0))
        input.ChangeSteerValue(steering);
    const bool brakes = car && (Input::IsHeld(Key::Space) || Input::WasPressed(Key::Space));
    if (HasNews(isBraking, brakes))
        input.ChangeBrakingForceInput(brakes ? 1 : 0);
}

// A key is either down or up, so it turns the wheel of a car as a hand would: at once when parking, gently at speed.
// The wheel springs back by itself.
float DesktopControls::TurnWheel(float wanted, const SceneObject& car) const
{
    constexpr float parking = 0.05f; // Seconds from the middle to the end.
    constexpr float speeding = 0.2f;
    constexpr float speed = 20; // Metres a second.
    const auto* body = car.GetComponent<RigidBody>();
    const float secondsToLock = Lerp(parking, speeding, body ? body->Velocity().Length() / speed : 0);
    const float from = wanted * steering > 0 ? steering : 0;
    return MoveTowards(from, wanted, Clock::FrameTime() / secondsToLock);
}

void DesktopControls::GetInOrOut()
{
    const PlayerInteraction* player = PlayerInteraction::OfThePlayer();
    if (PlayerInteraction::PlayerInVehicle()) {
        if (IsOffered(Key::G))
            GameInput::Ins->ChangeGetOUTInput(true);
    } else if (ButtonVehicle* button = player ? player->NearestOffer() : nullptr) {
        button->OnClick();
    }
}

void DesktopControls::UseHands()
{
    GameInput& input = *GameInput::Ins;
    const bool beats = !PlayerInteraction::PlayerInVehicle() && IsUsed(Key::Space);
    if (std::exchange(isBeating, beats) != beats)
        input.ChangeBeatInput(beats);
    // Once for each press: the deed itself takes the wish back.
    if (const bool cuffs = IsUsed(Key::H); std::exchange(isCuffing, cuffs) != cuffs)
        input.ChangeHandcuffInput(cuffs);
    // Once as well, since a click on the wheel lets go of it too.
    if (const bool chooses = Input::IsHeld(Key::Q); std::exchange(isChoosingEmote, chooses) != chooses)
        input.ChangelWeaponWheelInput(chooses);
}

void DesktopControls::UseMouse()
{
    if (Input::WasPressed(MouseButton::Left) && !Engine::Pointer::IsOverInterface())
        dragged = 0;
    else if (!Input::IsHeld(MouseButton::Left))
        dragged.reset();
    else if (dragged)
        *dragged += Input::MouseMovement().Length();
    const bool holdsRight = Input::IsHeld(MouseButton::Right);
    Input::CaptureMouse(holdsRight || dragged > DragThreshold);
    if (HasNews(isAiming, holdsRight && CanAim()))
        GameInput::Ins->ChangelAimInput(isAiming);
}

Vector2 DesktopControls::FingerMovement()
{
    if (GameInput::Ins->aim) { // The finger that aims turns the view alone.
        lookingFinger.reset();
        return {};
    }
    for (const Engine::Touch& touch : Input::Touches()) {
        if (touch.phase == Engine::TouchPhase::Began && !lookingFinger && !Engine::Pointer::ObjectAt(touch))
            lookingFinger = touch.id;
    }
    const auto touch = std::ranges::find(Input::Touches(), lookingFinger.value_or(-1), &Engine::Touch::id);
    if (touch != Input::Touches().end() && touch->phase < Engine::TouchPhase::Ended) {
        // A thumb knows no pixels: the same share of any screen, lying or upright, turns as far.
        const Engine::ScreenInfo& screen = Engine::Display::Screen();
        return touch->movement * (UsualShorterSide / static_cast<float>(std::min(screen.width, screen.height)));
    }
    lookingFinger.reset();
    return {};
}

// The same turn for the same way, at any frame rate.
void DesktopControls::Look(Vector2 pixels)
{
    const float frameTime = Clock::FrameTime();
    Vector2 look;
    if (frameTime > 0)
        look = {pixels.x * DegreesPerPixel / (YawFactor * frameTime), -pixels.y * DegreesPerPixel / frameTime};
    if (HasNews(isLooking, look != Vector2()))
        GameInput::Ins->ChangeFullScreenLookInput(look);
}

void DescribeDesktopControls(Engine::Types& types)
{
    types.Add<DesktopControls>("DesktopControls").Base<Component>();
}
