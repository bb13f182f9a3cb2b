/*
 * Turns a steering and a set of keys into touches on the game's screen. Do first collects the
 * touches wanted for this frame, then compares them with those held since the last one and reports
 * each as begun, moved or ended. The id alone ties a touch to its predecessor, so a finger must
 * keep its id for as long as it stays down.
 */
#include "Career/Thumbs.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Render/Camera.h"
#include "Game/Front/Screens/Kit/KeyCap.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/SteeringWheel.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"
#include "ScreenWorld.h"

#include <ranges>

using Engine::TouchPhase;

namespace {

constexpr float Reach = 110;     // Units of the canvas.
constexpr float Quickness = 900; // Units a second.

// Nothing when something else covers the middle of the control, since a touch there would go to
// whatever lies on top.
std::optional<Vector2> PlaceOf(const SceneObject& control)
{
    const Vector2 middle = ScreenWorld::MiddleOf(control);
    const SceneObject* onTop = Engine::Pointer::ObjectAt(middle);
    return onTop && onTop->IsBelow(control) ? std::optional(middle) : std::nullopt;
}

std::optional<Vector2> PlaceOf(Key key)
{
    // In reverse, so that of several fitting caps the last one found wins.
    for (const KeyCap* cap : Scenes::FindAll<KeyCap>() | std::views::reverse) {
        const SceneObject& control = *cap->Object().Parent();
        if (const auto place = cap->key == key && control.IsActiveInTree() ? PlaceOf(control) : std::nullopt)
            return place;
    }
    // Only G has this second way: the button of a seat stands in the town and not on the canvas,
    // so the active camera must project it.
    const ButtonVehicle* sign = key == Key::G ? Player::Instance->playerInteraction->NearestOffer() : nullptr;
    if (!sign)
        return {};
    const Vector3 onScreen = CameraManager::Ins->GetActiveCamera()->WorldToScreen(sign->getInButton->Position());
    return Vector2{onScreen.x, onScreen.y};
}

} // namespace

void Thumbs::Do(DrivingKeys::Steering steering, const std::set<Key>& keys)
{
    Steer(steering);
    for (const Key key : keys)
        Press(key);
    // Let go where it last was. This also ends a tap, which nobody asks for a second time.
    for (const auto& [id, place] : held) {
        if (!wanted.contains(id))
            Input::SetTouch(id, TouchPhase::Ended, place);
    }
    for (const auto& [id, place] : wanted)
        Input::SetTouch(id, held.contains(id) ? TouchPhase::Moved : TouchPhase::Began, place);
    // Emptying the wishes here is what makes each touch last one frame unless it is asked for
    // again.
    held = std::exchange(wanted, {});
}

void Thumbs::Press(Key key)
{
    // Counting from 10 keeps the keys clear of the ids 0 to 2 of the other touches.
    const int id = FirstKeyId + static_cast<int>(key);
    // A key that is down stays where it came down, even if its button has moved or been covered
    // since.
    if (held.contains(id))
        wanted.emplace(id, held[id]);
    else if (const auto place = PlaceOf(key))
        wanted.emplace(id, *place);
}

void Thumbs::Steer(DrivingKeys::Steering steering)
{
    const auto* screen = FindWindow<GameplayWindow>();
    if (!screen || (steering.forwards == 0 && steering.right == 0))
        return;
    const auto* wheel = screen->steeringWheelHUD->GetComponent<SteeringWheel>();
    const bool drives = wheel->Object().IsActiveInTree();
    SceneObject& under = drives ? *wheel->steeringWheelGraphic : *screen->movingJoystick;
    const float scale = screen->steeringWheelHUD->Scale().x;
    // When stick and wheel change places under a held thumb, nothing is asked for, so Do lifts it;
    // the next call puts it down on the new control.
    if (!held.contains(Left) || control != &under) {
        if (!PlaceOf(under))
            return;
        control = under;
        // With a grip of (1, 1), a size of 200 x 200 and a scale of 1.5 it comes down 150 pixels
        // right of and above the middle.
        begun = ScreenWorld::MiddleOf(under) + grip * under.GetComponent<LayoutRect>()->Size() * (scale / 2);
        way = {};
        if (!held.contains(Left))
            wanted.emplace(Left, begun);
        return;
    }
    const auto right = static_cast<float>(steering.right);
    const Vector2 goal = Vector2{right, drives ? 0 : static_cast<float>(steering.forwards)} * Reach;
    // A frame of 0.02 seconds allows 18 units, so the full reach of 110 takes seven frames.
    const float step = Quickness * Clock::FrameTime();
    way = {MoveTowards(way.x, goal.x, step), MoveTowards(way.y, goal.y, step)};
    wanted.emplace(Left, begun + way * scale);
    // In reverse the gear is -1, so forwards 1 asks for a change; otherwise -1 does. The button is
    // down for one frame at a time, and is pressed again if the gear still does not fit.
    const int gear = wheel->currentGear == SteeringWheel::Reverse ? -1 : 1;
    if (drives && steering.forwards == -gear && !held.contains(GearId))
        wanted.emplace(GearId, ScreenWorld::MiddleOf(*wheel->Object().Find("Gear")));
}
