/*
 * Rewrites the type of the current mission on each update from the player's distance to the
 * warehouse target, so the job changes as he walks. Without a current mission or a player, an
 * update changes nothing.
 */
#include "Game/Missions/PracticeYard.h"

#include "Engine/Types/Types.h"
#include "Game/Missions/Cargo/WarehouseController.h"
#include "Game/Missions/Hints/IndicatorHintArrow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Shell/Character/Player.h"

void PracticeYard::OnUpdate()
{
    const auto& missions = MissionController::Ins;
    MissionDetails* mission = missions ? missions->GetCurrentMissionDetails() : nullptr;
    if (!mission || !Player::Instance)
        return;
    if (!missions->IsMissionInitialized())
        missions->SetMissionInitialized(true);
    IndicatorHintArrow::hideIndicator() = true; // There is no one place to go to.
    constexpr float reach = 14;                 // Metres.
    const auto& warehouse = WarehouseController::Ins;
    const bool isAtWarehouse =
        warehouse && (warehouse->TargetPosition() - Player::Instance->Object().Position()).Length() < reach;
    // The comparison is strict: at 13.9 metres he hauls building materials, at 14 rubble. A scene
    // without a warehouse leaves him with rubble everywhere.
    mission->missionType = isAtWarehouse ? MissionTypes::TransportConstructionMaterials : MissionTypes::TransportRubble;
}

void DescribePracticeYard(Engine::Types& types)
{
    types.Add<PracticeYard>("PracticeYard").Base<Component>().Field("onOpened", &PracticeYard::onOpened);
}
