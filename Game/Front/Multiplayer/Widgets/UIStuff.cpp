/*
 * Changes colour, scale, rotation or position of an object, over some time or at once. The public
 * methods only build a setter for one number, and Modify runs it from the first value to the last.
 * The useTween switch, kept per world, decides between the two ways.
 */
#include "Game/Front/Multiplayer/Widgets/UIStuff.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Objects/World.h"

#include <utility>

namespace {

struct Statics {
    bool useTween = true;
};

// Without tweens, onComplete runs before this returns.
void Modify(SceneObject& object, float from, float to, float seconds, std::function<void(float)> set,
    std::function<void()> onComplete = {})
{
    // This goes by object, not by property: a scale change also ends a fade on the same object.
    Tween::KillAll(object);
    if (UIStuff::useTween()) {
        set(from);
        Tween::Start(object, from, {{to, seconds}}, std::move(set), {.onCompleted = std::move(onComplete)});
        return;
    }
    set(to);
    if (onComplete)
        onComplete();
}

} // namespace

bool& UIStuff::useTween()
{
    return World::Current().Room<Statics>().useTween;
}

void UIStuff::ModifyAlpha(Picture& targetImage, float from, float to, float tweenTime, std::function<void()> onComplete)
{
    // Red, green and blue are those at the start of the fade, and each step writes them again.
    const auto set = [image = Ref(&targetImage), color = targetImage.color](
                         float alpha) { image->color = {color.r, color.g, color.b, alpha}; };
    Modify(targetImage.Object(), from, to, tweenTime, set, std::move(onComplete));
}

void UIStuff::ModifyColor(Picture& targetImage, Color from, Color to, float tweenTime)
{
    // The tween runs over the share from 0 to 1: at 0.25 the colour is a quarter of the way.
    Modify(targetImage.Object(), 0, 1, tweenTime,
        [image = Ref(&targetImage), from, to](float share) { image->color = Lerp(from, to, share); });
}

void UIStuff::ModifyLocalScale(SceneObject& targetTransform, float from, float to, float tweenTime)
{
    // A depth of 0 would leave no way back from the screen into the object, which the pointer needs.
    Modify(targetTransform, from, to, tweenTime,
        [object = Ref(&targetTransform)](float scale) { object->SetLocalScale({scale, scale, 1}); });
}

void UIStuff::ModifyLocalEulerAnglesZ(SceneObject& targetTransform, float from, float to, float tweenTime)
{
    Modify(targetTransform, from, to, tweenTime,
        [object = Ref(&targetTransform)](float degrees) { object->SetLocalEulerAngles({0, 0, -degrees}); });
}

void UIStuff::ModifyAnchoredPosX(LayoutRect& targetTransform, float from, float to, float tweenTime)
{
    // The y is read at each step, so a vertical move made meanwhile is kept.
    Modify(targetTransform.Object(), from, to, tweenTime,
        [rect = Ref(&targetTransform)](float x) { rect->SetAnchoredPosition({x, rect->AnchoredPosition().y}); });
}
