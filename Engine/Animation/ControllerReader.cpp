/*
 * Turns the JSON text of an animator controller into an AnimatorController in which names have
 * become indexes. SceneReader fills a ControllerText through the fields that DescribeController
 * registers; Read then lists the parameters and finishes one layer after another. The parameters
 * must be listed before the first layer is finished, because blends and conditions look them up. A
 * name that is not found is logged and given a substitute, so the rest of the controller still
 * loads.
 */
#include "Engine/Animation/AnimatorController.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/SceneReader.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <memory>
#include <sstream>

namespace Engine {

struct ControllerText {
    std::map<std::string, float> parameters; // With their first values; 1 is true.
    std::vector<std::string> triggers;
    std::vector<AnimatorController::Layer> layers;
};

class ControllerReader {
public:
    static std::unique_ptr<AnimatorController> Read(const std::string& path, const std::string& content)
    {
        ControllerText text;
        if (!SceneReader::ReadAsset(path, content, text))
            return nullptr;
        ControllerReader reader(path);
        // These two loops fix the indexes: plain parameters come first, sorted by name as the map
        // holds them, then the triggers in the order of the file.
        for (const auto& [name, value] : text.parameters)
            reader.controller->parameters.push_back({name, value, false});
        for (const std::string& name : text.triggers)
            reader.controller->parameters.push_back({name, 0, true});
        for (AnimatorController::Layer& layer : text.layers)
            reader.Finish(layer);
        // Transitions hold the index of their target, not a pointer, so they survive this move.
        reader.controller->layers = std::move(text.layers);
        // A plain return would try to copy the member, which a unique_ptr does not allow.
        return std::move(reader.controller);
    }

private:
    explicit ControllerReader(const std::string& path)
        : path(path)
    {
    }

    void Finish(AnimatorController::Layer& layer)
    {
        // State 0 must exist, since a transition with an unknown target falls back to it.
        if (layer.states.empty())
            layer.states.emplace_back();
        for (AnimatorController::State& state : layer.states) {
            if (!state.blendBy.empty())
                state.parameter = FindParameter(state.blendBy);
            // A clip of the state's own replaces the motions it lists, so the loop below has only
            // motions to deal with.
            if (state.clip)
                state.motions = {{0, state.clip, {}}};
            // This must come before the loop below, which reads the joints of each motion's clip.
            std::erase_if(state.motions, [](const AnimatorController::Motion& motion) { return !motion.clip; });
            for (AnimatorController::Motion& motion : state.motions) {
                // The places run parallel to the clip's joints: entry i tells where joint i stands
                // in the controller's list.
                for (const AnimationClip::Joint& joint : motion.clip->Joints())
                    motion.places.push_back(PlaceOf(joint));
            }
            for (AnimatorController::Transition& transition : state.next)
                Finish(transition, layer);
        }
        for (AnimatorController::Transition& transition : layer.anytime)
            Finish(transition, layer);
    }

    // Resolves the target, then splits the condition text at each "and". In "speed > 0.5 and not
    // grounded" the first three words make one condition, and the two left over after the loop
    // make the second. Words are parted by blanks alone, so "speed>0.5" would be taken for the
    // name of a parameter. Empty text adds no condition.
    void Finish(AnimatorController::Transition& transition, const AnimatorController::Layer& layer)
    {
        transition.target = layer.Find(transition.to);
        if (transition.target < 0) {
            PlainLog::Error(path + ".json: the layer \"" + layer.name + "\" has no state \"" + transition.to + "\".");
            transition.target = 0;
        }
        std::istringstream text(transition.when);
        std::vector<std::string> words;
        for (std::string word; text >> word;) {
            if (word != "and") {
                words.push_back(word);
                continue;
            }
            AddCondition(transition, words);
            words.clear();
        }
        if (!words.empty())
            AddCondition(transition, words);
    }

