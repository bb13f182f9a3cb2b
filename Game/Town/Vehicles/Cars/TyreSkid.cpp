/*
 * Makes smoke and squeal follow how fast the tyres slide over the ground. Each frame every wheel
 * switches its own smoke, while the fastest slide of all sets the target for the one squeal, whose
 * loudness moves there gradually.
 */
#include "Game/Town/Vehicles/Cars/TyreSkid.h"

#include "Engine/Physics/Colliders/WheelCollider.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"

namespace {

constexpr float FirstSlide = 2.5f; // Metres a second of the tread over the ground.
constexpr float FullSlide = 7;
constexpr float FadeRate = 6; // Of the loudness, a second.

} // namespace

void TyreSkid::OnUpdate()
{
    float most = 0;
    for (std::size_t i = 0; i < wheels.size(); i++) {
        // A slide of 4.75 metres a second gives 0.5. An empty wheel counts as not sliding.
        const float slide = wheels[i] ? InverseLerp(FirstSlide, FullSlide, wheels[i]->SlideSpeed()) : 0;
        most = std::max(most, slide);
        if (i < smoke.size() && smoke[i])
            smoke[i]->emits = slide > 0;
    }
    loudness = MoveTowards(loudness, most, FadeRate * Clock::FrameTime());
    if (!squeal)
        return;
    squeal->volume = loudness * loudest;
    // MoveTowards lands exactly on its target, so the comparison with 0 does come true and ends
    // the loop.
    if (loudness == 0)
        squeal->Stop();
    else if (!squeal->IsPlaying())
        squeal->Play();
}

void DescribeTyreSkid(Engine::Types& types)
{
    types.Add<TyreSkid>("TyreSkid")
        .Base<Component>()
        .Field("wheels", &TyreSkid::wheels)
        .Field("smoke", &TyreSkid::smoke)
        .Field("squeal", &TyreSkid::squeal)
        .Field("loudest", &TyreSkid::loudest);
}
