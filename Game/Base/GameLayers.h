#pragma once

#include "Engine/Objects/Layers.h"

#include <string_view>

namespace Engine {
class SceneObject;
}

// The layers and tags that the game's rules name.
namespace GameLayers {

inline constexpr int PassesCharacters = 1;
inline constexpr int Player = 6;
inline constexpr int Bot = 7;
inline constexpr int Vehicles = 8;     // What a tap on the screen can hit.
inline constexpr int VehicleEnter = 9; // The volumes around doors.
inline constexpr int Vehicle = 10;
inline constexpr int Demolition = 11;
inline constexpr int Billboard = 12;
inline constexpr int Placeable = 13;
inline constexpr int PlaceableFloor = 14;
inline constexpr int FloorTrigger = 15;
inline constexpr int WallTrigger = 16;
inline constexpr int Site = 27;        // Where trucks load and unload. Only road users meet it, not the blocks in it.
inline constexpr int Projectile = 28;  // They pass through each other.
inline constexpr int Edge = 29;        // The unseen walls round a world, which cameras pass.
inline constexpr int StopsCamera = 30; // Triggers in tree crowns and roofs, which nothing else meets.
inline constexpr int Unnoticed = 31;   // Left out when cars look for neighbours.

inline constexpr Engine::LayerMask Characters = Engine::LayerMask::Of({Player, Bot});
inline constexpr Engine::LayerMask RoadUsers = Engine::LayerMask::Of({Player, Bot, Vehicles, Vehicle});

// Neither a walker nor a wheel is stopped by it: a player, or what is made to pass characters.
bool LetsThrough(const Engine::SceneObject& object);

} // namespace GameLayers

namespace GameTags {

inline constexpr std::string_view Player = "Player"; // Every character body.
inline constexpr std::string_view Vehicle = "Vehicle";
inline constexpr std::string_view Bullet = "Bullet";
inline constexpr std::string_view Wheel = "Wheel";
inline constexpr std::string_view MainCamera = "MainCamera";
inline constexpr std::string_view BotWaypoint = "BOTWAYPOINT";

} // namespace GameTags
