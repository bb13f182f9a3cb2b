#pragma once

#include "Engine/Animation/AnimatorController.h"
#include "Engine/Base/Event.h"
#include "Engine/Objects/Component.h"

#include <array>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// Moves the joints below its object by the plan of its controller, each frame after the updates, seen or unseen. The
// clips' calls go to the components on its object, once the pose of the frame stands.
//
// Switched off it leaves the joints to others, and goes on from where they stand when it is switched on again.
class Animator final : public Component {
public:
    Ref<AnimatorController> controller;
    float speed = 1; // Of all states.

    // Names that the controller does not know are logged once and do nothing. A trigger stays set until a transition
    // uses it.
    void SetFloat(std::string_view parameter, float value) { Set(parameter, value); }
    void SetInteger(std::string_view parameter, int value) { Set(parameter, static_cast<float>(value)); }
    void SetBool(std::string_view parameter, bool value) { Set(parameter, value ? 1.0f : 0.0f); }
    void SetTrigger(std::string_view parameter) { Set(parameter, 1); }
    void ResetTrigger(std::string_view parameter) { Set(parameter, 0); }
    float GetFloat(std::string_view parameter) { return Get(parameter); }
    bool GetBool(std::string_view parameter) { return Get(parameter) != 0; }

    // For events that scenes and clips wire, as "Play" and "Set": "Speed = 2" sets a parameter, "HandsUp" a trigger.
    void PlayState(std::string state) { Play(state); }
    void SetByText(std::string text);

    // 0 to 1.
    void SetLayerWeight(int layer, float weight);
    float LayerWeight(int layer);

    // Without a layer: the first that has the state. One that is playing goes on; one that has ended begins anew.
    void Play(std::string_view state, int layer = -1);
    // Begins the state in any case. The old pose dies away within these seconds.
    void CrossFade(std::string_view state, float seconds, int layer = -1);
    // The state to which a layer fades counts already.
    bool IsPlaying(std::string_view state, int layer = 0);

    // Inside a call made by a clip: how much of its layer's pose the clip has, 0 to 1.
    float EventWeight() const { return eventWeight; }

    void OnWake() override { Prepare(); }
    void OnEnabled() override;
    void OnDisabled() override;

private:
    // What is left of an old pose while a new one takes over.
    struct Fade {
        std::vector<JointPose> difference;
        float seconds = 0;
        float left = 0;
        bool isNew = false; // The difference is not measured yet.
    };
    struct PlayingClip {
        const AnimatorController::Motion* motion = nullptr;
        float weight = 0;
        double passes = 0;
    };
    struct Layer {
        const AnimatorController::Layer* plan = nullptr;
        const AnimatorController::State* state = nullptr;
        double seconds = 0; // In this state.
        double passes = 0;  // Of its clip, or of the steps that its clips share.
        bool isNew = true;
        std::array<PlayingClip, 2> clips;
        float weight = 1;
        float shownWeight = 0;
        std::vector<JointPose> pose;
        std::vector<bool> covers;  // For each joint.
        std::vector<bool> isReady; // For each transition from every state: its condition was false since it was used.
        Fade fade;
    };
    struct DueEvent {
        const ClipEvent* event = nullptr;
        float weight = 0;
    };

    void Prepare();
    bool Covers(const AnimatorController::Layer& plan, const SceneObject& joint) const;
    void Set(std::string_view parameter, float value);
    float Get(std::string_view parameter);
    // Both none when there is no such state.
    std::pair<Layer*, const AnimatorController::State*> Find(std::string_view state, int layer);
    static void Enter(Layer& layer, const AnimatorController::State& state, float fadeSeconds);

    void Animate();
    void TakeOver();
    void TakeTransitions(Layer& layer);
    bool Holds(const AnimatorController::Transition& transition) const;
    void Advance(Layer& layer, float seconds);
    static std::array<PlayingClip, 2> ClipsAt(const AnimatorController::State& state, float value);
    void Pose(Layer& layer, float seconds) const;
    void Show();
    void CallEvents();

    std::vector<float> parameters;
    std::vector<Layer> layers;
    std::vector<Ref<SceneObject>> joints;
    std::vector<JointPose> rest;
    std::vector<DueEvent> dueEvents;
    Subscription animating;
    float eventWeight = 0;
    bool isPrepared = false;
    bool wasOff = false;
};

} // namespace Engine
