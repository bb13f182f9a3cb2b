/*
 * Turns frames counted over half a second of real time into a frame rate, by which a timed
 * Evaluate makes the drawn size smaller or larger. OnWake takes the original size, the ceiling for
 * these steps, and OnEnabled puts the current size to use and starts the timer. With
 * OnlyOnSceneChange a decision is only stored, and the next OnEnabled applies it. Width is kept
 * alongside, but height alone sets the render scale.
 */
#include "Game/Town/Shell/Cameras/DynamicResolution.h"

#include "Engine/Application/Application.h"
#include "Engine/Canvas/Label.h"
#include "Engine/Render/Screenshot.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/World/SceneLoader.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

constexpr double Period = 0.5;        // Seconds of real time over which frames are counted.
constexpr float DecideAfter = 2;      // Seconds of game time.
constexpr double SettlingSeconds = 2; // After a level has loaded its average means nothing yet.
// Of the original size, for the steps of Change: 1080 lines go no lower than 756.
constexpr float SmallestShare = 0.7f;

} // namespace

void DynamicResolution::Initialize()
{
    ResetCounters();
    // Once a size is known, a later call only clears the counters and keeps the original size.
    if (originalWidth != 0)
        return;
    originalWidth = Engine::Application::Screen().width;
    originalHeight = Engine::Application::Screen().height;
}

void DynamicResolution::ResetCounters()
{
    periodBegan = levelBegan = Clock::RealTime();
    periodFrames = levelFrames = 0;
    // Zero means not measured yet; Evaluate does not take it for slow.
    currentFps = currentAvgFps = 0;
}

void DynamicResolution::OnEnabled()
{
    if (Engine::Application::Exists())
        Engine::Application::Current().SetTargetFrameRate(targetFrameRate);
    if (DisableResolutionChangesAndEvaluation) {
        Object().SetActive(false);
        return;
    }
    ResetCounters();
    // Only the first time, so that a size decided earlier outlives switching off and on.
    if (currentWidth == 0) {
        currentWidth = originalWidth;
        currentHeight = originalHeight;
    }
    // The starting ratio counts once: at 0.8, 1080 lines become 864, and resized then bars it.
    if (!resized && StartingRatioOverride != 1)
        resize(static_cast<int>(static_cast<float>(currentWidth) * StartingRatioOverride),
            static_cast<int>(static_cast<float>(currentHeight) * StartingRatioOverride));
    else // Another one may have been in charge meanwhile.
        ApplySize();
    ShowNumbers();
    if (!StaticResolution && InvokeRecursively != 0)
        CallLater(&DynamicResolution::Evaluate, DecideAfter);
}

void DynamicResolution::OnDisabled()
{
    CancelCall(&DynamicResolution::Evaluate);
}

void DynamicResolution::resize(int width, int height)
{
    currentWidth = width;
    currentHeight = height;
    resized = true;
    ApplySize();
}

void DynamicResolution::ApplySize() const
{
    // The max keeps an original height of zero from being divided by.
    Engine::SetRenderScale(static_cast<float>(currentHeight) / static_cast<float>(std::max(originalHeight, 1)));
}

void DynamicResolution::OnUpdate()
{
    if (SceneLoader::IsChangingScene())
        return ResetCounters();
    periodFrames++;
    levelFrames++;
    const double now = Clock::RealTime();
    // A long frame, while loading, is one long period.
    if (now - periodBegan < Period)
        return;
    currentFps = static_cast<int>(periodFrames / (now - periodBegan));
    periodBegan = now;
    periodFrames = 0;
    const double sinceLevel = now - levelBegan;
    // In the first two seconds of a level the short count serves as the average.
    currentAvgFps = sinceLevel > SettlingSeconds ? static_cast<int>(levelFrames / sinceLevel) : currentFps;
    ShowNumbers();
}

void DynamicResolution::ShowNumbers() const
{
    auto* label = Object().GetComponent<Engine::Label>();
    if (!label)
        return;
    const auto drawn = [](int length) { return static_cast<int>(static_cast<float>(length) * Engine::RenderScale()); };
    const Engine::ScreenInfo screen = Engine::Application::Screen();
    label->text = !EnableText
        ? ""
        : fmt::format("{0} FPS - {8} Avg FPS\nResolution at next refresh: {1}x{2}\nOriginal resolution: {3}x{4}\n"
                      "Current res and modifier: {5}x{6} * {7}",
              currentFps, currentWidth, currentHeight, originalWidth, originalHeight, drawn(screen.width),
              drawn(screen.height), resized ? 1 : StartingRatioOverride, currentAvgFps);
}

void DynamicResolution::Evaluate()
{
    const int fps = BasedOnSceneAvg ? currentAvgFps : currentFps;
    const bool isSmallest = static_cast<float>(currentHeight) <= static_cast<float>(originalHeight) * SmallestShare;
    bool isChanged = false;
    // With the usual limits nothing changes from 29 to 48 frames a second, so the size does not
    // swing to and fro about a single limit.
    if (fps >= 1 && fps < InferiorFpsLimit && !isSmallest) {
        // The first step is the coarse one: 1080 lines become 885, the next 814, and then 756,
        // where the clamp in Change holds them.
        Change(resized ? 0.92f : 0.82f);
        isChanged = true;
    } else if (resized && fps >= SuperiorFpsLimit && currentHeight < originalHeight) {
        Change(1.1f);
        isChanged = true;
    }
    resized = true;
    // Only changes are counted: the default 1 is used up by the first, while an unchanged size is
    // looked at again every two seconds. -1 never reaches 0, so it goes on.
    if (isChanged && InvokeRecursively >= 1)
        InvokeRecursively--;
    if (InvokeRecursively != 0)
        CallLater(&DynamicResolution::Evaluate, DecideAfter);
}

void DynamicResolution::Change(float factor)
{
    const auto scaled = [factor](int current, int original) {
        const int smallest = static_cast<int>(static_cast<float>(original) * SmallestShare);
        return std::clamp(static_cast<int>(static_cast<float>(current) * factor), smallest, original);
    };
    currentWidth = scaled(currentWidth, originalWidth);
    currentHeight = scaled(currentHeight, originalHeight);
    // The size is only noted here, and the counters run on; ApplySize in the next OnEnabled uses
    // it.
    if (OnlyOnSceneChange)
        return;
    resize(currentWidth, currentHeight);
    // The next decision is about pictures of the new size alone.
    ResetCounters();
}

void DescribeDynamicResolution(Engine::Types& types)
{
    // The measured rates and the sizes are not registered; they are filled while it runs.
    types.Add<DynamicResolution>("DynamicResolution")
        .Base<Component>()
        .Field("EnableText", &DynamicResolution::EnableText)
        .Field("DisableResolutionChangesAndEvaluation", &DynamicResolution::DisableResolutionChangesAndEvaluation)
        .Field("StartingRatioOverride", &DynamicResolution::StartingRatioOverride)
        .Field("StaticResolution", &DynamicResolution::StaticResolution)
        .Field("BasedOnSceneAvg", &DynamicResolution::BasedOnSceneAvg)
        .Field("InvokeRecursively", &DynamicResolution::InvokeRecursively)
        .Field("OnlyOnSceneChange", &DynamicResolution::OnlyOnSceneChange)
        .Field("targetFrameRate", &DynamicResolution::targetFrameRate)
        .Field("InferiorFpsLimit", &DynamicResolution::InferiorFpsLimit)
        .Field("SuperiorFpsLimit", &DynamicResolution::SuperiorFpsLimit);
}
