/*
 * Lets flakes from a fixed pool fall from the top edge of the window to its bottom edge. OnWake
 * clones the flakes, Show sets the end of the emission and enables the component, and OnUpdate
 * moves the flakes in use and spawns new ones. One multiplier governs both the number of flakes in
 * a batch and their first speed, and it sinks from the burst to a steady fall. When the emission
 * is over and no flake is falling, the component disables itself.
 */
#include "Game/Town/Shell/Effects/Window_Confetti.h"

#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr float SPAWN_TIMER_MAX = 0.033f; // Seconds.
// Also the most that can be in the air at once.
constexpr int SPAWN_COUNT_MAX = 300;
constexpr Vector2 SIZE_RANGE{0.8f, 1.2f};
constexpr float BurstSpeed = 9;
// Lies below 1 so that the multiplier really gets past 1. With 1 as its goal it would only come
// closer, and rounding up would go on giving two flakes a batch instead of one.
constexpr float SettledSpeed = 0.95f;

} // namespace

void Window_Confetti::OnWake()
{
    if (!pfConfetti)
        return;
    for (int i = 0; i < SPAWN_COUNT_MAX; i++) {
        const SceneObject& flake = Clone(*pfConfetti, {.parent = &Object(), .isActive = false});
        // A clone without a rectangle could not be moved and is left out of the pool.
        if (auto* rect = flake.GetComponent<LayoutRect>())
            pool.push_back({.rect = rect, .initSizeDelta = rect->SizeDelta()});
    }
}

void Window_Confetti::Show(float duration)
{
    // Once the emission has ended a new one may begin, even while flakes of the last are still
    // falling.
    if (Clock::RealTime() < emissionEnd)
        return;
    currentMoveSpeedMultiplier = BurstSpeed;
    emissionEnd = Clock::RealTime() + duration;
    SetEnabled(true);
}

void Window_Confetti::OnUpdate()
{
    const auto* window = Object().GetComponent<LayoutRect>();
    const Vector2 area = window ? window->Size() : Vector2();
    bool isFalling = false;
    for (Confetti& flake : pool) {
        // Moved before the count, so a flake that lands in this frame no longer keeps the
        // component enabled.
        if (flake.used)
            Move(flake, -area.y / 2);
        isFalling |= flake.used;
    }
    const float frameTime = Clock::FrameTime();
    const bool isEmitting = Clock::RealTime() < emissionEnd;
    if (!isEmitting && !isFalling)
        return SetEnabled(false);
    // The timer runs only during an emission. Adding the interval instead of setting it keeps the
    // overshoot, and a frame spawns one batch at most.
    if (isEmitting && (spawnTimer -= frameTime) <= 0) {
        spawnTimer += SPAWN_TIMER_MAX;
        // Rounded up: 9 flakes at the start of the burst, 2 at 1.3, and 1 once the multiplier is
        // at 1 or just below.
        for (int i = 0; i < static_cast<int>(std::ceil(currentMoveSpeedMultiplier)); i++)
            Spawn(area);
    }
    // At 9 and a frame of 0.02 seconds this gives 9 - 8.05 * 0.04 = 8.678.
    if (currentMoveSpeedMultiplier > 1)
        currentMoveSpeedMultiplier = Lerp(currentMoveSpeedMultiplier, SettledSpeed, frameTime * 2);
}

void Window_Confetti::Spawn(Vector2 area)
{
    // When all flakes are in use the new one is simply dropped. Those whose rectangle is gone are
    // passed over.
    const auto free = std::ranges::find_if(pool, [](const Confetti& flake) { return !flake.used && flake.rect; });
    if (free == pool.end())
        return;
    free->used = true;
    free->moveAmount = {0, Random::Range(-450.0f, -300.0f)};
    free->moveSpeedMultiplier = currentMoveSpeedMultiplier;
    free->eulerSpeed = Random::Range(100.0f, 200.0f) * (Random::Value() < 0.5f ? -1.0f : 1.0f);
    LayoutRect& rect = *free->rect;
    rect.SetAnchoredPosition({Random::Range(-area.x / 2, area.x / 2), area.y / 2});
    // From the first size and not the present one, or else the random factors would pile up each
    // time a flake is used again.
    rect.SetSizeDelta(free->initSizeDelta * Random::Range(SIZE_RANGE.x, SIZE_RANGE.y));
    rect.Object().SetLocalEulerAngles({0, 0, Random::Range(0.0f, 360.0f)});
    auto* picture = rect.Object().GetComponent<Engine::Graphic>();
    if (picture && !colorArray.empty())
        picture->color = colorArray[static_cast<std::size_t>(Random::Range(0, static_cast<int>(colorArray.size())))];
    // Last, so that the flake does not appear at the place where it landed before.
    rect.Object().SetActive(true);
}

void Window_Confetti::Move(Confetti& flake, float lowest)
{
    // The slot has to be given up, or it would count as falling for ever and the component would
    // never disable itself.
    if (!flake.rect) {
        flake.used = false;
        return;
    }
    const float frameTime = Clock::FrameTime();
    LayoutRect& rect = *flake.rect;
    rect.SetAnchoredPosition(rect.AnchoredPosition() + flake.moveAmount * flake.moveSpeedMultiplier * frameTime);
    // Each flake slows down by itself from the speed it was given, but not below 1, where it falls
    // 300 to 450 units a second.
    flake.moveSpeedMultiplier = std::max(Lerp(flake.moveSpeedMultiplier, SettledSpeed, frameTime * 2.5f), 1.0f);
    const float angle = rect.Object().LocalEulerAngles().z + flake.eulerSpeed * frameTime;
    rect.Object().SetLocalEulerAngles({0, 0, angle});
    flake.used = rect.AnchoredPosition().y >= lowest;
    if (!flake.used)
        rect.Object().SetActive(false);
}

void Window_Confetti::OnDisabled()
{
    // Otherwise a Show soon after would be refused because the broken-off emission still seemed to
    // go on.
    emissionEnd = 0;
    for (Confetti& flake : pool) {
        if (std::exchange(flake.used, false) && flake.rect)
            flake.rect->Object().SetActive(false);
    }
}

void DescribeWindow_Confetti(Engine::Types& types)
{
    types.Add<Window_Confetti>("Window_Confetti")
        .Base<Component>()
        .Field("pfConfetti", &Window_Confetti::pfConfetti)
        .Field("colorArray", &Window_Confetti::colorArray)
        .Operation("Show", &Window_Confetti::Show);
}
