/*
 * Moves one blend shape of a mesh over time and then sets all of them to full. A stored flag
 * remembers that this was begun, and OnStart plays the default morph again when it is set. Both
 * ways of asking for a morph end in the routine Animate, which finishes through
 * CompleteBlendShapeSetup, where the event is raised.
 */
#include "Game/Town/Vehicles/MovingParts/SkinnedMeshController.h"

#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Town/Vehicles/MovingParts/BlendShapes.h"

#include <sstream>

namespace {

// The key is built from the object's name alone, so objects of the same name share one flag, and
// renaming an object loses it.
StoredFlag Completed(const SceneObject& object)
{
    return {object.Name() + "_AnimationCompleted"};
}

} // namespace

bool SkinnedMeshController::AnimationCompleted() const
{
    return Completed(Object()).Get();
}

void SkinnedMeshController::OnStart()
{
    if (AnimationCompleted())
        PlayDefaultAnimation();
}

void SkinnedMeshController::PlayDefaultAnimation()
{
    AnimateSkinBlendShape(0, BlendShapes::Full, defaultAnimationDuration);
}

void SkinnedMeshController::AnimateSkinBlendShape(int index, float targetWeight, float duration)
{
    StartRoutine(Animate(index, targetWeight, duration));
}

void SkinnedMeshController::AnimateSkinBlendShapeByText(const std::string& values)
{
    std::istringstream stream(values);
    int index = 0;
    float targetWeight = 0;
    float duration = 0;
    // All three numbers must be read, or nothing is animated; text after the third is ignored.
    if (stream >> index >> targetWeight >> duration)
        AnimateSkinBlendShape(index, targetWeight, duration);
    else
        Log::Error(Object().Path() + " needs an index, a weight and a duration, not \"" + values + "\".");
}

Routine SkinnedMeshController::Animate(int index, float targetWeight, float duration)
{
    co_await Seconds(0.2);
    // Asked after the wait, because the renderer may be gone by then.
    if (!skinnedMeshRenderer)
        co_return;
    const float initial = BlendShapes::Weight(*skinnedMeshRenderer, index);
    // Set before the first step, so that a morph cut off by leaving the scene still counts.
    Completed(Object()).Set(true);
    // Halfway through 3 seconds, from 0 to 100, this writes 50. With a duration of 0 the body
    // never runs, so nothing is divided by it.
    for (float elapsed = 0; elapsed < duration && skinnedMeshRenderer; elapsed += Clock::FrameTime()) {
        BlendShapes::SetWeight(*skinnedMeshRenderer, index, Lerp(initial, targetWeight, elapsed / duration));
        co_await NextFrame();
    }
    CompleteBlendShapeSetup();
}

// Can be called without any morph before it. It overrides whatever weight a morph had reached, in
// every shape.
void SkinnedMeshController::CompleteBlendShapeSetup()
{
    if (!skinnedMeshRenderer)
        return;
    for (int index = 0; index < BlendShapes::Count(*skinnedMeshRenderer); index++)
        BlendShapes::SetWeight(*skinnedMeshRenderer, index, BlendShapes::Full);
    Completed(Object()).Set(true);
    OnCompletedEvent.Raise();
}

void DescribeSkinnedMeshController(Engine::Types& types)
{
    types.Add<SkinnedMeshController>("SkinnedMeshController")
        .Base<Component>()
        .Field("OnCompletedEvent", &SkinnedMeshController::OnCompletedEvent)
        .Field("skinnedMeshRenderer", &SkinnedMeshController::skinnedMeshRenderer)
        .Field("defaultAnimationDuration", &SkinnedMeshController::defaultAnimationDuration)
        .Operation("PlayDefaultAnimation", &SkinnedMeshController::PlayDefaultAnimation)
        .Operation("AnimateSkinBlendShape", &SkinnedMeshController::AnimateSkinBlendShapeByText)
        .Operation("CompleteBlendShapeSetup", &SkinnedMeshController::CompleteBlendShapeSetup);
}
