/*
 * Steps through a list of textures by time and puts the current one into the picture.
 * PlayAnimation resets all state and shows the first frame; OnWake calls it with the authored
 * fields. OnUpdate then advances the frame and raises the events at the end of each pass.
 */
#include "Game/Town/Shell/Effects/ImageAnimator.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"

#include <utility>

void ImageAnimator::OnWake()
{
    image = Object().GetComponent<Engine::Picture>();
    // The frames are passed by value, so handing over the member that is about to be replaced does
    // no harm.
    PlayAnimation(frameArray, framerate);
}

void ImageAnimator::PlayAnimation(std::vector<Ref<Engine::Texture>> frames, float secondsPerFrame)
{
    frameArray = std::move(frames);
    framerate = secondsPerFrame;
    currentFrame = 0;
    timer = 0;
    hasLooped = false;
    // With no frames it never plays, which also keeps OnUpdate from dividing by a size of 0.
    isPlaying = !frameArray.empty();
    if (isPlaying)
        Show();
}

void ImageAnimator::OnUpdate()
{
    if (!isPlaying)
        return;
    timer += Clock::FrameTime();
    if (timer < framerate)
        return;
    // Keeps the rest, so the pace does not drift: at 0.1 a timer of 0.13 leaves 0.03. One update
    // moves on by one frame at most.
    timer -= framerate;
    currentFrame = (currentFrame + 1) % frameArray.size();
    // A wrap to 0 marks the end of the pass. Without loop nothing is shown for it, and so the last
    // texture stays.
    if (currentFrame == 0 && !loop)
        isPlaying = false;
    else
        Show();
    // Comes last, so that a listener may call PlayAnimation without its new state being changed
    // here afterwards.
    if (currentFrame == 0)
        EndPass();
}

void ImageAnimator::Show() const
{
    if (image)
        image->texture = frameArray[currentFrame];
}

void ImageAnimator::EndPass()
{
    // Marked before the event is raised; only PlayAnimation clears it, so the first event comes
    // once for each call of that.
    if (!std::exchange(hasLooped, true))
        OnAnimationLoopedFirstTime.Raise();
    OnAnimationLooped.Raise();
}

void DescribeImageAnimator(Engine::Types& types)
{
    types.Add<ImageAnimator>("ImageAnimator")
        .Base<Component>()
        .Field("frameArray", &ImageAnimator::frameArray)
        .Field("framerate", &ImageAnimator::framerate)
        .Field("loop", &ImageAnimator::loop);
}
