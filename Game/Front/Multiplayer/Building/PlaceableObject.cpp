/*
 * The server clones the template, fills in the synced fields and spawns the object; from then on
 * each peer completes its own copy. On start the name is looked up in the catalogue and the model
 * is cloned below the object. A floor or a wall then gets trigger boxes where the middle of a
 * neighbour would be. The layer of a trigger tells which type fits there, and its rotation how
 * that piece is turned.
 */
#include "Game/Front/Multiplayer/Building/PlaceableObject.h"

#include "Engine/Network/Network.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Front/Multiplayer/Building/BSystem.h"

#include <array>

namespace {

using enum PlaceableSO::Direction;
constexpr auto Floor = PlaceableSO::Type::Floor;
constexpr auto Wall = PlaceableSO::Type::Wall;

constexpr float Size = PlaceableSO::Size;
constexpr float Thickness = PlaceableSO::Thickness;
// Neighbouring floors overlap by one thickness, on which the wall between them stands.
constexpr float FloorToFloor = Size - Thickness;
// (4 - 0.16) / 2 = 1.92. A wall with its middle there covers 1.84 to 2.00, flush with the edge of
// the floor.
constexpr float FloorToWall = FloorToFloor / 2;
// Half a thickness and half a height, 0.08 + 2 = 2.08, so that the two touch without a gap.
constexpr Vector3 OnTop{0, (Size + Thickness) / 2, 0}; // A wall on a floor, or a floor on a wall.
constexpr Vector3 TriggerAllowance{0.04f, 0, 0.04f};   // So that the aim meets it before what stands there.

struct Side {
    const char* name;
    Vector3 way;
};

// The direction is the index, so the table must keep the order of the enumerators. A value beyond
// them throws.
const Side& SideOf(PlaceableSO::Direction direction)
{
    static constexpr std::array<Side, 4> sides{
        {{"Backward", {0, 0, -1}}, {"Left", {-1, 0, 0}}, {"Forward", {0, 0, 1}}, {"Right", {1, 0, 0}}}};
    return sides.at(static_cast<std::size_t>(direction));
}

void SetLayerOfTree(SceneObject& object, int layer)
{
    object.SetLayer(layer);
    for (int i = 0; i < object.ChildCount(); i++)
        SetLayerOfTree(object.Child(i), layer);
}

} // namespace

PlaceableObject* PlaceableObject::Place(const Engine::NetworkConnection& owner,
    const std::string& placeableSOUniqueName, Vector3 position, const Quaternion& rotation)
{
    if (!PlaceableSO::GetPlaceableSO(placeableSOUniqueName)) {
        Log::WarningFormat("'{0}' cannot be placed: it is not in the catalogue.", placeableSOUniqueName);
        return nullptr;
    }
    if (!BSystem::Instance || !Engine::Network::IsServerActive()) {
        Log::WarningFormat("'{0}' cannot be placed without a server and a building mode.", placeableSOUniqueName);
        return nullptr;
    }
    SceneObject& object = Clone(*BSystem::Instance->placeableObjectTemplate, position, rotation);
    object.SetName(placeableSOUniqueName);
    auto* placed = object.GetComponent<PlaceableObject>();
    // Set before the spawn, since OnStart finds everything else by the name.
    placed->ownerId = owner.Id();
    placed->placeableSOUniqueName = placeableSOUniqueName;
    Engine::Network::Spawn(object); // Without the owner's authority: a house stays when its builder leaves.
    return placed;
}

void PlaceableObject::OnStart()
{
    placeableSO = PlaceableSO::GetPlaceableSO(placeableSOUniqueName.Get());
    if (!placeableSO) {
        Log::WarningFormat("The placed '{0}' is not in the catalogue.", placeableSOUniqueName.Get());
        return;
    }
    Clone(*placeableSO->modelTemplate, {.parent = &Object()});
    // Done while the tree holds no triggers yet; later it would overwrite their layers.
    SetLayerOfTree(Object(), placeableSO->type == Floor ? GameLayers::PlaceableFloor : GameLayers::Placeable);
    if (placeableSO->type == Floor)
        CreateFloorTriggers();
    else if (placeableSO->type == Wall)
        CreateWallTriggers();
}

void PlaceableObject::CreateFloorTriggers()
{
    // Four floors on the same level, 3.84 from middle to middle. The walls of the next loop stand
    // on the edges: Backward at (0, 2.08, -1.92).
    for (const auto direction : {Backward, Left, Forward, Right})
        CreateTrigger(direction, Floor, SideOf(direction).way * FloorToFloor);
    for (const auto direction : {Backward, Left, Forward, Right})
        CreateTrigger(direction, Wall, SideOf(direction).way * FloorToWall + OnTop);
}

void PlaceableObject::CreateWallTriggers()
{
    for (const auto direction : {Backward, Forward})
        CreateTrigger(direction, Floor, SideOf(direction).way * FloorToWall + OnTop);
    // Walls are stacked edge to edge, so their middles are one full height apart.
    CreateTrigger(Backward, Wall, {0, Size, 0});
}

void PlaceableObject::CreateTrigger(PlaceableSO::Direction direction, PlaceableSO::Type type, Vector3 localPosition)
{
    const int layer = type == Floor ? GameLayers::FloorTrigger : GameLayers::WallTrigger;
    SceneObject& trigger = SceneObject::Create(SideOf(direction).name + Layers::Name(layer), &Object());
    trigger.SetLayer(layer);
    trigger.SetLocalPosition(localPosition);
    // A wall is thin along z. The 90 degrees of Left turn it to run along the left edge of the
    // floor.
    trigger.SetLocalEulerAngles(PlaceableSO::GetDirectionEulerAngleY(direction));
    auto& box = trigger.AddComponent<BoxCollider>();
    box.SetTrigger(true);
    box.SetSize(PlaceableSO::GetSize(type) + TriggerAllowance);
}

void DescribePlaceableObject(Engine::Types& types)
{
    // placeableSO is not described: each peer looks it up on start.
    types.Add<PlaceableObject>("PlaceableObject")
        .Base<Engine::NetworkBehaviour>()
        .Field("ownerId", Authored(&PlaceableObject::ownerId))
        .Field("placeableSOUniqueName", Authored(&PlaceableObject::placeableSOUniqueName));
}
