#pragma once

#include "Game/Names.h"

#include <string>
#include <vector>

namespace Engine {
class ClipPlayer;
class Material;
} // namespace Engine

// Shows one of its children, another one whenever it is switched on.
class RandomChildActivator final : public Component {
public:
    void OnEnabled() override;
};

// Paints everything at and below its object that has a "_COLOR" material with one of these.
class RandomMaterial final : public Component {
public:
    void OnStart() override;

    std::vector<Ref<Engine::Material>> materials;
};

// Plays a clip now and then.
class RandomStartAnimation final : public Component {
public:
    void OnStart() override;

    Ref<Engine::ClipPlayer> anim; // That of its own object when none is set.
    std::string animationName;
    float minDelay = 2; // Seconds.
    float maxDelay = 5;

private:
    void PlayLater();
    void Play();
};

// Draws each component from its own range.
struct RandomVector2 {
    Vector2 minRange;
    Vector2 maxRange{1, 1};

    Vector2 Range() const;
};

struct RandomVector3 {
    Vector3 minRange;
    Vector3 maxRange{1, 1, 1};

    Vector3 Random() const;
};

struct RandomListVector3 {
    std::vector<RandomVector3> randoms;

    bool CanUse() const { return !randoms.empty(); }
    // From one of the ranges; zero without any.
    Vector3 Random() const;
};
