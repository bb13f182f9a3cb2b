/*
 * Turns a finger's sideways slide into a steering value, and raises it together with the gear from
 * the frame update. Pointer events count only while the grip is theirs; they become press, drag
 * and release, which set the angle and whether the wheel is held. Letting go does not straighten
 * the wheel at once: the frame update turns it back bit by bit. The same update watches for a
 * vehicle that is stuck, and a press ends the stored tutorial.
 */
#include "Game/Town/Vehicles/Machines/SteeringWheel.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Seats/IRide.h"
#include "UI/Effects/Effect.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr const char* TutorialKey = "ShowSteeringTutorial";
constexpr int TutorialDone = 5;
constexpr float Radius = 80; // Units of the canvas.

} // namespace

bool SteeringWheel::ShowSteeringTutorial()
{
    // Any stored number but 0 counts as done.
    return Preferences::GetInt(TutorialKey) == 0;
}

void SteeringWheel::SetShowSteeringTutorial(bool value)
{
    Preferences::SetInt(TutorialKey, value ? 0 : TutorialDone);
}

void SteeringWheel::OnWake()
{
    // Getting in and getting out both do this, so a ride that ended in reverse does not pass that
    // gear on to the next.
    Listen(PlayerInteraction::PlayerInOutVehicleEvent(), [this](bool) { ChangeGear(Forward); });
}

void SteeringWheel::OnStart()
{
    if (useAutomaticGearbox)
        ShowGear();
    ShowTutorial();
}

void SteeringWheel::OnUpdate()
{
    // From the full 200 degrees this takes half a second at 400 degrees a second.
    if (!wheelBeingHeld)
        wheelAngle = MoveTowards(wheelAngle, 0, returnToCenterSpeed * Clock::FrameTime());
    if (steeringWheelGraphic)
        steeringWheelGraphic->SetLocalEulerAngles({0, 0, -wheelAngle});
    CurrentSteerValueEvent.Raise(GetClampedValue());
    // Reverse, 0, goes out as -1 and Forward, 2, as 1.
    CurrentGearEvent.Raise(currentGear - 1);
    ShowWayBack();
}

// Until he has moved, also when he lets go to look.
void SteeringWheel::ShowWayBack()
{
    constexpr float patience = 2;    // Seconds.
    constexpr float standing = 0.3f; // Metres a second.
    const PlayerInteraction* player = PlayerInteraction::OfThePlayer();
    const IRide* ride = player ? player->Ride() : nullptr;
    const auto* body = ride ? ride->Body().GetComponent<RigidBody>() : nullptr;
    // Being held still adds time and moving clears it; a wheel let go at a standstill does
    // neither, so the count is kept.
    if (!body || body->Velocity().Length() > standing)
        stuckFor = 0;
    else if (wheelBeingHeld)
        stuckFor += Clock::FrameTime();
    SetActive(gearHand, stuckFor > patience);
}

void SteeringWheel::OnPointerDown(PointerEvent& event)
{
    // The grip is asked last, so that a press beside the wheel does not take it.
    if (!steeringWheelGraphic || !event.target || !event.target->IsBelow(*steeringWheelGraphic) || !grip.Take(event))
        return;
    event.usesThreshold = false;
    PressEvent(event.position);
}

void SteeringWheel::OnDrag(PointerEvent& event)
{
    if (grip.IsOf(event))
        DragEvent(event.position);
}

void SteeringWheel::OnPointerUp(PointerEvent& event)
{
    if (grip.IsOf(event))
        ReleaseEvent(event.position);
}

// The slide is taken as an arc on the rim: its length over the radius gives radians. At scale 1,
// 80 pixels are one radian, 57.3 degrees, which a sensitivity of 2 makes 114.6. Height plays no
// part.
float SteeringWheel::PointerAngle(Vector2 pointer) const
{
    const float pixelsPerUnit = Object().Scale().x;
    return (pointer.x - pressPoint.x) / (Radius * pixelsPerUnit) * RadiansToDegrees * sensitive;
}

void SteeringWheel::PressEvent(Vector2 pointer)
{
    wheelBeingHeld = true;
    pressPoint = pointer;
    // Drags are measured from the new press point, so a wheel still on its way back must start
    // straight as well.
    wheelAngle = 0;
    OnPressEvent.Raise();
    OnChangingSteeringWheelHoldEvent.Raise(true);
    EndTutorial();
}

