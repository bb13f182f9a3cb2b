#pragma once

#include <string_view>

// The jobs that a mission can be. A mission that is no job has an empty text.
namespace MissionTypes {
inline constexpr std::string_view Demolition = "demolition";
inline constexpr std::string_view Bulldozer = "bulldozer";
inline constexpr std::string_view Mining = "mining";
inline constexpr std::string_view TransportRubble = "transport_rubble";
inline constexpr std::string_view TransportOre = "transport_ore";
inline constexpr std::string_view TransportConstructionMaterials = "transport_construction_materials";
inline constexpr std::string_view RoadRoller = "roadroller";
} // namespace MissionTypes

// What a truck can carry. An empty hold has an empty text.
namespace CargoKinds {
inline constexpr std::string_view Rubble = "rubble";
inline constexpr std::string_view GoldOre = "ore_gold";
inline constexpr std::string_view BuildingMaterials = "building materials";
} // namespace CargoKinds
