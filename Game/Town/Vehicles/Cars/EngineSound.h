#pragma once

#include "Game/Base/Names.h"

#include <array>

enum class EngineAudioOptions {
    Simple,      // One loop, highAccelClip.
    FourChannel, // Low and high revs, under load and coasting, faded into each other.
};

// The five gears of a car, which are only heard, and its engine loops.
class EngineSound {
public:
    static constexpr int NoOfGears = 5;

    // Adds its sources to the car, silent until it runs.
    void Start(SceneObject& car);
    void Stop();
    // Once a frame. Throttle: -1 to 1.
    void Update(float kilometresPerHour, float throttle, bool runs);

    float Revs() const { return revs; } // 0 to 1.
    int Gear() const { return gear; }   // From 0.

    EngineAudioOptions engineSoundStyle = EngineAudioOptions::FourChannel;
    Ref<AudioClip> lowAccelClip;
    Ref<AudioClip> lowDecelClip;
    Ref<AudioClip> highAccelClip;
    Ref<AudioClip> highDecelClip;
    float pitchMultiplier = 1;
    float lowPitchMin = 1;
    float lowPitchMax = 6;
    float highPitchMultiplier = 0.25f;
    float revRangeBoundary = 1;
    float farDistance = 10; // Metres, from which on it is not heard.

private:
    enum Loop { LowAccel, LowDecel, HighAccel, HighDecel, LoopCount };

    void Rev(float kilometresPerHour);
    void Play(Loop loop, float pitch, float volume);

    std::array<Ref<AudioSource>, LoopCount> sources;
    float revs = 0;
    float gearFactor = 0; // How far through its gear the engine is, 0 to 1.
    int gear = 0;
};