void SteeringWheel::DragEvent(Vector2 pointer)
{
    // Keeps the division below from dividing by 0.
    const float lock = std::max(maximumSteeringAngle, 0.01f);
    // Past full lock the finger slides on without effect. Half a share gives 200 * 0.5 * 0.75 = 75
    // degrees, a steering value of 0.375; a full share gives all 200.
    const float share = std::clamp(PointerAngle(pointer) / lock, -1.0f, 1.0f);
    // Gentle in the middle: at speed a thumb cannot slide so little as a bend asks for.
    wheelAngle = lock * share * Lerp(0.5f, 1, std::abs(share));
    OnDragEvent.Raise();
}

void SteeringWheel::ReleaseEvent(Vector2 pointer)
{
    // Takes in the last bit of the slide, so listeners hear of a drag, then the release, then the
    // end of the hold.
    DragEvent(pointer);
    OnReleaseEvent.Raise();
    LetGo();
}

void SteeringWheel::LetGo()
{
    grip.LetGo();
    // Being disabled comes here too, held or not. The exchange raises the end of a hold only once.
    if (std::exchange(wheelBeingHeld, false))
        OnChangingSteeringWheelHoldEvent.Raise(false);
}

void SteeringWheel::ChangeGearButton()
{
    ChangeGear(currentGear == Reverse ? Forward : Reverse);
}

void SteeringWheel::ChangeGear(int gear)
{
    currentGear = gear;
    // Takes the pointing hand away at the next update, as the lever has been used.
    stuckFor = 0;
    ShowGear();
}

void SteeringWheel::ShowGear() const
{
    // A gear's number is its index here. The comparison minds the sign, so a negative gear lights
    // none.
    for (std::size_t gear = 0; gear < highlightedGears.size(); gear++)
        SetActive(highlightedGears[gear], std::cmp_equal(gear, currentGear));
}

void SteeringWheel::EndTutorial() const
{
    // Must be stored first, for ShowTutorial reads it back.
    SetShowSteeringTutorial(false);
    ShowTutorial();
}

void SteeringWheel::ShowTutorial() const
{
    const bool isDue = ShowSteeringTutorial();
    SetAllActive(tutorialObjects, isDue);
    auto* beckoning = steeringWheelGraphic ? steeringWheelGraphic->GetComponent<Halvern::Effects::Effect>() : nullptr;
    if (!beckoning)
        return;
    beckoning->SetEnabled(isDue);
    if (isDue)
        return beckoning->Play();
    beckoning->Stop();
    beckoning->ResetEffect();
}

void DescribeSteeringWheel(Engine::Types& types)
{
    types.Add<SteeringWheel>("SteeringWheel")
        .Base<Component>()
        .Field("CurrentSteerValueEvent", &SteeringWheel::CurrentSteerValueEvent)
        .Field("CurrentGearEvent", &SteeringWheel::CurrentGearEvent)
        .Field("OnChangingSteeringWheelHoldEvent", &SteeringWheel::OnChangingSteeringWheelHoldEvent)
        .Field("OnDragEvent", &SteeringWheel::OnDragEvent)
        .Field("OnPressEvent", &SteeringWheel::OnPressEvent)
        .Field("OnReleaseEvent", &SteeringWheel::OnReleaseEvent)
        .Field("steeringWheelGraphic", &SteeringWheel::steeringWheelGraphic)
        .Field("maximumSteeringAngle", &SteeringWheel::maximumSteeringAngle)
        .Field("returnToCenterSpeed", &SteeringWheel::returnToCenterSpeed)
        .Field("sensitive", &SteeringWheel::sensitive)
        .Field("useAutomaticGearbox", &SteeringWheel::useAutomaticGearbox)
        .Field("currentGear", &SteeringWheel::currentGear)
        .Field("highlightedGears", &SteeringWheel::highlightedGears)
        .Field("tutorialObjects", &SteeringWheel::tutorialObjects)
        .Field("gearHand", &SteeringWheel::gearHand)
        .Operation("ChangeGearButton", &SteeringWheel::ChangeGearButton);
}
