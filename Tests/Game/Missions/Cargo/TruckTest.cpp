/*
 * Checks how a truck keeps count of its cargo and how that count is seen and heard. The first two
 * tests call the loading methods directly and need no frames, as the amounts change at once. The
 * third lets the world run, because the visible load follows the amount over time. The last drives
 * the particle effect without a truck and compares the pitches of its sounds.
 */
#include "Engine/Render/Renderer.h"
#include "Engine/Sound/AudioSource.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Town/Vehicles/Tools/CargoLoadParticleEffect.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

#include <set>

using namespace std::chrono_literals;

namespace {

TransportingVehicleController& Truck()
{
    return SceneObject::Create("Truck").AddComponent<TransportingVehicleController>();
}

} // namespace

TEST(Truck, TakesOnlyWhatFitsWholeAndIsOfTheKindOnBoard)
{
    struct Case {
        const char* kind;
        float size;
        bool isTaken;
    };
    GameWorld world;
    for (const auto [kind, size, isTaken] : {Case{"rubble", 0.5f, true}, {"rubble", 0.6f, false}, {"rubble", 0, false},
             {"rubble", -1, false}, {"ore_gold", 0.5f, false}}) {
        // A fresh truck for each case, since a load that was taken would change the room left for
        // the next. It holds 10: 9.5 + 0.5 fits exactly, while 9.5 + 0.6 is refused whole and
        // leaves 9.5 on board.
        auto& truck = Truck();
        truck.LoadCargo("rubble", 9.5f);
        EXPECT_EQ(truck.LoadCargo(kind, size), isTaken) << kind << size;
        EXPECT_EQ(truck.cargoLoadedSize, isTaken ? 10 : 9.5f);
        EXPECT_EQ(truck.IsFull(), isTaken);
    }
}

TEST(Truck, KeepsItsKindUntilTheLastIsOff)
{
    GameWorld world;
    auto& truck = Truck();
    truck.LoadCargo("rubble", 10);
    // The upgrade adds to the 10, so the full truck has room again and later takes 15 at once.
    UpgradeController::loadoutValue() = 5;
    EXPECT_FALSE(truck.IsFull());
    // Clearing another kind must leave the rubble alone, or the next line could not unload 9.75.
    truck.ClearCargo("ore_gold");
    EXPECT_EQ(truck.UnloadCargo(9.75f), 9.75f);
    EXPECT_FALSE(truck.CargoCompatibility("ore_gold"));
    // Only 10 - 9.75 = 0.25 is left, and the truck hands over no more than it has.
    EXPECT_EQ(truck.UnloadCargo(1), 0.25f);
    EXPECT_TRUE(truck.LoadCargo("ore_gold", 15));
    truck.ClearCargo("");
    EXPECT_EQ(truck.UnloadCargo(1), 0);
}

TEST(Truck, ShowsItsLoadAndDropsPiecesOfItsFirstKind)
{
    GameWorld world;
    SceneObject& pallets = SceneObject::Create("Pallets");
    for (int i = 0; i < 4; i++)
        SceneObject::Create("Pallet", &pallets);
    auto& heap = SceneObject::Create("Heap").AddComponent<SkinnedMeshRenderer>();
    heap.mesh = Resources::Load<Mesh>("Meshes/Tests/SinkingBox");
    auto& effect = SceneObject::Create("Effect").AddComponent<CargoLoadParticleEffect>();
    effect.cargoType = "rubble";
    effect.loadingElements = effect.dumpPoints = {SceneObject::Create("Stone", &effect.Object())};
    auto& truck = Truck();
    truck.materialsLayouts = {{"rubble", heap, nullptr, effect.Object()}, {"building materials", nullptr, pallets}};

    truck.LoadCargo("rubble", 5);
    world.Run(2s);
    EXPECT_NEAR(heap.blendShapeWeights.at(0), 0.5f, 0.01f);
    EXPECT_FALSE(pallets.IsActive());

    truck.ClearCargo("");
    truck.LoadCargo("building materials", 7.5f);
    world.Run(2s);
    EXPECT_FALSE(heap.Object().IsActive());
    // 7.5 of 10 fills three of the four pallets, so the one at index 2 shows and the one at index
    // 3 does not.
    EXPECT_TRUE(pallets.Child(2).IsActiveInTree());
    EXPECT_FALSE(pallets.Child(3).IsActive());
    EXPECT_EQ(truck.Object().Child(0).ChildCount(), 3);
}

TEST(Truck, EachPieceThatDropsSoundsDifferent)
{
    GameWorld world;
    auto& effect = *world.Spawn("Sites/Cargo/LoadingRubble").GetComponent<CargoLoadParticleEffect>();
    std::set<float> pitches;
    for (int load = 0; load < 5; load++)
        effect.StartLoadingEffect("rubble");
    for (const auto* sound : Scenes::FindAll<AudioSource>())
        pitches.insert(sound->pitch);
    // The set merges equal pitches, so a single repeat among the ten would lower the count.
    EXPECT_EQ(pitches.size(), 10u);
}
