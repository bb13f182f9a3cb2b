/*
 * Each frame puts the picture of the WorldMap and the markers on it where they belong. OnUpdate
 * hides the frame and stops unless there are both a map and a player. Otherwise it sizes the
 * picture, places the player and the garage, and hands the player's place to ShowMission for the
 * goal. Picture and markers share one scale, convertParameter, so a marker stays on its spot when
 * that is changed.
 */
#include "Game/Missions/Hints/MiniMapModule.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/Hints/WorldMap.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Vehicles/Garage/GarageController.h"

namespace {

LayoutRect& RectOf(const Picture& picture)
{
    return *picture.Object().GetComponent<LayoutRect>();
}

} // namespace

Vector2 MiniMapModule::WorldToMinMap(Vector3 position) const
{
    // Taken in the map object's own axes, so that a map shifted or turned in the world still fits.
    // Height is dropped. At 1.666, a local (30, 5, 60) becomes about (50, 100).
    const Vector3 onMap = WorldMap::Ins->Object().ToLocal(position);
    return Vector2{onMap.x, onMap.z} * convertParameter;
}

void MiniMapModule::OnUpdate()
{
    const bool canShow = WorldMap::Ins && Player::Instance;
    SetActive(frame, canShow);
    if (!canShow)
        return;
    mapImage->texture = WorldMap::Ins->picture;
    RectOf(*mapImage).SetSizeDelta(WorldMap::Ins->size * convertParameter);

    const SceneObject& body = Player::Instance->Object();
    const Vector2 player = WorldToMinMap(body.Position());
    // The markers move with their parent, so the player's ends in the middle: with him at (50, 20)
    // the picture goes to (-50, -20) and his marker to (50, 20) on it.
    if (centerMap)
        RectOf(*mapImage).SetAnchoredPosition(-player);
    RectOf(*playerMarker).SetAnchoredPosition(player);
    // Measured against the map, as the position is. A player at 90 degrees on a map turned by 30
    // gets a marker at -60 when the offset is 0.
    const float yaw = body.EulerAngles().y - WorldMap::Ins->Object().EulerAngles().y;
    playerMarker->Object().SetLocalEulerAngles({0, 0, offsetEulerAnglesZ - yaw});

    const Ref<GarageController>& garage = GarageController::Instance;
    garageMarker->Object().SetActive(static_cast<bool>(garage));
    if (garage)
        RectOf(*garageMarker).SetAnchoredPosition(WorldToMinMap(garage->Object().Position()));
    ShowMission(player);
}

void MiniMapModule::ShowMission(Vector2 player) const
{
    const bool isLive = MissionController::Ins && MissionController::Ins->IsMissionInitialized();
    mainMissionMarker->Object().SetActive(isLive);
    if (!isLive)
        return;
    const MissionDetails* details = MissionController::Ins->GetCurrentMissionDetails();
    // A type without a sprite leaves the texture as it was.
    if (details && static_cast<std::size_t>(details->type) < missionSprites.size())
        mainMissionMarker->texture = missionSprites[static_cast<std::size_t>(details->type)];

    Vector2 offset = WorldToMinMap(MissionPath::missionPosition()) - player;
    // Only the distance is cut, not the direction: with a limit of 160, an offset of (240, 320),
    // which is 400 long, becomes (96, 128). A map that stands still shows the goal at its true
    // place.
    if (centerMap && offset.Length() > maxMgn)
        offset = offset.Normalized() * maxMgn;
    RectOf(*mainMissionMarker).SetAnchoredPosition(player + offset);
}

void DescribeMiniMapModule(Engine::Types& types)
{
    types.Add<MiniMapModule>("MiniMapModule")
        .Base<Component>()
        .Field("frame", &MiniMapModule::frame)
        .Field("mapImage", &MiniMapModule::mapImage)
        .Field("playerMarker", &MiniMapModule::playerMarker)
        .Field("mainMissionMarker", &MiniMapModule::mainMissionMarker)
        .Field("garageMarker", &MiniMapModule::garageMarker)
        .Field("missionSprites", &MiniMapModule::missionSprites)
        .Field("centerMap", &MiniMapModule::centerMap)
        .Field("offsetEulerAnglesZ", &MiniMapModule::offsetEulerAnglesZ)
        .Field("convertParameter", &MiniMapModule::convertParameter)
        .Field("maxMgn", &MiniMapModule::maxMgn);
}
