/*
 * Piles clones of the rock templates into a hill, layer by layer, with the lowest two layers under
 * one child and the rest under the other. The first child also marks the hill as built. All random
 * choices come from one generator started with the seed, so the same settings and templates give
 * the same hill.
 */
#include "Game/Missions/Demolition/OreDeposit.h"

#include "Engine/Types/Types.h"

#include <cmath>
#include <random>

namespace {

constexpr int FootLayers = 2;
constexpr float LeastRockSize = 0.25f;

// The middles of the rocks of one layer. Every other layer sits in the joints of the one below.
std::vector<Vector3> PlacesInLayer(int layer, Vector3 size, float rockSize)
{
    const float height = (static_cast<float>(layer) + 0.5f) * rockSize;
    // The hill narrows with the root of the height that is left. At a height of 4.5 and rocks of
    // 1.1, layer 0 has a width of 0.94 and layer 3 one of 0.38. The middle of layer 4 lies above
    // the top, where max keeps the root from a negative number and no place passes the test below.
    const float width = std::sqrt(std::max(0.0f, 1 - height / size.y));
    const float shift = layer % 2 == 0 ? 0 : 0.5f;
    const int reach = static_cast<int>(std::max(size.x, size.z) / rockSize);
    std::vector<Vector3> places;
    for (int x = -reach; x <= reach; x++) {
        for (int z = -reach; z <= reach; z++) {
            const Vector3 place{
                (static_cast<float>(x) + shift) * rockSize, height, (static_cast<float>(z) + shift) * rockSize};
            // An ellipse: at full width it reaches half of the size along each axis.
            if (std::hypot(place.x / size.x, place.z / size.z) < width / 2)
                places.push_back(place);
        }
    }
    return places;
}

} // namespace

void OreDeposit::Build()
{
    // Emptied references go first, since the loop below dereferences whichever entry it draws.
    std::erase_if(rocks, [](const auto& rock) { return !rock; });
    if (rocks.empty() || Object().Find("Chunk 1"))
        return;
    SceneObject& foot = SceneObject::Create("Chunk 1", &Object());
    SceneObject& top = SceneObject::Create("Chunk 2", &Object());
    // The lower limit also ends the loop over the layers, which would never reach the top with a
    // side of 0.
    const float side = std::max(rockSize, LeastRockSize);
    std::minstd_rand random(static_cast<std::uint32_t>(seed));
    const auto quarterTurns = [&] { return static_cast<float>(random() % 4) * 90; };
    for (int layer = 0; static_cast<float>(layer) * side < size.y; layer++) {
        for (const Vector3 place : PlacesInLayer(layer, size, side)) {
            SceneObject& rock = Clone(*rocks[random() % rocks.size()], {.parent = layer < FootLayers ? &foot : &top});
            rock.SetLocalPosition(place);
            // Braces evaluate from left to right, so the three draws always land on the same axes.
            rock.SetLocalEulerAngles({quarterTurns(), quarterTurns(), quarterTurns()});
            rock.SetLocalScale(Vector3::One() * side);
        }
    }
}

void DescribeOreDeposit(Engine::Types& types)
{
    types.Add<OreDeposit>("OreDeposit")
        .Base<Component>()
        .Field("rocks", &OreDeposit::rocks)
        .Field("size", &OreDeposit::size)
        .Field("rockSize", &OreDeposit::rockSize)
        .Field("seed", &OreDeposit::seed);
}
