#pragma once

#include "Game/Base/Names.h"

class ClearAreaController;

// One of the things to push, on the object of its body and collider.
class ClearAreaMovingPart final : public Component {
public:
    void SetNewMass(float mass) const;
    void HitByDemolitionTool(float force) const;
    // It is hidden after a few seconds. The controller is not told.
    void Clear();

    void OnWake() override;

    bool isCleared = false;

private:
    Routine DisablePart();

    Ref<ClearAreaController> parentController;
};
