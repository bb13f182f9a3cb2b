/*
 * Keeps a list of the ways that cars have claimed, and its order decides who may go. Claim appends
 * a car or renews its entry in place, GoFirst moves it to the front, and MayGo looks only at the
 * claims before the car's own. A car must claim before it asks, since without a claim MayGo
 * refuses.
 */
#include "Game/Town/Vehicles/Traffic/RightOfWay.h"

#include "Engine/Objects/World.h"

#include <algorithm>

namespace {

constexpr float Clearance = 3.5f; // Metres between the middles of two cars that pass each other.

// Compares points and not the lines between them, so points set too far apart could let two
// crossing ways seem clear of each other.
bool Meet(const std::vector<Vector3>& one, const std::vector<Vector3>& other)
{
    return std::ranges::any_of(one, [&](Vector3 here) {
        return std::ranges::any_of(other, [&](Vector3 there) { return Distance(here, there) < Clearance; });
    });
}

} // namespace

RightOfWay& RightOfWay::Current()
{
    return World::Current().Room<RightOfWay>();
}

void RightOfWay::Claim(const Component& car, Vector3 entry, std::vector<Vector3> way)
{
    const auto own = std::ranges::find_if(claims, [&](const Turn& claim) { return claim.car.Get() == &car; });
    (own == claims.end() ? claims.emplace_back() : *own) = {&car, entry, std::move(way)};
}

void RightOfWay::Release(const Component& car)
{
    // Sweeps out the claims of cars that no longer exist as well.
    std::erase_if(claims, [&](const Turn& claim) { return !claim.car || claim.car.Get() == &car; });
}

bool RightOfWay::MayGo(const Component& car) const
{
    const auto own = std::ranges::find_if(claims, [&](const Turn& claim) { return claim.car.Get() == &car; });
    // Only claims ahead of its own are tried, so the first in the list may go whatever the others
    // want.
    return own != claims.end() && std::none_of(claims.begin(), own, [&](const Turn& earlier) {
        // Those of one lane simply follow each other, and whom it bars cannot go before it.
        return earlier.car && Distance(earlier.entry, own->entry) > 1 && Meet(earlier.way, own->way)
            && !Meet(earlier.way, {car.Object().Position()});
    });
}

void RightOfWay::GoFirst(const Component& car)
{
    const auto own = std::ranges::find_if(claims, [&](const Turn& claim) { return claim.car.Get() == &car; });
    // The others keep their order: with A, B, C in the list and C going first, it becomes C, A, B.
    if (own != claims.end())
        std::rotate(claims.begin(), own, own + 1);
}

bool RightOfWay::IsOncoming(const Component& car, Vector3 place, Vector3 direction) const
{
    constexpr float sameLane = 2.5f; // Metres.
    return std::ranges::any_of(claims, [&](const Turn& other) {
        // Starts at the second point, because the direction is taken from the point before. A
        // negative product means more than 90 degrees apart, so crossing at a right angle does not
        // count as oncoming.
        for (std::size_t i = 1; other.car && other.car.Get() != &car && i < other.way.size(); i++) {
            if (Distance(other.way[i], place) < sameLane && Dot(other.way[i] - other.way[i - 1], direction) < 0)
                return true;
        }
        return false;
    });
}
