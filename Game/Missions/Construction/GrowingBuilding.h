#pragma once

#include "Game/Base/Names.h"

class Building;

// Makes the steps of a building for the site on this object, and lets each one drop into its place when the site shows
// it. List it before the site's controller.
class GrowingBuilding final : public Component {
public:
    void OnWake() override;
    void OnLateUpdate() override;

    Ref<Building> building;    // Of the form Steps.
    Ref<ParticleEmitter> dust; // Played where a step lands.

private:
    void Drop(SceneObject& step);

    int shownSteps = 0;
};
