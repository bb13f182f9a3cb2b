#pragma once

#include "Game/Base/Names.h"
#include "Game/Missions/MissionProgressInterface.h"

#include <vector>

class BulldozerObject;

// Land to be cleared of BulldozerObjects. When almost all are down it takes the rest away, for good: that is stored
// under the object's name, which must be unique.
class BulldozerAreaController final : public Component, public MissionProgressInterface {
public:
    bool IsBulldozerAreaCompleted() const;

    // Makes every object breakable, with its share of the durability.
    void ConfigureBulldozerArea();
    // From now on hits count. Objects that were never configured are now.
    void EnableBulldozerArea();
    void SetRigidbodyMass();
    void DisableCollisionBetweenParts();
    void BulldozerAreaCompleted();
    void UnloadArea();
    float GetMissionProgress(std::string_view missionType) override;
    std::optional<Vector3> NextWorkFrom(Vector3 place) const override;

    void OnWake() override;
    void OnUpdate() override;

    SceneEvent<> OnBulldozerAreaCompleted;
    float totalBulldozingTime = 30; // Durability of all objects together.
    Ref<SceneObject> bulldozerAreaContainer;
    std::vector<Ref<SceneObject>> bulldozerAreaHighlights;
    float newPartMass = 100; // For SetRigidbodyMass.

    // Running state.
    std::vector<Ref<BulldozerObject>> bulldozerObjects;
    float BuldozerProgress = 0;
    bool isBulldozerAreaEnabled = false;

private:
    template<class T>
    std::vector<T*> AllInContainer() const
    {
        return bulldozerAreaContainer ? bulldozerAreaContainer->GetComponentsInChildren<T>(true) : std::vector<T*>();
    }
    void CollectObjects();
    float TimeOfOneObject() const { return totalBulldozingTime / static_cast<float>(bulldozerObjects.size()); }
    Routine ClearAway();
};
