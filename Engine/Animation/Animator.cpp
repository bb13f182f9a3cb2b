/*
 * Plays the states of a controller on the joints below its object. For each Animating call every
 * layer takes at most one transition, moves its clips on and makes its pose; then the layers are
 * laid over each other on the joints, and last the events of the clips are called. What a layer
 * needs is built by Prepare at the first use, so parameters and states can be set before the first
 * frame. Parameters belong to the whole animator, so a trigger that one layer uses up is gone for
 * the layers after it.
 */
#include "Engine/Animation/Animator.h"

#include "Engine/Animation/Joints.h"
#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace Engine {
namespace {

// In which a body gets up from where it was left.
constexpr float TakeOverSeconds = 0.3f;

// Each frame needs room for a pose or two; main thread only.
std::vector<JointPose> fresh;
// Like the other, it is set to the rest pose before each use, so nothing is carried from one
// animator to the next.
std::vector<JointPose> second;

void Mix(JointPose& pose, const JointPose& other, float weight)
{
    pose.rotation = Lerp(pose.rotation, other.rotation, weight);
    pose.position = Lerp(pose.position, other.position, weight);
}

// Loops, blends of several motions and states without motion have no end.
bool HasEnded(const AnimatorController::State& state, double passes)
{
    return state.motions.size() == 1 && !state.motions[0].clip->Loops() && passes >= 1;
}

} // namespace

void Animator::OnEnabled()
{
    animating = World::Current().Animating.Subscribe([this] { Animate(); });
}

void Animator::OnDisabled()
{
    animating.End();
    // Other code may move the joints in the meantime, so the next Animate starts from where they
    // are then.
    wasOff = true;
}

void Animator::Prepare()
{
    // Without a controller nothing is marked as done, so one that is set later still gets
    // prepared.
    if (isPrepared || !controller)
        return;
    isPrepared = true;
    for (const AnimatorController::Parameter& parameter : controller->Parameters())
        parameters.push_back(parameter.value);
    for (const AnimationClip::Joint& joint : controller->Joints()) {
        // A joint that is not found keeps its entry, because joints, rest, poses and covers share
        // the indices of the controller's joints.
        SceneObject* object = FindJoint(Object(), joint.name);
        joints.emplace_back(object);
        rest.push_back(object ? JointPose{object->LocalRotation(), object->LocalPosition()} : JointPose());
    }
    for (const AnimatorController::Layer& plan : controller->Layers()) {
        Layer& layer = layers.emplace_back();
        layer.plan = &plan;
        layer.state = &plan.states[0];
        layer.weight = plan.weight;
        // Starts at its full weight instead of rising to it, so the first frame does not show the
        // rest pose.
        layer.shownWeight = layer.state->motions.empty() ? 0 : plan.weight;
        layer.pose = rest;
        // People who stand side by side do not breathe in step.
        if (layer.state->parameter >= 0)
            layer.seconds = Repeat(Dot(Object().Position(), {7.3f, 0, 3.1f}), 10);
        layer.isReady.assign(plan.anytime.size(), true);
        for (const Ref<SceneObject>& joint : joints)
            layer.covers.push_back(joint && Covers(plan, *joint));
    }
}

bool Animator::Covers(const AnimatorController::Layer& plan, const SceneObject& joint) const
{
    if (plan.joints.empty())
        return true;
    // A named joint covers what hangs below it: Spine includes a hand further down. The joint must
    // be the animator's object or lie beneath it, as the walk ends there.
    for (const SceneObject* object = &joint; object != &Object(); object = object->Parent()) {
        if (std::find(plan.joints.begin(), plan.joints.end(), object->Name()) != plan.joints.end())
            return true;
    }
    return false;
}

void Animator::Set(std::string_view parameter, float value)
{
    Prepare();
    const int index = controller ? controller->FindParameter(parameter) : -1;
    if (index >= 0)
        parameters[index] = value;
    else if (controller)
        controller->ReportMissing("parameter", parameter);
}

float Animator::Get(std::string_view parameter)
{
    Prepare();
    const int index = controller ? controller->FindParameter(parameter) : -1;
    return index >= 0 ? parameters[index] : 0;
}

