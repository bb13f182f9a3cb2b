#pragma once

#include "Engine/Base/Hold.h"

#include <memory>

namespace Engine {

// Where real time comes from: one call a frame tells how long the last frame lasted.
class IFrameClock {
public:
    virtual ~IFrameClock() = default;
    virtual double NextFrameSeconds() = 0;
    // A stepped clock makes runs exact: the frame then waits for outstanding work.
    virtual bool IsStepped() const = 0;
};

// Every frame lasts the same.
class SteppedClock final : public IFrameClock {
public:
    explicit SteppedClock(double seconds = 0.02)
        : seconds(seconds)
    {
    }
    double NextFrameSeconds() override { return seconds; }
    bool IsStepped() const override { return true; }
    double seconds;
};

// The system's clock. A frame counts at most 0.3 s.
class SystemClock final : public IFrameClock {
public:
    double NextFrameSeconds() override;
    bool IsStepped() const override { return false; }

private:
    double last = -1;
};

// The time that everyone reads. Seconds; main thread only.
class Clock {
public:
    static constexpr float PhysicsStep = 0.02f;

    // Game time: stands still while the scale is 0.
    static double Time() { return inPhysics ? physicsTime : time; }
    // Real time since the start, as the frames counted it.
    static double RealTime() { return realTime; }
    // The length of this frame in game time; the physics step inside a physics step.
    static float FrameTime() { return inPhysics ? PhysicsStep : frameTime; }
    static float UnscaledFrameTime() { return unscaledFrameTime; }
    static float SmoothFrameTime() { return smoothFrameTime; }
    static int FrameCount() { return frameCount; }

    // 0 while anybody holds the time. A scale that is set meanwhile counts afterwards; below 0 counts as 0.
    static float TimeScale() { return standstill.IsHeld() ? 0 : timeScale; }
    static void SetTimeScale(float scale);
    static Holdable& Standstill() { return standstill; }

private:
    friend class World;
    static void Reset();
    static void BeginFrame(double realSeconds);
    // Game time stands still, whatever its scale.
    static void BeginHeldFrame(double realSeconds);

    static double time;
    static double realTime;
    static double physicsTime;
    static float frameTime;
    static float unscaledFrameTime;
    static float smoothFrameTime;
    static float timeScale;
    static Holdable standstill;
    static int frameCount;
    static bool inPhysics;
};

} // namespace Engine
