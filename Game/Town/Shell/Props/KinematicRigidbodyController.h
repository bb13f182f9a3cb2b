#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <vector>

// A part of something built, held in place until it is hit hard enough or a part that it hangs on falls.
class KinematicRigidbodyController final : public Component {
public:
    // None until the part has a body.
    RigidBody* Rigid() const;
    // A held body of 10 kg.
    void AddRigidbody();
    // Lets it fall, with everything related.
    void ActivateRigidBody();

    void OnStart() override;
    void OnContactBegin(const Engine::Contact& contact) override;

    SceneEvent<> OnActiveRigidBodyEvent;
    std::vector<Ref<KinematicRigidbodyController>> relatedKinematics;
    LayerMask activateLayerMask; // Beside vehicles.
    bool useOnCollisionEnter = true;
    bool unparent = false;
    bool addKinematicRigidbodyActivator = false;
    float propabilityAddKRA = 1;
    std::vector<std::string> soundsKeysOnActivateRigidbody;
    float onStartDisableKinematicTime = 0; // Seconds in which it may settle at first.
    bool addRigidbody = false;             // With the first hit.

private:
    Routine Settle();
    bool IsHitHard(const Engine::Contact& contact) const;
    // False when it has fallen before.
    bool Fall();
};