void Animator::SetByText(std::string text)
{
    // "Speed = 1.5" sets Speed to 1.5, where 3 is the length of the sign with its blanks. A text
    // without the sign is a trigger.
    const std::size_t sign = text.find(" = ");
    if (sign == std::string::npos)
        SetTrigger(text);
    else
        Set(std::string_view(text).substr(0, sign), std::strtof(text.c_str() + sign + 3, nullptr));
}

void Animator::SetLayerWeight(int layer, float weight)
{
    Prepare();
    // Sets the aim; the shown weight follows in Animate over the fade time of the layer.
    if (layer >= 0 && layer < std::ssize(layers))
        layers[layer].weight = Clamp01(weight);
}

float Animator::LayerWeight(int layer)
{
    Prepare();
    return layer >= 0 && layer < std::ssize(layers) ? layers[layer].weight : 0;
}

// A negative layer searches them all and the first that knows the state wins. The pointer stays
// good because layers are added in Prepare alone.
std::pair<Animator::Layer*, const AnimatorController::State*> Animator::Find(std::string_view state, int layer)
{
    Prepare();
    for (int i = 0; i < std::ssize(layers); i++) {
        const int found = layer < 0 || layer == i ? layers[i].plan->Find(state) : -1;
        if (found >= 0)
            return {&layers[i], &layers[i].plan->states[found]};
    }
    return {};
}

// Leaves a running state alone, so it may be called each frame; one whose single clip has ended
// starts anew. CrossFade restarts in any case.
void Animator::Play(std::string_view name, int layerIndex)
{
    const auto [layer, state] = Find(name, layerIndex);
    if (!layer && controller)
        controller->ReportMissing("state", name);
    else if (layer && (layer->state != state || HasEnded(*state, layer->passes)))
        Enter(*layer, *state, layer->plan->fade);
}

void Animator::CrossFade(std::string_view name, float seconds, int layerIndex)
{
    const auto [layer, state] = Find(name, layerIndex);
    if (layer)
        Enter(*layer, *state, seconds);
    else if (controller)
        controller->ReportMissing("state", name);
}

bool Animator::IsPlaying(std::string_view name, int layerIndex)
{
    const auto [layer, state] = Find(name, layerIndex);
    return layer && layer->state == state;
}

// The old pose stays in the layer, as Pose needs it to begin the fade. A layer that is not shown
// has nothing to fade from and starts at once.
void Animator::Enter(Layer& layer, const AnimatorController::State& state, float fadeSeconds)
{
    layer.state = &state;
    layer.seconds = layer.passes = 0;
    layer.isNew = true;
    layer.fade.left = layer.fade.seconds = layer.shownWeight > 0 ? fadeSeconds : 0;
    layer.fade.isNew = true;
}

void Animator::Animate()
{
    Prepare();
    if (layers.empty())
        return;
    // Before the transitions, since one taken in this frame should fade from the joints as they
    // were found.
    if (std::exchange(wasOff, false))
        TakeOver();
    const float seconds = Clock::FrameTime() * speed;
    for (Layer& layer : layers) {
        TakeTransitions(layer);
        Advance(layer, seconds);
        const float wanted = layer.state->motions.empty() ? 0 : layer.weight;
        const float fade = layer.plan->fade;
        // With a fade of 0.25 s, a frame of 0.05 s moves the weight by 0.2. A state without
        // motions lets the layer sink away in its last pose.
        layer.shownWeight = fade > 0 ? MoveTowards(layer.shownWeight, wanted, seconds / fade) : wanted;
        if (layer.shownWeight > 0 && !layer.state->motions.empty())
            Pose(layer, seconds);
    }
    Show();
    // Last, because the called operations may change states or destroy this animator.
    CallEvents();
}

// Puts the joints as they stand into the lowest layer, shown at full weight, and fades from there.
// The others start hidden and rise again.
void Animator::TakeOver()
{
    for (std::size_t i = 0; i < joints.size(); i++) {
        if (SceneObject* joint = joints[i].Get())
            layers[0].pose[i] = {joint->LocalRotation(), joint->LocalPosition()};
    }
    for (Layer& layer : layers)
        layer.shownWeight = &layer == &layers[0] ? layer.weight : 0;
    layers[0].fade = {.seconds = TakeOverSeconds, .left = TakeOverSeconds, .isNew = true};
}

