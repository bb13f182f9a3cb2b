#pragma once

#include "Game/Base/Names.h"

#include <vector>

class Dice;
class Landscape;

// Stands copies of templates below its object, varied by a seed. Its kinds say where.
class Placer : public Component {
public:
    void OnWake() override;

    std::vector<Ref<SceneObject>> templates;
    int seed = 1;
    Vector2 size{1, 1};       // Least and greatest scale.
    std::vector<Color> tints; // To choose from; none: as they are.
    Ref<Landscape> ground;    // On which they stand; none: at the height of this object.
    // For scenery out of reach: no copies are made, only their meshes are merged into a few large ones.
    bool isMerged = false;

protected:
    struct Spot {
        Vector2 place;     // (x, z) below this object.
        float degrees = 0; // About the upright.
        float stretch = 1; // Along the template's x.
    };
    virtual std::vector<Spot> Spots(Dice& dice) const = 0;
};
