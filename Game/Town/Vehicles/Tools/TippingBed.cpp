#include "Game/Town/Vehicles/Tools/TippingBed.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Effects/Emitters.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

namespace {

constexpr float LingeringSeconds = 0.4f; // Bridges the pauses between unloading steps.
constexpr float TiltingSeconds = 0.6f;
constexpr float RestingTilt = 0.05f; // Degrees.

} // namespace

void TippingBed::OnWake()
{
    truck = Object().GetComponentInParents<TransportingVehicleController>();
}

void TippingBed::OnUpdate()
{
    if (!truck || Clock::FrameTime() <= 0)
        return;
    secondsLeft = truck->cargoLoadedSize < lastLoad ? LingeringSeconds : secondsLeft - Clock::FrameTime();
    lastLoad = truck->cargoLoadedSize;
    const bool isUnloading = secondsLeft > 0;
    if (!isUnloading && tilt < RestingTilt)
        return;
    tilt = SmoothDamp(tilt, isUnloading ? angle : 0, tiltVelocity, TiltingSeconds, Clock::FrameTime());
    Object().SetLocalEulerAngles({-tilt, 0, 0});
    SetEmitting(spill, isUnloading);
}

void DescribeTippingBed(Engine::Types& types)
{
    types.Add<TippingBed>("TippingBed")
        .Base<Component>()
        .Field("angle", &TippingBed::angle)
        .Field("spill", &TippingBed::spill);
}