void Animator::TakeTransitions(Layer& layer)
{
    const AnimatorController::Transition* taken = nullptr;
    // Goes on after one is taken, so that the rest can still become ready again.
    for (std::size_t i = 0; i < layer.isReady.size(); i++) {
        const AnimatorController::Transition& transition = layer.plan->anytime[i];
        if (!Holds(transition)) {
            layer.isReady[i] = true;
        } else if (layer.isReady[i] && !taken) {
            taken = &transition;
            // Without a trigger the conditions may go on holding, and the state would be entered
            // anew in each frame; so it waits until they have failed once. A trigger is reset
            // below, which does the same.
            layer.isReady[i] = transition.hasTrigger;
        }
    }
    for (const AnimatorController::Transition& transition : layer.state->next) {
        // Comes second to the transitions from anywhere, and the first in the list wins. An after
        // of 1 waits for one whole pass.
        if (!taken && layer.passes >= transition.after && Holds(transition))
            taken = &transition;
    }
    if (!taken)
        return;
    // Triggers of transitions that were not taken stay set.
    for (const AnimatorController::Condition& condition : taken->conditions) {
        if (controller->Parameters()[condition.parameter].isTrigger)
            parameters[condition.parameter] = 0;
    }
    Enter(layer, layer.plan->states[taken->target], taken->fade);
}

bool Animator::Holds(const AnimatorController::Transition& transition) const
{
    // With no conditions this is true, so such a transition waits for its time alone.
    return std::all_of(transition.conditions.begin(), transition.conditions.end(), [&](const auto& condition) {
        const float value = parameters[condition.parameter];
        switch (condition.comparison) {
        case AnimatorController::Comparison::Equal:
            return value == condition.value;
        case AnimatorController::Comparison::NotEqual:
            return value != condition.value;
        case AnimatorController::Comparison::Below:
            return value < condition.value;
        case AnimatorController::Comparison::Above:
            return value > condition.value;
        }
        return false;
    });
}

// The two clips between which the value lies.
std::array<Animator::PlayingClip, 2> Animator::ClipsAt(const AnimatorController::State& state, float value)
{
    const std::vector<AnimatorController::Motion>& motions = state.motions;
    // The motions must be sorted by their values. With motions at 0, 2 and 5, a value of 3 lies
    // between 2 and 5 and gives weights of 2/3 and 1/3. Up to the first value both entries are the
    // same motion, and the weights still add up to 1.
    std::size_t upper = 0;
    while (upper + 1 < motions.size() && motions[upper].at < value)
        upper++;
    const std::size_t lower = upper == 0 ? 0 : upper - 1;
    const float weight = InverseLerp(motions[lower].at, motions[upper].at, value);
    return {{{&motions[lower], 1 - weight}, {&motions[upper], weight}}};
}

// Moves the clips of the state on and notes the calls that come due.
void Animator::Advance(Layer& layer, float seconds)
{
    const AnimatorController::State& state = *layer.state;
    if (state.motions.empty())
        return;
    const float value = state.parameter < 0 ? 0 : parameters[state.parameter];
    layer.clips = ClipsAt(state, value);

    // A clip that stands on the spot keeps its own time.
    const auto passesOf = [&](const AnimatorController::Motion& motion) {
        // The moving clips share one count of passes, which keeps their steps together while they
        // blend.
        return motion.at == 0 ? layer.seconds / motion.clip->Length() : layer.passes;
    };
    for (PlayingClip& clip : layer.clips) {
        clip.passes = passesOf(*clip.motion);
        // An event at 0 counts as due at 0 passes already, so a fresh state must begin before that
        // or would miss it.
        if (layer.isNew && clip.passes == 0)
            clip.passes = AnimationClip::Unplayed;
    }
    layer.isNew = false;

    // The distance that one pass covers in the present blend. Clips for 2 and 5 m/s, 1 s and 0.6 s
    // long, weighted 2/3 and 1/3, give 1.33 + 1 = 2.33 m; at 3 m/s that is about 1.29 passes a
    // second, so the steps match the ground.
    float metresPerPass = 0;
    for (const PlayingClip& clip : layer.clips)
        metresPerPass += clip.weight * std::abs(clip.motion->at) * clip.motion->clip->Length();
    layer.seconds += seconds;
    // Transitions and the end of a clip are judged by passes, so a state without a parameter needs
    // them too. Its motion must stand at 0, or they would not move.
    if (state.parameter < 0)
        layer.passes = passesOf(state.motions[0]);
    else if (metresPerPass > 0)
        layer.passes += seconds * std::abs(value) / metresPerPass;

    for (PlayingClip& clip : layer.clips) {
        // Keeps the new passes for Pose, even where the clip has no weight and its events are left
        // out.
        const double before = std::exchange(clip.passes, passesOf(*clip.motion));
        if (clip.weight == 0)
            continue;
        clip.motion->clip->ForEachEvent(before, clip.passes,
            [&](const ClipEvent& event) { dueEvents.push_back({&event, clip.weight * layer.weight}); });
    }
}

