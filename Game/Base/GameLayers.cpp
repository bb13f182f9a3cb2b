/*
 * Names the game's physics layers and decides which of them meet. NameGameLayers changes settings
 * of the engine as a whole, while LetsThrough reads only the layer and tag of one object.
 */
#include "Game/Base/GameLayers.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Physics/PhysicsLayers.h"

#include <utility>

void NameGameLayers()
{
    using namespace GameLayers;
    // Only the first element spells out its type; the braces after it become pairs of the same
    // kind.
    for (const auto& [layer, name] :
        {std::pair(PassesCharacters, "Passes Characters"), {Player, "Player"}, {Bot, "Bot"}, {Vehicles, "Vehicles"},
            {VehicleEnter, "Vehicle Enter"}, {Vehicle, "Vehicle"}, {Demolition, "Demolition"}, {Billboard, "Billboard"},
            {Placeable, "Placeable"}, {PlaceableFloor, "PlaceableFloor"}, {FloorTrigger, "FloorTrigger"},
            {WallTrigger, "WallTrigger"}, {Site, "Site"}, {Projectile, "Projectile"}, {Edge, "Edge"},
            {StopsCamera, "Stops Camera"}, {Unnoticed, "Unnoticed"}})
        Engine::Layers::SetName(layer, name);
    for (const int character : {Player, Bot})
        Engine::PhysicsLayers::SetMeet(PassesCharacters, character, false);
    // Runs over all layers from 0 to 31, unnamed ones too. Where two of the rules touch the same
    // pair they agree: Site and VehicleEnter stay apart because neither is a Player or a road
    // user, so their order does not matter.
    for (int layer = 0; layer <= Unnoticed; layer++) {
        Engine::PhysicsLayers::SetMeet(VehicleEnter, layer, layer == Player);
        Engine::PhysicsLayers::SetMeet(Site, layer, RoadUsers.Has(layer));
        for (const int onlyForRays : {StopsCamera, FloorTrigger, WallTrigger})
            Engine::PhysicsLayers::SetMeet(onlyForRays, layer, false);
    }
    for (const int passed : {Projectile, Edge})
        Engine::PhysicsLayers::SetMeet(Projectile, passed, false);
}

bool GameLayers::LetsThrough(const Engine::SceneObject& object)
{
    // The tag alone would let bots through as well, because every character body carries it.
    return object.Layer() == PassesCharacters || (object.HasTag(GameTags::Player) && object.Layer() == Player);
}
