#pragma once

#include "Game/Base/GameLayers.h"
#include "Game/Base/Names.h"

// A trigger volume at which the player begins again once he has touched it. It is found by its name, among the children
// of the mission controller's missionsTriggerSavesParent.
class TriggerSave final : public Component {
public:
    void OnTriggerEnter(Collider& other) override { SaveFor(other); }
    void OnTriggerExit(Collider& other) override { SaveFor(other); }

    LayerMask layerMask = LayerMask::Of({GameLayers::Player, GameLayers::Vehicles});

private:
    void SaveFor(const Collider& other) const;
};
