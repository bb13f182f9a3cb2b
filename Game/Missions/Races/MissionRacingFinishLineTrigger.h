#pragma once

#include "Game/Base/GameLayers.h"
#include "Game/Base/Names.h"

// A trigger volume that tells, once, who crossed it first: the player in any arcade car, or a rival. Whatever else
// crosses it decides nothing. It knows neither direction nor laps, so keep it off until the race has come round.
class MissionRacingFinishLineTrigger final : public Component {
public:
    void OnTriggerEnter(Collider& other) override;

    SceneEvent<> OnPlayerWinEvent;
    SceneEvent<> OnPlayerLoseEvent;
    LayerMask layerMask = LayerMask::Of({GameLayers::Vehicles});

    bool triggered = false;
};
