#pragma once

#include "Game/Base/Names.h"

#include <vector>

// A prop that stands fixed until a machine knocks it loose, and may return to its place when nobody looks.
class DemolitionRigidbodyController final : public Component {
public:
    RigidBody& Rigid();
    bool IsFixed();

    // The step says how many props deep the fall may spread, this one included.
    void ActivateRigidBody(int demolishStep, bool activateNeighbors, bool addActivator);
    // Back to where it woke, and fixed.
    void RestartComponent();
    bool AreKinematicNeighbors() const;
    // Lets the related props fall that nothing fixed touches any more.
    void CheckFreeNeighbors();
    void CalculateRelatedKinematics();

    void OnWake() override;
    void OnEnabled() override;
    void OnStart() override;

    SceneEvent<> OnActivationRigidbodyEvent;
    std::vector<Ref<DemolitionRigidbodyController>> relatedKinematics; // Empty: those that touch it at the start.
    float mass = -1;                                                   // Once it is loose; 0 or less keeps the body's.
    bool restartComponentAfterTime = false;

private:
    Routine ReturnWhenUnseen();

    Ref<RigidBody> rigid;
    Ref<SceneObject> parentTransform;
    Vector3 initialPosition;
    Quaternion initialRotation;
    Vector3 initialScale;
    RoutineHandle returning;
};
