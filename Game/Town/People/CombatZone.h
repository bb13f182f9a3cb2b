#pragma once

#include "Game/Base/GameLayers.h"
#include "Game/Base/Names.h"

#include <vector>

class PlayerAI;

// A volume whose guards attack the player while he is inside, on foot or in an arcade car. Once he has met them they
// are also after him outside, on foot, while one of them is near. Cleared for good once all of them are dead or
// handcuffed. Bystanders run away from the fight.
class CombatZone final : public Component {
public:
    static inline Ref<CombatZone> CurrentZone; // Where the player is, or whose guards have followed him out.

    SceneEvent<> OnCombatZoneCleaned;

    // A guard that was destroyed counts as down.
    bool AllGuardsKnockedOver() const;
    void FreeGuards() { guards.clear(); }

    void OnWake() override;
    void OnUpdate() override;
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override;
    void OnDisabled() override;

    LayerMask layerMask = LayerMask::Of({GameLayers::Player, GameLayers::Vehicles});
    std::vector<Ref<PlayerAI>> guards; // Those below the zone's object, and who joins later.

    bool cleaned = false;

private:
    bool IsPlayer(const Collider& other) const;
    bool IsGuardNearPlayer() const;
    void SetEnemy(SceneObject* value);
    void CheckCleared();
    void ScareBystanders() const;

    double checkInterval = 0; // The real time of the next check.
    Ref<SceneObject> visitor; // The player inside, or the car that he drives there.
    Ref<SceneObject> enemy;   // Whom the guards are after.
    bool hasBegun = false;    // He has been inside.
};
