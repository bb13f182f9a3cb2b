/*
 * Keeps the clips of two tracks in step with the vehicle. OnWake finds the driver component on the
 * same object, and OnUpdate stops or scales each clip by it; either track may be unset.
 */
#include "Game/Town/Vehicles/Machines/VehiclesCaterpillar.h"

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

namespace {
constexpr float SpeedOfClip = 5; // Kilometres an hour.
}

void VehiclesCaterpillar::OnWake()
{
    vehicleDriver = Object().GetComponent<VehicleDriver>();
}

void VehiclesCaterpillar::OnUpdate()
{
    for (ClipPlayer* track : {caterpillar1Animation.Get(), caterpillar2Animation.Get()}) {
        if (!track)
            continue;
        if (!vehicleDriver || !vehicleDriver->isDriverInside()) {
            track->Stop();
            continue;
        }
        // Set every frame, as the speed changes while the clip runs. At 10 km/h the clip plays at
        // 2, and reversing at 5 km/h gives -1.
        track->speed = vehicleDriver->CurrentSpeed() / SpeedOfClip;
        if (!track->IsPlaying())
            track->Play("Take 001");
    }
}

void DescribeVehiclesCaterpillar(Engine::Types& types)
{
    types.Add<VehiclesCaterpillar>("VehiclesCaterpillar")
        .Base<Component>()
        .Field("caterpillar1Animation", &VehiclesCaterpillar::caterpillar1Animation)
        .Field("caterpillar2Animation", &VehiclesCaterpillar::caterpillar2Animation);
}
