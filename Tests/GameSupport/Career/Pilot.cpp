/*
 * Steers the player towards a place, one frame per call. GoTo keeps a route found by Surroundings,
 * aims at a point some way ahead on it and steers either on the spot or by wheels, while RaceAt
 * heads straight for its place without a route. Both first call WatchProgress, which notices that
 * he is stuck and sets backingUntil, the time until which the steering goes backwards. The route,
 * the goal and the progress marks last from frame to frame, so a gap between calls counts as a
 * pause.
 */
#include "Career/Pilot.h"

#include "Career/Me.h"
#include "Career/Surroundings.h"
#include "Engine/Physics/RigidBody.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/VehicleController.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

#include <cmath>

using DrivingKeys::SignOf;
using DrivingKeys::TurnTo;

namespace {

// Metres a second.
constexpr float Crawl = 3;
constexpr float Cruise = 11;
constexpr float Slowing = 2.5f; // In a second, without the brakes.

// Seconds.
constexpr double LookEvery = 0.5;
constexpr double Patience = 2.5;

} // namespace

Pilot::Build Pilot::BuildOfBody()
{
    // A machine without steered wheels gets a radius of 0, so GoTo steers it on the spot as it
    // does a walker.
    if (Me::Machine())
        return {1.3f, 2.7f, Me::Machine()->vehicleController->steeredWheels.empty() ? 0 : 4.5f};
    return Me::Car() ? Build{1.1f, 2.4f, 5.5f} : Build{0.3f, 0.3f, 0};
}

bool Pilot::GoTo(Vector3 place, float within, const SceneObject* boundFor)
{
    if (Me::WayTo(place) < within) {
        Stop();
        return true;
    }
    Surroundings surroundings(boundFor);
    // Comes before FollowRoute, because it may clear the route, and a new one is then found in the
    // same frame.
    WatchProgress();
    FollowRoute(place, surroundings);

    const Build build = BuildOfBody();
    // Looks further ahead the faster he goes: a car at 10 m/s aims 2.4 + 1.2 + 3 = 6.6 m ahead.
    const Vector3 aim = PlaceAhead(build.halfLength + 1.2f + 0.3f * std::abs(Me::Speed()));
    if (build.turningRadius > 0)
        SteerWheels(aim, SafeSpeed(Me::WayTo(place) - within), surroundings);
    else if (Clock::Time() < backingUntil)
        hands.Steer({-1, timesStuck % 3 - 1});
    else
        hands.Steer(DrivingKeys::Towards(Me::Body(), aim));
    return false;
}

void Pilot::RaceAt(Vector3 place, float speed)
{
    WatchProgress();
    // The car goes on turning for a moment when he has let go.
    constexpr float foresight = 0.12f; // Seconds.
    const auto* body = Me::Body().GetComponent<RigidBody>();
    // Takes off what the present spin will add in 0.12 s, so the key is let go before the car
    // points at the place.
    const float turn = TurnTo(Me::Body(), place) - (body ? body->AngularVelocity().y : 0) * foresight;
    const int right = SignOf(turn, 3);
    // Backwards, the side is mirrored so that the nose still comes round. Forwards at a wanted 20,
    // he drives below 20, rolls up to 21 and brakes above.
    hands.Steer(Clock::Time() < backingUntil
            ? DrivingKeys::Steering{-1, -right}
            : DrivingKeys::Steering{Me::Speed() > speed + 1 ? -1 : Me::Speed() < speed, right});
}

bool Pilot::Stop()
{
    if (Me::Car())
        hands.Hold(Key::Space);
    else
        hands.Steer({-SignOf(Me::Speed(), 1), 0});
    return std::abs(Me::Speed()) < 0.3f;
}

bool Pilot::GetOut()
{
    if (!PlayerInteraction::PlayerInVehicle())
        return true;
    // G is tapped only when he stands, and true comes in a later call, once he is out.
    if (Stop())
        hands.TapIfOffered(Key::G);
    return false;
}

void Pilot::FollowRoute(Vector3 place, Surroundings& surroundings)
{
    if (IsRouteStale(place, surroundings)) {
        const auto found = surroundings.FindRoute(Me::Body().Position(), place, BuildOfBody().halfWidth);
        route.assign(found.begin(), found.end());
        goal = place;
        body = Me::Body();
    }
    constexpr std::ptrdiff_t mostSkipped = 6;
    const auto last = route.begin() + std::min(mostSkipped, std::ssize(route));
    // Drops what lies before the nearest of the first six places; distances of 4, 2, 1 and 3 lose
    // the first two. The limit keeps him from cutting off a long loop that returns close by.
    route.erase(route.begin(), std::ranges::min_element(route.begin(), last, {}, Me::WayTo));
}

