#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <string_view>
#include <vector>

// Pieces that drop onto a truck while it is loaded, and the dust that they raise.
class CargoLoadParticleEffect final : public Component {
public:
    // Nothing for another kind of cargo.
    void StartLoadingEffect(std::string_view kind);
    void EnableParticle();
    void DisableParticles();

    // Their copies go below the parent of the first and must remove themselves, see DestroyObjects.
    std::vector<Ref<SceneObject>> loadingElements;
    std::vector<Ref<ParticleEmitter>> trailerParticles;
    std::vector<Ref<SceneObject>> dumpPoints;
    std::string cargoType;

private:
    void DropElement();
};
