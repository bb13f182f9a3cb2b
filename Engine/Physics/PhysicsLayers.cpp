/*
 * Keeps a row of 32 bits for each layer, in which a set bit marks a layer it does not meet; all
 * zero, everything meets. SetMeet writes both rows, so asking either way round gives the same
 * answer.
 */
#include "Engine/Physics/PhysicsLayers.h"

#include <array>

namespace Engine {
namespace {

std::array<std::uint32_t, 32> strangers{}; // The layers that each does not meet.

}

bool PhysicsLayers::Meet(int layer, int other)
{
    return MeetingWith(layer).Has(other);
}

void PhysicsLayers::SetMeet(int layer, int other, bool value)
{
    const auto set = [value](std::uint32_t& bits, int place) {
        const std::uint32_t bit = 1u << place;
        bits = value ? bits & ~bit : bits | bit;
    };
    set(strangers.at(static_cast<std::size_t>(layer)), other);
    set(strangers.at(static_cast<std::size_t>(other)), layer);
}

// Throws std::out_of_range for a layer outside 0 to 31.
LayerMask PhysicsLayers::MeetingWith(int layer)
{
    return LayerMask(~strangers.at(static_cast<std::size_t>(layer)));
}

} // namespace Engine