bool Pilot::IsRouteStale(Vector3 place, const Surroundings& surroundings)
{
    // A far goal may move more before a new search: 10.3 m at a distance of 50 m, but 1.3 m at 5
    // m.
    if (route.empty() || body != &Me::Body() || Distance(place, goal) > 0.3f + Me::WayTo(place) / 5)
        return true;
    if (Clock::Time() < nextLook)
        return false;
    nextLook = Clock::Time() + LookEvery;
    constexpr std::ptrdiff_t sight = 14;
    // Leaves out the first two and last two places; of ten, it checks 2 to 7. The signed size lets
    // a route shorter than two places skip the loop.
    for (std::ptrdiff_t i = 2; i < std::min(sight, std::ssize(route) - 2); i++) {
        if (surroundings.IsBlocked(route[static_cast<std::size_t>(i)]))
            return true;
    }
    return Me::WayTo(route.front()) > 2.5f;
}

Vector3 Pilot::PlaceAhead(float metres) const
{
    // Falls back on the goal when the whole route is nearer than that. FollowRoute must have set
    // the goal before.
    const auto found = std::ranges::find_if(route, [metres](Vector3 place) { return Me::WayTo(place) > metres; });
    return found == route.end() ? goal : *found;
}

// Slow enough for the next bend, and for the end.
float Pilot::SafeSpeed(float wayLeft) const
{
    const float bend =
        std::max(std::abs(TurnTo(Me::Body(), PlaceAhead(5))), std::abs(TurnTo(Me::Body(), PlaceAhead(15))));
    // A bend of 20 degrees allows 7 m/s. With 8 m left the end allows sqrt(9 + 40) = 7 m/s, and
    // with none left, Crawl.
    return std::min(Lerp(Cruise, Crawl, Clamp01(bend / 40)), std::sqrt(Crawl * Crawl + 2 * Slowing * wayLeft));
}

// Where the turn is too tight he makes it in several moves.
void Pilot::SteerWheels(Vector3 aim, float speed, const Surroundings& surroundings)
{
    const Build build = BuildOfBody();
    const SceneObject& vehicle = Me::Body();
    const float turn = TurnTo(vehicle, aim);
    const auto isBlockedAt = [&](float end) {
        return std::ranges::any_of(std::array{-0.5f, 0.5f}, [&](float side) {
            return surroundings.IsBlocked(
                vehicle.ToWorld({side * build.halfWidth, 0, end * (build.halfLength + 0.6f)}));
        });
    };
    const Vector3 pivot = vehicle.ToWorld({std::copysign(build.turningRadius, turn), 0, 0});
    // The pivot is the centre of the tightest circle on the side of the turn. A goal well inside
    // it, nearer than 4 m for a car, cannot be reached by turning on, so he must reverse first.
    const bool wouldCircle = (goal - pivot).Flat().Length() < build.turningRadius - 1.5f;
    const bool isWayBackFree = !isBlockedAt(-1);

    if (Clock::Time() > backingUntil && isWayBackFree && std::abs(turn) > 25 && (wouldCircle || isBlockedAt(1)))
        BackOff(2.5);
    // Starting above 25 degrees and ending below 12 keeps him from switching to and fro. A
    // reversing ordered by WatchProgress runs its full time, as timesStuck is then above 0.
    if (timesStuck == 0 && (!isWayBackFree || std::abs(turn) < 12))
        backingUntil = 0;

    // Goes by the real motion, not the wanted one, since the wheels turn the nose the other way
    // while he still rolls back.
    const int right = SignOf(turn, 3) * (Me::Speed() < -0.1f ? -1 : 1);
    if (Clock::Time() < backingUntil)
        hands.Steer({Me::Speed() > -Crawl ? -1 : 0, right});
    else
        hands.Steer({Me::Speed() > speed + 1.5f ? -1 : Me::Speed() < speed, right});
}

void Pilot::WatchProgress()
{
    const double now = Clock::Time();
    const bool hasPaused = now - std::exchange(lastSteered, now) > LookEvery;
    if (hasPaused || Me::WayTo(progressPlace) > 1) {
        progressPlace = Me::Body().Position();
        progressTime = now;
        // Reversing itself covers a metre, so the count is cleared only when he has got on for a
        // while after it.
        if (now > backingUntil + Patience)
            timesStuck = 0;
    }
    if (now < progressTime + Patience)
        return;
    progressTime = now;
    route.clear();
    // Stuck while reversing, he tries forwards again. Otherwise he backs off for 1, 1.7, 2.4 and
    // 3.1 s in turn, then 1 again.
    if (now < backingUntil)
        backingUntil = now;
    else
        BackOff(1 + 0.7 * (timesStuck++ % 4));
}

void Pilot::BackOff(double seconds)
{
    backingUntil = Clock::Time() + seconds;
}
