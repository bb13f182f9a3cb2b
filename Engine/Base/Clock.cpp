/*
 * Moves the shared time values on by one frame at a time. BeginFrame advances game time and real
 * time, BeginHeldFrame real time alone, and both count the frame; SystemClock measures seconds
 * between its own calls.
 */
#include "Engine/Base/Clock.h"

#include <algorithm>
#include <chrono>

namespace Engine {

double Clock::time = 0;
double Clock::realTime = 0;
double Clock::physicsTime = 0;
float Clock::frameTime = 0;
float Clock::unscaledFrameTime = 0;
float Clock::smoothFrameTime = 0;
float Clock::timeScale = 1;
Holdable Clock::standstill;
int Clock::frameCount = 0;
bool Clock::inPhysics = false;

double SystemClock::NextFrameSeconds()
{
    using namespace std::chrono;
    const double now = duration<double>(steady_clock::now().time_since_epoch()).count();
    // A negative last marks the first call, which has nothing to measure from and yields 0. Later
    // a stall of 2 s counts as 0.3.
    const double passed = last < 0 ? 0.0 : now - last;
    last = now;
    return std::clamp(passed, 0.0, 0.3);
}

void Clock::SetTimeScale(float scale)
{
    timeScale = std::max(scale, 0.0f);
}

void Clock::Reset()
{
    time = realTime = physicsTime = 0;
    frameTime = unscaledFrameTime = smoothFrameTime = 0;
    timeScale = 1;
    standstill.Free();
    frameCount = 0;
    inPhysics = false;
}

void Clock::BeginFrame(double realSeconds)
{
    unscaledFrameTime = static_cast<float>(realSeconds);
    frameTime = unscaledFrameTime * TimeScale();
    // 0 means no history, so the frame is taken whole. Otherwise 0.02 followed by a frame of 0.07
    // gives 0.016 + 0.014 = 0.03.
    smoothFrameTime = smoothFrameTime == 0 ? frameTime : smoothFrameTime * 0.8f + frameTime * 0.2f;
    time += realSeconds * TimeScale();
    realTime += realSeconds;
    frameCount++;
}

void Clock::BeginHeldFrame(double realSeconds)
{
    unscaledFrameTime = static_cast<float>(realSeconds);
    // The smoothed value is left alone, so a pause doesn't drag it towards 0.
    frameTime = 0;
    realTime += realSeconds;
    frameCount++;
}

} // namespace Engine
