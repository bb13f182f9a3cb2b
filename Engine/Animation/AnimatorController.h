#pragma once

#include "Engine/Animation/AnimationClip.h"

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// The plan by which an Animator moves a body: states in layers, and what leads from one to another. Read from a text;
// the members without a comment about the text are found when it is read.
class AnimatorController final : public Asset {
public:
    enum class Comparison { Equal, NotEqual, Below, Above };
    struct Condition {
        int parameter = 0;
        Comparison comparison = Comparison::Equal;
        float value = 0;
    };

    struct Transition {
        std::string to;
        // "Grounded", "not Grounded", "Punch = 2", "Speed > 0.1", joined with "and". Empty: always.
        std::string when;
        float after = 0;    // Passes of the state that must be over.
        float fade = 0.15f; // Seconds in which the old pose dies away.

        int target = 0;
        std::vector<Condition> conditions;
        bool hasTrigger = false;
    };

    // A clip of a state, and at which value of the state's parameter it stands alone.
    struct Motion {
        float at = 0;
        Ref<AnimationClip> clip;

        std::vector<int> places; // Of the clip's joints in the pose.
    };

    struct State {
        std::string name;
        Ref<AnimationClip> clip; // None: the layer leaves the pose alone.
        // In place of one clip: several, in order of "at", blended by a parameter that is a speed in metres per second.
        // They keep step with each other and as fast as the ground passes below; the one at 0 keeps its own time.
        std::string blendBy;
        std::vector<Motion> motions;
        std::vector<Transition> next;

        int parameter = -1;
    };

    struct Layer {
        std::string name;
        float weight = 1;                // At the start.
        float fade = 0.15f;              // Seconds in which a change of the weight shows.
        std::vector<std::string> joints; // These and all below them. Empty: the whole body.
        std::vector<State> states;       // Begins with the first.
        std::vector<Transition> anytime; // From every state, once each time when the condition comes true.

        int Find(std::string_view state) const; // -1 when there is none.
    };

    struct Parameter {
        std::string name;
        float value = 0; // At the start.
        bool isTrigger = false;
    };

    const std::vector<Parameter>& Parameters() const { return parameters; }
    int FindParameter(std::string_view name) const; // -1 when there is none.
    const std::vector<Layer>& Layers() const { return layers; }
    // Of all clips together.
    const std::vector<AnimationClip::Joint>& Joints() const { return joints; }

    // Logs once that someone asked for what is not there.
    void ReportMissing(std::string_view kind, std::string_view name) const;

private:
    friend class ControllerReader;

    std::vector<Parameter> parameters;
    std::vector<Layer> layers;
    std::vector<AnimationClip::Joint> joints;
    mutable std::set<std::string, std::less<>> reported;
};

} // namespace Engine
