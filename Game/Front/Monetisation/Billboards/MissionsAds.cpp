/*
 * About once a second of game time, switches on the billboard whose index equals the current
 * mission and switches off the others.
 */
#include "Game/Front/Monetisation/Billboards/MissionsAds.h"

#include "Engine/Types/Types.h"
#include "Game/Front/Monetisation/Billboards/GadsmeBinding.h"
#include "Game/Missions/MissionController.h"

void MissionsAds::OnUpdate()
{
    if (interval > 0) {
        interval -= Clock::FrameTime();
        return;
    }
    interval = 1;
    const auto* binding = GadsmeBinding::Instance();
    const bool areEnabled = binding && binding->IsGadsmeEnabled() && MissionController::Ins;
    // No index equals -1, so all go dark without a binding, enabled billboards or a controller. A
    // mission number past the end of the list does the same.
    const int mission = areEnabled ? MissionController::Ins->CurrentMission() : -1;
    for (std::size_t i = 0; i < gadsmeAds.size(); ++i)
        gadsmeAds[i]->SetActive(static_cast<int>(i) == mission);
}

void DescribeMissionsAds(Engine::Types& types)
{
    types.Add<MissionsAds>("MissionsAds")
        .Base<Component>()
        .Field("gadsmeAds", &MissionsAds::gadsmeAds)
        .Field("interval", &MissionsAds::interval);
}
