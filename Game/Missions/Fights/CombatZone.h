#pragma once

#include "Game/Names.h"

#include <vector>

class PlayerAI;

// A volume whose guards attack the player while he is inside. Cleared for good once all of them are dead or handcuffed.
class CombatZone final : public Component {
public:
    static inline Ref<CombatZone> CurrentZone; // Where the player is.

    SceneEvent<> OnCombatZoneCleaned;

    bool AllGuardsKnockedOver() const;
    void FreeGuards() { guards.clear(); }

    void OnWake() override;
    void OnUpdate() override;
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override;
    void OnDisabled() override;

    LayerMask layerMask = LayerMask::Everything(); // Of who counts as entering.
    std::vector<Ref<PlayerAI>> guards;             // Those below the zone's object, and who joins later.

private:
    bool IsPlayer(const Collider& other) const;
    void SetTarget(SceneObject* target);
    void CheckCleared();

    double nextCheck = 0; // Real time.
    bool cleaned = false;
};
