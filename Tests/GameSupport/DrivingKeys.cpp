/*
 * Steers a machine by pressing and releasing W, A, S and D. Directions are worked out in the
 * machine's own space, where z points ahead and x to the right. Hold sets all four keys at once,
 * so each call replaces the one before, and the keys stay down until the next.
 */
#include "DrivingKeys.h"

#include "Engine/Input/Input.h"
#include "Engine/Physics/RigidBody.h"
#include "GameWorld.h"

#include <cmath>

namespace DrivingKeys {
namespace {

constexpr float AimedWell = 7; // Degrees.
constexpr float AimedBadly = 35;
constexpr double Patience = 30; // Seconds.

// Touches the key only on a change, so repeated calls send no second press.
void SetHeld(Key key, bool isHeld)
{
    if (isHeld && !Input::IsHeld(key))
        Input::Press(key);
    else if (!isHeld && Input::IsHeld(key))
        Input::Release(key);
}

} // namespace

void Hold(int forwards, int right)
{
    SetHeld(Key::W, forwards > 0);
    SetHeld(Key::S, forwards < 0);
    SetHeld(Key::D, right > 0);
    SetHeld(Key::A, right < 0);
}

float TurnTo(const SceneObject& machine, Vector3 place)
{
    // A place seen at x 1, z 1 gives 45 degrees, one at x -1, z 0 gives -90.
    const Vector3 seen = machine.ToLocal(place);
    return std::atan2(seen.x, seen.z) * RadiansToDegrees;
}

Steering Towards(const SceneObject& machine, Vector3 place)
{
    const float turn = TurnTo(machine, place);
    // A turn of 5 gives {1, 0}, one of 20 gives {1, 1}, and one of 50 gives {0, 1}.
    return {std::abs(turn) < AimedBadly, SignOf(turn, AimedWell)};
}

bool RollTo(GameWorld& world, const SceneObject& machine, Vector3 place, float metres)
{
    const RigidBody& body = *machine.GetComponent<RigidBody>();
    for (const double end = Clock::Time() + Patience; Clock::Time() < end; world.RunFrames(1)) {
        const float way = machine.ToLocal(place).z;
        const float speed = body.Velocity().Length();
        // Lets go early by the way it still rolls: at 6 metres a second that is 36 / 6 = 6 metres
        // on top of the distance asked for.
        const bool coastsThere = std::abs(way) < metres + speed * speed / 6;
        Hold(coastsThere ? 0 : (way > 0) - (way < 0), 0);
        if (coastsThere && speed < 0.1f)
            return true;
    }
    Hold(0, 0);
    return false;
}

} // namespace DrivingKeys
