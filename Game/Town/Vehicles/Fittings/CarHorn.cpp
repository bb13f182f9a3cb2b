/*
 * Plays one of three clips as a separate sound on the car and sets the end of its own object.
 */
#include "Game/Town/Vehicles/Fittings/CarHorn.h"

#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"

#include <array>

void CarHorn::PlayCarHorn(int hornID, Vector3 position, SceneObject& car)
{
    const std::array horns{Horn0.Get(), Horn1.Get(), Horn2.Get()};
    // A number out of range and a slot left empty both come out as null.
    const AudioClip* clip = hornID >= 0 && hornID < std::ssize(horns) ? horns[hornID] : nullptr;
    // Comes before the early return so that a silent horn is cleared away too, with a delay of 0.
    Destroy(&Object(), clip ? static_cast<float>(clip->Length()) : 0);
    if (!clip)
        return;
    AudioSource& source = AudioSource::PlayAt(*clip, position, HornVolume);
    source.farDistance = 20;
    source.Object().SetName("CarHornAudio");
    source.Object().SetParent(&car);
}

void DescribeCarHorn(Engine::Types& types)
{
    types.Add<CarHorn>("CarHorn")
        .Base<Component>()
        .Field("HornVolume", &CarHorn::HornVolume)
        .Field("Horn0", &CarHorn::Horn0)
        .Field("Horn1", &CarHorn::Horn1)
        .Field("Horn2", &CarHorn::Horn2);
}
