#pragma once

#include "Game/Base/Names.h"

#include <deque>
#include <string>
#include <vector>

// Dents all meshes below a car at every point of a crash, a budget of vertices a frame, and sums up the damage.
class DamageHandler final : public Component {
public:
    float Damage() const { return damage; } // 0 to 1.
    void Repair();

    void OnWake() override;
    void OnUpdate() override;
    void OnContactBegin(const Contact& contact) override;

    std::vector<std::string> collisionIgnoreTags{"Wheel"};
    std::vector<std::string> deformationIgnoreTags{"Wheel"};
    float collisionTimeout = 0.8f; // Seconds of real time between two crashes.
    float damageIntensity = 1;
    float decelerationThreshold = 200; // A hundred times the speed of a crash, in metres a second.
    float deformationRadius = 0.4f;    // The widest dent, in metres.
    float deformationRandomness = 0.01f;
    float deformationStrength = 0.5f;
    int deformationVerticesPerFrame = 8000;
    bool meshDeform = true;
    bool visualOnly = false;

private:
    // In the car's own space, since it drives on while its meshes wait.
    struct Touch {
        Vector3 point;
        Vector3 normal;
    };
    struct Crash {
        std::vector<Touch> touches;
        float radius = 0;
        std::vector<Ref<MeshRenderer>> waiting;
    };

    void AddDamage(const Contact& contact);
    void Dent(MeshRenderer& renderer, const Crash& crash) const;

    std::vector<Ref<MeshRenderer>> deformableMeshFilters;
    std::deque<Crash> collisionEvents;
    double lastCollisionTime = -1;
    float damage = 0;
};
