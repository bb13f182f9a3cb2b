/*
 * Goes through the missions of two scenes and, at the site of those whose type has a Job, parks a
 * machine, does one deed and looks whether the machine went home. Boarding the job's machine sends
 * the idle one away, as does activating the mission with the player already seated; activating it
 * on foot or getting out does not. The checks depend on their order, because each leaves the
 * player in or out of the driven machine for the next.
 */
#include "Engine/Physics/Colliders/Collider.h"
#include "Game/Missions/Job.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/Story/Mission.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "GameWorld.h"
#include "Missions/Story/DoTheJob.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(LongIdleMachines, GoHomeFromEachSiteOnceHeSitsInOneThatWorksThere)
{
    for (const char* scene : {"Town", "FirstDay"}) {
        GameWorld world(scene);
        world.Spawn("Samples/Stage");
        world.Run(3s);
        MissionController& missions = *MissionController::Ins;
        for (const Ref<Mission>& mission : missions.missions) {
            const MissionDetails& details = mission->missionDetails;
            const Job* job = Job::Find(details.missionType);
            if (!job)
                continue;
            SCOPED_TRACE(details.tittleTextKey);
            const Vector3 site =
                details.missionProgressInterface->GetComponent<Collider>()->WorldBounds().center.Flat();
            VehicleDriver& driven = *VehiclesController::Instance->Best(job->machine);
            const bool isTruck = static_cast<bool>(driven.transportingVehicleController);
            // Gives the machine two frames at the site before the deed and 1.2 s after it; home
            // means less than one unit from its starting position.
            const auto isSentHomeBy = [&](VehicleDriver& machine, auto deed) {
                machine.SetPositionAndRotation(site, {});
                world.RunFrames(2);
                deed();
                world.Run(1.2s);
                return Distance(machine.Object().Position(), machine.vehicleStartingPosition) < 1;
            };
            const auto begin = [&] { missions.ActivateMission(details.id); };
            const auto board = [&] { driven.TakePlayer(); };
            VehicleDriver& idle = *VehiclesController::Instance->GetVehicleDriver("Excavator");
            VehicleDriver& hauler = *VehiclesController::Instance->GetVehicleDriver("Hauler");
            EXPECT_FALSE(isSentHomeBy(idle, begin));
            EXPECT_TRUE(isSentHomeBy(idle, board));
            EXPECT_FALSE(isSentHomeBy(idle, [&] { driven.DriverExit(); }));
            // A second hauler stays if the driven machine carries cargo itself.
            EXPECT_EQ(isSentHomeBy(hauler, board), !isTruck);
            EXPECT_TRUE(isSentHomeBy(idle, begin));
            driven.DriverExit();
            // The boarded machine must not be sent away from its own site.
            EXPECT_FALSE(isSentHomeBy(driven, board));
            driven.DriverExit();
            missions.SetMissionInitialized(false);
            DoTheJob(details);
            world.Run(6s);
        }
    }
}
