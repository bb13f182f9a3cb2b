#pragma once

#include "Game/Town/Grounds/Buildings/BuildingPlan.h"

#include <string>

struct BuildingMeshes;

// Builds a house from its plan, in the middle of which this object stands, on the ground, the front towards -z. All
// three forms look alike from outside. One of parts has a renderer for all of them beside it, switched off: drawing it
// in their place costs far less for as long as none is missing.
class Building final : public Component, public BuildingPlan {
public:
    // Does nothing when it is built, also in a copy of one that was.
    void Build();

    // Works out its meshes ahead of its waking, which then takes no time.
    void BeReady() const;

    void OnWake() override { Build(); }

    std::string sign;       // Written above the front door of a whole shop or barn.
    Ref<SceneObject> smoke; // A template for the chimney of a whole house.

private:
    void ShowWhole(MeshRenderer& renderer, const BuildingMeshes& meshes) const;
    void BuildWhole(const BuildingMeshes& meshes);
    void BuildParts(const BuildingMeshes& meshes);
    void BuildSteps(const BuildingMeshes& meshes);
    void AddSign();
};
