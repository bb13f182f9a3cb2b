#include "Game/Town/Vehicles/Machines/WayBack.h"

#include "Engine/Objects/SceneObject.h"

#include <algorithm>

namespace {

constexpr float Patience = 2;       // Seconds for each way.
constexpr float SmallestWay = 0.8f; // Metres. A machine that is stuck still rocks to and fro.
constexpr float SmallestTurn = 20;  // Degrees.
constexpr float Apart = 4;          // Metres.
constexpr std::size_t MostPlaces = 8;
constexpr float Upright = 0.9f;

} // namespace

std::optional<WayBack::Place> WayBack::Follow(const SceneObject& machine, const VehicleController::Inputs& input)
{
    const Place here{machine.Position(), machine.Rotation()};
    if (Distance(here.position, tried.position) > SmallestWay
        || Engine::Angle(machine.Forward(), tried.rotation * Vector3::Forward()) > SmallestTurn) {
        tried = here;
        secondsAhead = secondsBack = 0;
    }
    if (machine.Up().y > Upright && (places.empty() || Distance(here.position, places.back().position) > Apart)) {
        if (places.size() == MostPlaces)
            places.erase(places.begin() + 1);
        places.push_back(here);
    }
    // One way alone is no sign: he may be pushing at a wall.
    secondsAhead += input.throttle * Clock::FrameTime();
    secondsBack += input.brakes * Clock::FrameTime();
    if (std::min(secondsAhead, secondsBack) < Patience)
        return {};
    secondsAhead = secondsBack = 0;
    while (!places.empty()) {
        const Place place = places.back();
        places.pop_back();
        if (Distance(place.position, here.position) > Apart)
            return place;
    }
    return {};
}
