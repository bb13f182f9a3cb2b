#include "Game/Town/Vehicles/Traffic/RightOfWay.h"

#include "Engine/Objects/World.h"

#include <algorithm>

namespace {

constexpr float Clearance = 3.5f; // Metres between the middles of two cars that pass each other.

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
    std::erase_if(claims, [&](const Turn& claim) { return !claim.car || claim.car.Get() == &car; });
}

bool RightOfWay::MayGo(const Component& car) const
{
    const auto own = std::ranges::find_if(claims, [&](const Turn& claim) { return claim.car.Get() == &car; });
    return own != claims.end() && std::none_of(claims.begin(), own, [&](const Turn& earlier) {
        // Those of one lane simply follow each other.
        return earlier.car && Distance(earlier.entry, own->entry) > 1 && Meet(earlier.way, own->way);
    });
}