void Animator::Pose(Layer& layer, float seconds) const
{
    // Sample leaves joints alone that the clip does not move, so they need their rest pose first.
    fresh = rest;
    layer.clips[0].motion->clip->Sample(layer.clips[0].passes, layer.clips[0].motion->places, fresh);
    if (layer.clips[1].weight > 0) {
        second = rest;
        layer.clips[1].motion->clip->Sample(layer.clips[1].passes, layer.clips[1].motion->places, second);
        for (std::size_t i = 0; i < fresh.size(); i++)
            Mix(fresh[i], second[i], layer.clips[1].weight);
    }

    Fade& fade = layer.fade;
    // The first new pose is known just now, so the fade is measured here: the old pose minus the
    // new. Fading that difference out means the old clips need not play on, and a fade can begin
    // in the middle of another.
    if (std::exchange(fade.isNew, false) && fade.left > 0) {
        fade.difference.resize(fresh.size());
        for (std::size_t i = 0; i < fresh.size(); i++) {
            fade.difference[i] = {
                layer.pose[i].rotation * fresh[i].rotation.Inverse(), layer.pose[i].position - fresh[i].position};
        }
    }
    fade.left -= seconds;
    if (fade.left > 0) {
        const float part = fade.left / fade.seconds;
        // Eases in and out: at half time 0.5 of the difference is left, with a quarter of the time
        // left about 0.16.
        const float weight = part * part * (3 - 2 * part);
        for (std::size_t i = 0; i < fresh.size(); i++) {
            fresh[i].rotation = Lerp(Quaternion(), fade.difference[i].rotation, weight) * fresh[i].rotation;
            fresh[i].position += fade.difference[i].position * weight;
        }
    }
    // Hands the old buffer back for the next pose, which overwrites it.
    std::swap(layer.pose, fresh);
}

void Animator::Show()
{
    fresh = rest;
    for (const Layer& layer : layers) {
        // Later layers lie on top: at weight 1 one replaces what those before it gave to the
        // joints it covers.
        for (std::size_t i = 0; layer.shownWeight > 0 && i < fresh.size(); i++) {
            if (layer.covers[i])
                Mix(fresh[i], layer.pose[i], layer.shownWeight);
        }
    }
    const std::vector<AnimationClip::Joint>& moved = controller->Joints();
    for (std::size_t i = 0; i < joints.size(); i++) {
        SceneObject* joint = joints[i].Get();
        if (!joint)
            continue;
        // Joints that no clip turns or moves are left to others, and unchanged ones are not set
        // again.
        if (moved[i].isTurned && joint->LocalRotation() != fresh[i].rotation)
            joint->SetLocalRotation(fresh[i].rotation);
        if (moved[i].isMoved && joint->LocalPosition() != fresh[i].position)
            joint->SetLocalPosition(fresh[i].position);
    }
}

void Animator::CallEvents()
{
    // Taken out of the animator first, so the list outlives it if an operation destroys it.
    const std::vector<DueEvent> due = std::exchange(dueEvents, {});
    const Ref<Animator> self(this);
    for (const DueEvent& event : due) {
        eventWeight = event.weight;
        Object().Send(event.event->call, event.event->text);
        // No member may be touched once the animator is gone.
        if (!self)
            return;
    }
    eventWeight = 0;
}

void DescribeAnimator(Types& types)
{
    // Clips can call the operations by these names, such as Set with a text for SetByText.
    types.Add<Animator>("Animator")
        .Base<Component>()
        .Field("controller", &Animator::controller)
        .Field("speed", &Animator::speed)
        .Operation("Play", &Animator::PlayState)
        .Operation("Set", &Animator::SetByText);
}

} // namespace Engine
