/*
 * Moves values over time along eased legs and hands each new value to a callback. Start puts a
 * shared state into the world's Tweens, which steps the running ones whenever the world raises
 * Animating; Move, Scale and TurnZ are built on Start. The handle and the list share that state,
 * so killing a tween just clears a flag, and the list drops it at its next step.
 */
#include "Engine/Animation/Tweens/Tween.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace Engine {

struct Tween::State {
    Ref<SceneObject> owner;
    float from = 0;
    std::vector<TweenLeg> legs;
    std::function<void(float)> set;
    TweenOptions options;
    float passSeconds = 0;
    double seconds = 0;
    bool isRunning = true;

    // Walks the legs, taking the time of each finished one off. From 0 with legs to 10 in 1 second
    // and to 4 in 2, time 2 is halfway through the second leg: 10 - 6 * Apply(ease, 0.5). A leg of
    // 0 seconds is passed over before the division and acts as a jump.
    float ValueAt(float time) const
    {
        float start = from;
        for (const TweenLeg& leg : legs) {
            if (time < leg.seconds)
                return start + (leg.to - start) * Apply(options.ease, time / leg.seconds);
            time -= leg.seconds;
            start = leg.to;
        }
        return start;
    }

    void Step()
    {
        seconds += options.isInRealTime ? Clock::UnscaledFrameTime() : Clock::FrameTime();
        // A tween without length counts as having made all its passes, so unless endless it
        // arrives in its first step.
        const double passes = passSeconds > 0 ? seconds / passSeconds : options.loops;
        const bool hasArrived = options.loops != TweenOptions::Endless && passes >= options.loops;
        // The end belongs to the last pass.
        const double pass = hasArrived ? options.loops - 1 : std::floor(passes);
        const float time = hasArrived ? passSeconds : static_cast<float>(seconds - pass * passSeconds);
        const bool isBack = options.loop == TweenLoop::ToAndFro && std::fmod(pass, 2) == 1;
        // Set before the callbacks, so that they see a finished tween as not running, and a Kill
        // from within them is not overwritten.
        isRunning = !hasArrived;
        set(ValueAt(isBack ? passSeconds - time : time));
        if (hasArrived && options.onCompleted)
            options.onCompleted();
    }
};

namespace {

// All tweens of a world, in the order in which they started.
class Tweens {
public:
    Tweens()
    {
        World::Current().Animating.Subscribe(subscriptions, [this] { Step(); });
    }

    std::vector<std::shared_ptr<Tween::State>> running;

private:
    void Step()
    {
        std::erase_if(running, [](const auto& tween) { return !tween->isRunning || !tween->owner; });
        // The copy also keeps each state alive while its callbacks run. A tween started meanwhile
        // is not in it and first moves in the next frame.
        const auto standing = running; // Steps may start others.
        for (const auto& tween : standing) {
            // Asked again, because an earlier tween in this round may have killed this one or
            // destroyed its owner.
            if (!tween->isRunning || !tween->owner)
                continue;
            // A callback that throws is logged and does not keep the other tweens from their step.
            // Its own tween goes on unless it had arrived.
            try {
                tween->Step();
            } catch (...) {
                PlainLog::CurrentException("tween");
            }
        }
    }

    Subscriptions subscriptions;
};

} // namespace

// Time is not clamped here. Halfway, OutQuad gives 0.75, InBack about -0.09 and OutBack about
// 1.09, so callers must bear values outside 0 to 1.
float Apply(Ease ease, float time)
{
    constexpr float overshoot = 1.70158f; // A tenth of the way.
    const float left = 1 - time;
    switch (ease) {
    case Ease::Linear:
        return time;
    case Ease::InOutSine:
        return (1 - std::cos(std::numbers::pi_v<float> * time)) / 2;
    case Ease::OutQuad:
        return 1 - left * left;
    case Ease::OutQuart:
        return 1 - left * left * left * left;
    case Ease::InBack:
        return time * time * ((overshoot + 1) * time - overshoot);
    case Ease::OutBack:
        return 1 - left * left * ((overshoot + 1) * left - overshoot);
    }
    return time;
}

Tween Tween::Start(
    SceneObject& owner, float from, std::vector<TweenLeg> legs, std::function<void(float)> set, TweenOptions options)
{
    Tween tween;
    tween.state = std::make_shared<State>(State{
        .owner = owner, .from = from, .legs = std::move(legs), .set = std::move(set), .options = std::move(options)});
    for (const TweenLeg& leg : tween.state->legs)
        tween.state->passSeconds += leg.seconds;
    World::Current().Room<Tweens>().running.push_back(tween.state);
    return tween;
}

Tween Tween::Move(SceneObject& object, Vector3 to, float seconds, TweenOptions options)
{
    // The tween itself runs from 0 to 1, and the callback blends the vectors. Holding the object
    // by reference works because a tween is not stepped once its owner is gone.
    const Vector3 from = object.LocalPosition();
    return Start(
        object, 0, {{1, seconds}},
        [&object, from, to](float part) { object.SetLocalPosition(from + (to - from) * part); }, std::move(options));
}

Tween Tween::Scale(SceneObject& object, Vector3 to, float seconds, TweenOptions options)
{
    const Vector3 from = object.LocalScale();
    return Start(
        object, 0, {{1, seconds}}, [&object, from, to](float part) { object.SetLocalScale(from + (to - from) * part); },
        std::move(options));
}

Tween Tween::TurnZ(SceneObject& object, float to, float seconds, TweenOptions options)
{
    const Vector3 from = object.LocalEulerAngles();
    // The start is taken as a signed angle, so 350 begins at -10 and a turn to 0 goes the short
    // way. The target is used as given: from 0 to 360 is a whole round.
    return Start(
        object, DeltaAngle(0, from.z), {{to, seconds}},
        [&object, from](float degrees) { object.SetLocalEulerAngles({from.x, from.y, degrees}); }, std::move(options));
}

bool Tween::IsRunning() const
{
    return state && state->isRunning && state->owner;
}

void Tween::Kill()
{
    if (state)
        state->isRunning = false;
}

// Only marks them, as Kill does, so it may be called from a tween's callback while the list is
// being stepped.
void Tween::KillAll(const SceneObject& owner)
{
    for (const auto& tween : World::Current().Room<Tweens>().running) {
        if (tween->owner == &owner)
            tween->isRunning = false;
    }
}

void DescribeTween(Types& types)
{
    // In data, ToAndFro goes by the name "Yoyo".
    types.AddEnumeration<TweenLoop>("TweenLoop", {{"Restart", TweenLoop::Restart}, {"Yoyo", TweenLoop::ToAndFro}});
    types.AddEnumeration<Ease>("Ease",
        {{"Linear", Ease::Linear}, {"InOutSine", Ease::InOutSine}, {"OutQuad", Ease::OutQuad},
            {"OutQuart", Ease::OutQuart}, {"InBack", Ease::InBack}, {"OutBack", Ease::OutBack}});
}

} // namespace Engine
