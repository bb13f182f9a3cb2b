/*
 * Turns a car's speed and throttle into the pitch and volume of up to four looping sounds. Start
 * makes the sources; without them Update only moves the revs. Each Update first lets Rev follow
 * the speed, then switches the sources on or off and, while the engine runs, hands each loop its
 * pitch and volume through Play. Revs and gear carry over from frame to frame.
 */
#include "Game/Town/Vehicles/Cars/EngineSound.h"

#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"

namespace {

constexpr float TopOfLastGear = 150; // Kilometres an hour.
constexpr float RevRate = 5;         // How fast the revs follow.
constexpr float NearDistance = 5;    // Metres.

float Square(float value)
{
    return value * value;
}

float ShareOfGears(int gears)
{
    return static_cast<float>(gears) / EngineSound::NoOfGears;
}

} // namespace

void EngineSound::Start(SceneObject& car)
{
    // Same order as the Loop enumeration, which indexes both arrays.
    const std::array clips{lowAccelClip, lowDecelClip, highAccelClip, highDecelClip};
    for (const Loop loop : {LowAccel, LowDecel, HighAccel, HighDecel}) {
        // A slot that is already filled is kept, so a second Start adds no double. A slot left
        // empty is skipped by Update and Play.
        if (sources[loop] || !clips[loop] || (engineSoundStyle == EngineAudioOptions::Simple && loop != HighAccel))
            continue;
        auto& source = car.AddComponent<AudioSource>();
        source.clip = clips[loop];
        source.loops = true;
        source.volume = 0;
        source.spatialBlend = 1;
        source.rollOff = Engine::RollOff::Linear;
        source.nearDistance = NearDistance;
        source.farDistance = farDistance;
        source.SetEnabled(false);
        sources[loop] = source;
    }
}

void EngineSound::Stop()
{
    // Emptying the slots lets a later Start fill them again.
    for (Ref<AudioSource>& source : sources)
        Destroy(std::exchange(source, nullptr).Get());
}

void EngineSound::Update(float kilometresPerHour, float throttle, bool runs)
{
    // Runs even while the engine is silent, so that revs and gear already fit the speed when the
    // sound comes back.
    Rev(kilometresPerHour);
    for (const Ref<AudioSource>& source : sources) {
        if (source)
            source->SetEnabled(runs);
    }
    if (!runs)
        return;
    const float lowPitch = Lerp(lowPitchMin, lowPitchMax, revs) * pitchMultiplier;
    const float highPitch = lowPitch * highPitchMultiplier;
    if (engineSoundStyle == EngineAudioOptions::Simple)
        return Play(HighAccel, highPitch, 1);
    // Throttle counts the same in both directions. At 0 only the coasting loops sound, at 1 or -1
    // only the loaded ones, and at 0.5 both get 0.75.
    const float loaded = 1 - Square(1 - std::abs(throttle));
    const float coasting = 1 - Square(throttle);
    // Below 0.2 revs only the low loops are heard, above 0.8 only the high ones; at 0.5 both get
    // 0.75.
    const float height = InverseLerp(0.2f, 0.8f, revs);
    const float low = 1 - Square(height);
    const float high = 1 - Square(1 - height);
    Play(LowAccel, lowPitch, low * loaded);
    Play(LowDecel, lowPitch, low * coasting);
    Play(HighAccel, highPitch, high * loaded);
    Play(HighDecel, highPitch, high * coasting);
}

void EngineSound::Rev(float kilometresPerHour)
{
    const float speed = std::abs(kilometresPerHour) / TopOfLastGear;
    const float bottom = ShareOfGears(gear);
    const float top = ShareOfGears(gear + 1);
    const float follows = RevRate * Clock::SmoothFrameTime();
    // At 45 km/h speed is 0.3, halfway through gear 1, which spans 0.2 to 0.4, so gearFactor heads
    // for 0.5.
    gearFactor = Lerp(gearFactor, InverseLerp(bottom, top, speed), follows);
    // Higher gears start from higher revs: with a boundary of 1, gear 1 runs from 0.36 to 1, gear
    // 0 from 0 to 1.
    const float lowest = revRangeBoundary * (1 - Square(1 - bottom));
    const float highest = bottom + revRangeBoundary * (1 - bottom);
    revs = Lerp(revs, Lerp(lowest, highest, gearFactor), follows);
    // One gear a call at most, so after a jump in speed the gear catches up over several frames.
    if (gear > 0 && speed < bottom)
        gear--;
    else if (speed > top && gear < NoOfGears - 1)
        gear++;
}

void EngineSound::Play(Loop loop, float pitch, float volume)
{
    AudioSource* source = sources[loop].Get();
    if (!source)
        return;
    source->pitch = pitch;
    source->volume = volume;
    if (source->IsPlaying())
        return;
    // Cars of one make must not hum in step.
    source->Play();
    source->SetTime(source->clip->Length() * Random::Value());
}

void DescribeEngineSound(Engine::Types& types)
{
    types.AddEnumeration<EngineAudioOptions>("EngineAudioOptions",
        {{"Simple", EngineAudioOptions::Simple}, {"FourChannel", EngineAudioOptions::FourChannel}});
    types.Add<EngineSound>("EngineSound")
        .Field("engineSoundStyle", &EngineSound::engineSoundStyle)
        .Field("lowAccelClip", &EngineSound::lowAccelClip)
        .Field("lowDecelClip", &EngineSound::lowDecelClip)
        .Field("highAccelClip", &EngineSound::highAccelClip)
        .Field("highDecelClip", &EngineSound::highDecelClip)
        .Field("pitchMultiplier", &EngineSound::pitchMultiplier)
        .Field("lowPitchMin", &EngineSound::lowPitchMin)
        .Field("lowPitchMax", &EngineSound::lowPitchMax)
        .Field("highPitchMultiplier", &EngineSound::highPitchMultiplier)
        .Field("m_RevRangeBoundary", &EngineSound::revRangeBoundary)
        .Field("farDistance", &EngineSound::farDistance);
}
