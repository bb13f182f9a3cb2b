/*
 * Turns keyboard and mouse into calls on GameInput once per frame. Each action keeps a flag of
 * whether it was active, and HasNews uses it to send values during the action and one closing
 * value after it. In between nothing is sent, so the controls on the screen can write the same
 * inputs. When the window loses focus, a scene changes or someone types, LetGo releases everything
 * once and the rest of the frame is skipped.
 */
#include "Game/Shell/Controls/DesktopControls.h"

#include "Engine/Canvas/Controls/TextField.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Shell/Character/CharactersController.h"
#include "Game/Shell/Character/Player.h"
#include "Game/Shell/Character/PlayerInteraction.h"
#include "Game/Shell/Controls/GameInput.h"
#include "Game/Shell/Controls/InputWrapper.h"
#include "Game/Shell/World/SceneLoader.h"
#include "Game/Vehicles/Seats/ButtonVehicle.h"

#include <utility>

namespace {

// A movement of 100 pixels turns the view by 15 degrees.
constexpr float DegreesPerPixel = 0.15f;
constexpr float YawFactor = 1.5f; // By which the look input turns faster to the side than up and down.

// Keeps letters typed into a text field, such as G and C, from working as commands.
bool IsTyping()
{
    const SceneObject* selected = Engine::Pointer::Selected();
    const auto* field = selected ? selected->GetComponent<Engine::TextField>() : nullptr;
    return field && field->IsEditing();
}

// While a device does something, and once when it has ended.
bool HasNews(bool& wasActive, bool isActive)
{
    // The exchange has to stand on the left: behind a true isActive it would be skipped and the
    // flag never set. Inputs of off, on, on, off, off give false, true, true, true, false.
    return std::exchange(wasActive, isActive) || isActive;
}

} // namespace

void DesktopControls::OnStart()
{
    Input::CaptureMouse(true);
}

void DesktopControls::OnUpdate()
{
    if (!GameInput::Ins)
        return;
    if (!World::Current().HasFocus() || SceneLoader::IsChangingScene() || IsTyping())
        return LetGo();
    // Lets LetGo release the controls again at the next interruption.
    isIdle = false;
    Move();
    Drive();
    if (Input::WasPressed(Key::G))
        GetInOrOut();
    if (Input::WasPressed(Key::C))
        TakeNextCharacter();
    // The click that captures the mouse again skips Fight and so does not strike. If Escape comes
    // during a blow, Fight ends it in the next frame, when the mouse is no longer captured.
    if (Input::WasPressed(Key::Escape))
        Input::CaptureMouse(false);
    else if (!Input::IsMouseCaptured() && Input::WasPressed(MouseButton::Left))
        Input::CaptureMouse(true);
    else
        Fight();
    // Runs after each of the branches, so that a freed mouse still sends the one zero that stops
    // the turning.
    Look();
}

void DesktopControls::LetGo()
{
    // Later idle frames send nothing, which leaves the inputs to the controls on the screen.
    if (!std::exchange(isIdle, true))
        GameInput::Ins->ReleaseControls();
}

void DesktopControls::Move()
{
    const Vector2 way{InputWrapper::GetAxis("Horizontal"), InputWrapper::GetAxis("Vertical")};
    if (HasNews(isMoving, way != Vector2()))
        GameInput::Ins->ChangelMoveInput(way);
}

// For cars; job vehicles read the keys themselves.
void DesktopControls::Drive()
{
    GameInput& input = *GameInput::Ins;
    const PlayerInteraction* driver = Player::Instance ? Player::Instance->playerInteraction.Get() : nullptr;
    const bool isInCar = driver && driver->myVehicle;
    const float pedal = isInCar ? InputWrapper::GetAxis("Vertical") : 0;
    // Up sends hold and gear 1, down sends hold and gear -1. On release only the end of the hold
    // is sent, and no gear.
    if (HasNews(isOnPedal, pedal != 0))
        input.ChangeIsSteeringWheelHold(pedal != 0);
    if (pedal != 0)
        input.ChangeGearInput(pedal > 0 ? 1 : -1);
    const float steering = isInCar ? InputWrapper::GetAxis("Horizontal") : 0;
    if (HasNews(isSteering, steering != 0))
        input.ChangeSteerValue(steering);
    // Leaving the car with Space held also makes this false, so the closing 0 is still sent.
    const bool brakes = isInCar && Input::IsHeld(Key::Space);
    if (HasNews(isBraking, brakes))
        input.ChangeBrakingForceInput(brakes ? 1 : 0);
}

void DesktopControls::GetInOrOut()
{
    const PlayerInteraction* player = Player::Instance ? Player::Instance->playerInteraction.Get() : nullptr;
    // One key for both ways: a rider gets out, and a walker presses the button of the nearest
    // offer, if there is one.
    if (PlayerInteraction::PlayerInVehicle())
        GameInput::Ins->ChangeGetOUTInput(true);
    else if (ButtonVehicle* button = player ? player->NearestOffer() : nullptr)
        button->OnClick();
}

// The same turn for the same way of the mouse, at any frame rate.
void DesktopControls::Look()
{
    const float frameTime = Clock::FrameTime();
    Vector2 look;
    // A frame time of 0 would divide by zero below, so such a frame counts as no movement.
    if (Input::IsMouseCaptured() && frameTime > 0) {
        const Vector2 pixels = Input::MouseMovement();
        // The look input is a speed, so the turn is divided by the frame time. At 0.02 seconds, 40
        // pixels each way are 6 degrees, which gives 6 / 0.03 = 200 to the side and -6 / 0.02 =
        // -300 for the height.
        look = {pixels.x * DegreesPerPixel / (YawFactor * frameTime), -pixels.y * DegreesPerPixel / frameTime};
    }
    if (HasNews(isLooking, look != Vector2()))
        GameInput::Ins->ChangeFullScreenLookInput(look);
}

void DesktopControls::Fight()
{
    GameInput& input = *GameInput::Ins;
    const bool isCaptured = Input::IsMouseCaptured();
    // A click shorter than a frame counts for a whole one.
    const bool begins = isCaptured && Input::WasPressed(MouseButton::Left);
    // Asks for isBeating, so a button already down when the mouse is captured does not start a
    // blow.
    const bool holds = isCaptured && isBeating && Input::IsHeld(MouseButton::Left);
    if (begins)
        input.BeatButtonDown();
    else if (isBeating && !holds)
        input.BeatButtonUp();
    // After a click that begins and ends within one frame this is still true, and the next frame
    // sends the release.
    isBeating = begins || holds;
    const bool aims = isCaptured && Input::IsHeld(MouseButton::Right);
    if (HasNews(isAiming, aims))
        input.ChangelAimInput(aims);
}

void DesktopControls::TakeNextCharacter()
{
    CharactersController* characters = CharactersController::Ins.Get();
    // Without characters or a player the count is 0 and the loop does not run.
    const int count = characters && Player::Instance ? static_cast<int>(characters->charactersParameters.size()) : 0;
    for (int step = 1; step < count; step++) {
        // Goes round the list from the present character and stops short of him: with 4 characters
        // and playerID 2 it tries 3, 0 and 1. If none is unlocked, nothing changes.
        const int index = (Player::Instance->playerID + step) % count;
        if (characters->GetCharacterParameters(index)->IsUnlocked())
            return characters->SelectCharacter(index);
    }
}

void DescribeDesktopControls(Engine::Types& types)
{
    types.Add<DesktopControls>("DesktopControls").Base<Component>();
}
