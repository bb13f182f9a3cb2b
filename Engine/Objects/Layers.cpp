/*
 * Keeps one table of 32 layer names for the whole program and turns names into numbers and masks.
 */
#include "Engine/Objects/Layers.h"

#include <array>
#include <charconv>

namespace Engine {
namespace {

std::array<std::string, 32>& Names()
{
    static auto* names = new std::array<std::string, 32>{"Default", "", "Ignore Raycast"};
    return *names;
}

} // namespace

// A layer outside 0 to 31 throws, as a negative one turns into a huge index.
void Layers::SetName(int layer, std::string name)
{
    Names().at(static_cast<std::size_t>(layer)) = std::move(name);
}

const std::string& Layers::Name(int layer)
{
    return Names().at(static_cast<std::size_t>(layer));
}

int Layers::Find(std::string_view name)
{
    for (int layer = 0; !name.empty() && layer < 32; layer++) {
        if (Name(layer) == name)
            return layer;
    }
    // No name fits, so the text may be a number: "7" gives 7, while "32" and "7a" give -1.
    int number = -1;
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
    return error == std::errc() && end == name.data() + name.size() && number >= 0 && number < 32 ? number : -1;
}

LayerMask LayerMask::Of(std::initializer_list<std::string_view> names)
{
    LayerMask mask;
    for (const std::string_view name : names) {
        // Unknown names are left out. "Default" and "Ignore Raycast" at 0 and 2 give 1 | 4 = 5.
        if (const int layer = Layers::Find(name); layer >= 0)
            mask.bits |= 1u << layer;
    }
    return mask;
}

} // namespace Engine
