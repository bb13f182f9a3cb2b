#pragma once

#include "Game/Base/Names.h"

#include <vector>

namespace Engine {
class Material;
}

// Paints everything at and below its object that has a "_COLOR" material with one of these.
class RandomMaterial final : public Component {
public:
    void OnStart() override;

    std::vector<Ref<Engine::Material>> materials;
};
