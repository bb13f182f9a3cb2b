#pragma once

#include "Game/Town/Vehicles/Tools/ITakesBlows.h"

class ClearAreaController;

// One of the things to push, on the object of its body and collider.
class ClearAreaMovingPart final : public Component, public ITakesBlows {
public:
    void SetNewMass(float mass) const;
    void HitByDemolitionTool(float force) const;
    Blow TakeBlow(DemolitionVehicleController& tool, SceneObject& met, float damage) override;
    // It is hidden after a few seconds. The controller is not told.
    void Clear();

    void OnWake() override;
    void OnContactBegin(const Contact& contact) override;

    bool isCleared = false;

private:
    Routine DisablePart();

    Ref<ClearAreaController> parentController;
    double lastKnock = 0; // Game time.
};
