/*
 * Records what the mixer plays in the town and measures how loud it is. ExpectMeasure records a
 * stretch to a file while an action runs in each frame, then reads the samples back and checks
 * every second of them. The test calls it four times in one running town, so each stretch begins
 * where the one before left off.
 */
#include "Engine/Sound/AudioClip.h"
#include "Engine/Sound/Mixer.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "ScreenWorld.h"
#include "Wrecker.h"

#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <iterator>

using Engine::Mixer;

namespace {

struct TownMix : testing::Test {
    TownMix() { town.Start(); }

    // By the second, in decibels below full level; before the mixer turns down what is too loud together.
    template<class Act>
    void ExpectMeasure(int seconds, Act act)
    {
        constexpr float headroom = 8; // Times the full level, which the recording still holds.
        const std::string file = town.folders.persistent / "Mix.wav";
        // At an eighth of the volume a sum of up to eight times the full level still fits into 16
        // bits. The samples are multiplied by the same number below to undo this.
        Mixer::Current().SetVolume(1 / headroom);
        ASSERT_TRUE(Mixer::Current().RecordTo(file));
        for (int frame = 0; frame < 50 * seconds; frame++) {
            act();
            town.RunFrames(1);
        }
        // Ends the recording before the file is read back.
        Mixer::Current().RecordTo("");
        std::ifstream stream(file, std::ios::binary);
        const auto clip = Engine::AudioClip::Read(file, {std::istreambuf_iterator<char>(stream), {}});
        const std::vector<std::int16_t>& values = clip->Samples()->values;

        std::size_t tooLoud = 0;
        // Two channels lie side by side, so one second is twice the rate in values. The recording
        // must hold whole seconds, since the loop steps by a second and stops only exactly at the
        // end.
        for (auto second = values.begin(); second != values.end(); second += 2L * Mixer::Rate) {
            double power = 0;
            for (auto value = second; value != second + 2L * Mixer::Rate; ++value) {
                // A stored 4096 becomes 8 * 4096 / 32768 = 1, which is just the full level and
                // does not count as too loud; 8192 becomes 2 and does.
                const double level = headroom * *value / 32768.0;
                power += level * level / (2.0 * Mixer::Rate);
                tooLoud += std::abs(level) > 1;
            }
            // The power is the mean square over the second. The small addend keeps the logarithm
            // finite in utter silence, which then reads -120 and fails the first check. A steady
            // level of 0.1 reads -20 and passes both.
            const double loudness = 10 * std::log10(power + 1e-12);
            EXPECT_GT(loudness, -52) << "Silence.";
            EXPECT_LT(loudness, -9);
        }
        // Allows fewer than one value in 400. An empty recording skips the loop but fails here,
        // because 0 is not less than 0.
        EXPECT_LT(tooLoud, values.size() / 400);
    }

    ScreenWorld town{"Brevantor", "Town"};
};

} // namespace

TEST_F(TownMix, NeitherClipsNorFallsSilentInTheYardTheStreetAndADemolition)
{
    ExpectMeasure(8, [] { });

    Player::Instance->Teleport({64, 0.2f, 8});
    ExpectMeasure(8, [] { });
    SceneObject& car = town.Spawn("Vehicles/Cars/Coupe", {60, 0.1f, 47.5f});
    car.SetEulerAngles({0, -90, 0});
    town.RunFrames(2);
    car.GetComponent<VehicleSync>()->RequestEntering(0, *Player::Instance->playerInteraction, false, true);
    ExpectMeasure(8, [] { DrivingKeys::Hold(1, 0); });
    Player::Instance->playerInteraction->InstantExitVehicle();

    MissionController::Ins->ActivateMission(0);
    VehicleDriver& machine = *VehiclesController::Instance->Best(&VehicleStats::isDemolitionVehicle);
    DemolitionBuilding& shed = *DemolitionBuilding::CurrentDemolitionBuilding;
    // Nine behind the shed and turned the same way, so the machine has it straight ahead.
    machine.SetPositionAndRotation(shed.Object().ToWorld({0, 0, -9}), shed.Object().Rotation());
    Player::Instance->SetInsideVehicle(machine);
    Wrecker wrecker(machine.Object(), shed);
    // Once the shed is down the keys are released, and the rest of the twenty seconds is measured
    // with the machine left alone.
    ExpectMeasure(20, [&] { shed.isDemolished ? DrivingKeys::Hold(0, 0) : wrecker.Steer(); });
    EXPECT_TRUE(shed.isDemolished);
}
