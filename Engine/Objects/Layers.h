#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace Engine {

// The 32 layers that scene objects can lie on. 0 is "Default".
namespace Layers {

inline constexpr int Default = 0;
inline constexpr int IgnoreRaycast = 2;

// Once, before start-up.
void SetName(int layer, std::string name);
// Empty for a layer without a name.
const std::string& Name(int layer);
// -1 when there is none of that name. A number as text is taken too.
int Find(std::string_view name);

} // namespace Layers

// A set of layers. Text files name them in a list, or write "Everything".
struct LayerMask {
    std::uint32_t bits = 0;

    constexpr LayerMask() = default;
    constexpr explicit LayerMask(std::uint32_t bits)
        : bits(bits)
    {
    }
    static constexpr LayerMask Everything() { return LayerMask(~0u); }
    static constexpr LayerMask Of(std::initializer_list<int> layers)
    {
        LayerMask mask;
        for (const int layer : layers)
            mask.bits |= 1u << layer;
        return mask;
    }
    static LayerMask Of(std::initializer_list<std::string_view> names);

    constexpr bool Has(int layer) const { return (bits >> layer) & 1; }
    constexpr bool operator==(const LayerMask&) const = default;
};

} // namespace Engine
