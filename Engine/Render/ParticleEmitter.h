#pragma once

#include "Engine/Objects/Component.h"

#include <random>
#include <vector>

namespace Engine {

class Texture;

// Throws out small pictures that face the camera: dust, smoke, sparks. Pairs of numbers are a least and a greatest
// value; each particle draws one between them.
class ParticleEmitter final : public Component {
public:
    bool playsAtOnce = true; // When it is switched on.
    bool repeats = true;
    float duration = 1; // Seconds of one run.
    float rate = 10;    // Particles a second.
    int burst = 0;      // More of them at the beginning of each run.
    bool emits = true;  // Off: what flies goes on, nothing new comes.
    int mostParticles = 200;

    Vector2 lifetime{1, 1}; // Seconds.
    Vector2 speed{1, 2};    // Metres a second.
    Vector2 size{0.2f, 0.4f};
    float endSize = 1;       // Share of its size that a particle has at its end.
    float spread = 25;       // Degrees away from the object's forward direction, up to 180.
    float radius = 0;        // Of the ball in which they begin.
    float gravity = 0;       // Share of the usual one; below 0 they rise.
    float drag = 0;          // Share of the speed that is lost in a second.
    float spin = 0;          // Greatest turn in degrees a second, to either side.
    bool movesAlong = false; // Particles stay with the object.
    Color startColor;
    Color endColor{1, 1, 1, 0};
    Ref<Texture> texture; // None: a soft round dot.
    bool glows = false;   // Adds its light to what is behind.

    // Begins anew; what still flies goes on.
    void Play();
    void Stop() { isRunning = false; }
    // Stops, and what still flies is gone.
    void Clear();
    // Also while the last particles fly.
    bool IsPlaying() const { return isRunning || !particles.empty(); }

    struct Particle {
        Vector3 position; // In the world, or in the object when they move along.
        Vector3 velocity;
        float age = 0;
        float lifetime = 1;
        float size = 1;
        float angle = 0; // Degrees.
        float spin = 0;
    };
    const std::vector<Particle>& Particles() const { return particles; }

    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    void Emit(int count);
    void Move(float seconds);
    float Between(Vector2 limits);

    std::vector<Particle> particles;
    std::minstd_rand random; // Of its own: effects never change the course of the game.
    float runTime = 0;
    float due = 0; // Particles, in parts.
    bool isRunning = false;
};

} // namespace Engine