    // Takes "name" (not 0), "not name" (0) or "name comparison number". Any other group of words
    // is logged and left out, while the transition keeps its other conditions.
    void AddCondition(AnimatorController::Transition& transition, const std::vector<std::string>& words)
    {
        using enum AnimatorController::Comparison;
        static const std::map<std::string, AnimatorController::Comparison> comparisons{
            {"=", Equal}, {"!=", NotEqual}, {"<", Below}, {">", Above}};
        AnimatorController::Condition condition;
        if (words.size() == 1) {
            condition = {FindParameter(words[0]), NotEqual, 0};
        } else if (words.size() == 2 && words[0] == "not") {
            condition = {FindParameter(words[1]), Equal, 0};
        } else if (words.size() == 3 && comparisons.contains(words[1])) {
            condition = {FindParameter(words[0]), comparisons.at(words[1]), std::strtof(words[2].c_str(), nullptr)};
        } else {
            PlainLog::Error(path + ".json: the condition \"" + transition.when + "\" cannot be understood.");
            return;
        }
        transition.conditions.push_back(condition);
        transition.hasTrigger |= controller->parameters[static_cast<std::size_t>(condition.parameter)].isTrigger;
    }

    // An unknown one is reported, and added so that the rest works.
    int FindParameter(const std::string& name)
    {
        const int found = controller->FindParameter(name);
        if (found >= 0)
            return found;
        PlainLog::Error(path + ".json: there is no parameter \"" + name + "\".");
        controller->parameters.push_back({name, 0, false});
        // Appending keeps the indexes that were handed out earlier valid.
        return static_cast<int>(controller->parameters.size()) - 1;
    }

    // Merges the joints of all clips into one list by name. The flags add up: a joint that one
    // clip turns and another moves ends up with both set.
    int PlaceOf(const AnimationClip::Joint& joint)
    {
        auto& joints = controller->joints;
        auto found =
            std::find_if(joints.begin(), joints.end(), [&](const auto& own) { return own.name == joint.name; });
        if (found == joints.end())
            found = joints.insert(found, {joint.name});
        found->isTurned |= joint.isTurned;
        found->isMoved |= joint.isMoved;
        return static_cast<int>(found - joints.begin());
    }

    // A reference, so the reader may not outlive the path that Read was given.
    const std::string& path;
    std::unique_ptr<AnimatorController> controller = std::make_unique<AnimatorController>();
};

void DescribeController(Types& types)
{
    using Controller = AnimatorController;
    // Only what a file may say is registered here. Targets, conditions and places are worked out
    // by ControllerReader.
    types.Add<Controller::Transition>("AnimatorTransition")
        .Field("to", &Controller::Transition::to)
        .Field("when", &Controller::Transition::when)
        .Field("after", &Controller::Transition::after)
        .Field("fade", &Controller::Transition::fade);
    types.Add<Controller::Motion>("AnimatorMotion")
        .Field("at", &Controller::Motion::at)
        .Field("clip", &Controller::Motion::clip);
    types.Add<Controller::State>("AnimatorState")
        .Field("name", &Controller::State::name)
        .Field("clip", &Controller::State::clip)
        .Field("blendBy", &Controller::State::blendBy)
        .Field("motions", &Controller::State::motions)
        .Field("next", &Controller::State::next);
    types.Add<Controller::Layer>("AnimatorLayer")
        .Field("name", &Controller::Layer::name)
        .Field("weight", &Controller::Layer::weight)
        .Field("fade", &Controller::Layer::fade)
        .Field("joints", &Controller::Layer::joints)
        .Field("states", &Controller::Layer::states)
        .Field("anytime", &Controller::Layer::anytime);
    types.Add<ControllerText>("ControllerText")
        .Field("parameters", &ControllerText::parameters)
        .Field("triggers", &ControllerText::triggers)
        .Field("layers", &ControllerText::layers);
    types.Add<Controller>("AnimatorController");
    Resources::SetLoader<Controller>({".json"}, ControllerReader::Read);
}

} // namespace Engine
