#pragma once

#include "Core/Logging/Format.h"

#include <cstdint>
#include <string>
#include <string_view>

// The publisher's titles. The name of a title is its identifier in texts: in the catalogue, links and remote values.
enum class DisplayAppEnumType : std::int32_t { NONE = -1, KS_KiteSeason, LH_LanternHarbour, TO_TileOrchard, TW_Town };

inline std::string NameOf(DisplayAppEnumType title)
{
    return Halvern::Format("{0}", title);
}

// NONE for any other text.
inline DisplayAppEnumType DisplayAppNamed(std::string_view name)
{
    const auto* member = Engine::TypeOf<DisplayAppEnumType>().MemberNamed(name);
    return member ? static_cast<DisplayAppEnumType>(member->value) : DisplayAppEnumType::NONE;
}
