#include "Engine/Animation/AnimationClip.h"
#include "Engine/Animation/Joints.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/SceneReader.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <map>
#include <memory>

// The text of a clip:
//
//     { "length": 1, "loops": true, "mirrored": true, "body": "Characters/Joints",
//       "poses": [
//         { "at": 0.2, "ease": "Linear", "turn": { "Head": [10, 0, 0] }, "place": { "LeftFoot": [0, 0.1, 0] } } ],
//       "events": [ { "at": 0.2, "call": "OnFootstep", "text": "" } ] }
//
// A pose names only the joints that matter at its moment; between their poses they move on smooth curves. "turn" holds
// Euler angles, "place" metres, both in the parent of the joint.
//
// With a "body", a template that holds nothing but joints, hands and feet can be placed too: the two joints above them
// bend so that they reach, and their "place" and "turn" count in the space of the whole body. So a foot can stand still
// while the body moves on.
//
// In a "mirrored" clip everything happens again half a pass later with left and right exchanged. The text
// { "mirrorOf": "Animations/Jab" } is that clip with left and right exchanged.
namespace Engine {

// How a joint comes to a pose from the one before.
enum class PoseEase {
    Curve, // Passes through.
    Linear,
    EaseIn,    // From rest, to arrive at full speed: a blow.
    EaseOut,   // Comes to rest: a landing.
    EaseInOut, // From rest to rest.
};

struct KeyPose {
    float at = 0;
    PoseEase ease = PoseEase::Curve;
    std::map<std::string, Vector3> turn;
    std::map<std::string, Vector3> place;
};

struct ClipText {
    float length = 1;
    bool loops = false;
    bool mirrored = false;
    std::string mirrorOf;
    std::string body;
    std::vector<KeyPose> poses;
    std::vector<ClipEvent> events;
};

namespace {

constexpr float FramesPerSecond = 60;
constexpr float LongestSeconds = 600;

// One value of one joint over time.
class Track {
public:
    void Add(float at, PoseEase ease, Vector3 value) { keys.push_back({at, ease, value}); }
    bool IsEmpty() const { return keys.empty(); }

    // Once, when all keys are there. A loop has them again before and after itself, so that its ends meet smoothly.
    void Finish(float length, bool loops)
    {
        std::stable_sort(keys.begin(), keys.end(), [](const Key& a, const Key& b) { return a.at < b.at; });
        if (!loops)
            return;
        const std::vector<Key> once = std::move(keys);
        keys.clear();
        for (const float shift : {-length, 0.0f, length}) {
            for (const Key& key : once)
                keys.push_back({key.at + shift, key.ease, key.value});
        }
    }

    // Zero without keys.
    Vector3 Evaluate(float time) const
    {
        if (keys.empty())
            return {};
        const auto next = std::find_if(keys.begin(), keys.end(), [&](const Key& key) { return key.at > time; });
        if (next == keys.begin())
            return keys.front().value;
        if (next == keys.end())
            return keys.back().value;
        const std::size_t i = static_cast<std::size_t>(next - keys.begin()) - 1;
        const float span = keys[i + 1].at - keys[i].at;
        const float t = (time - keys[i].at) / span;
        const auto [leaving, arriving] = Tangents(i);
        // Cubic Hermite.
        return keys[i].value * ((1 + 2 * t) * (1 - t) * (1 - t)) + leaving * (span * t * (1 - t) * (1 - t))
            + keys[i + 1].value * (t * t * (3 - 2 * t)) + arriving * (span * t * t * (t - 1));
    }

private:
    struct Key {
        float at;
        PoseEase ease;
        Vector3 value;
    };

    Vector3 Slope(std::size_t i) const
    {
        return (keys[i + 1].value - keys[i].value) / std::max(keys[i + 1].at - keys[i].at, 1e-4f);
    }

    // The speeds at both ends of the way from key i to the next.
    std::pair<Vector3, Vector3> Tangents(std::size_t i) const
    {
        const Vector3 slope = Slope(i);
        switch (keys[i + 1].ease) {
        case PoseEase::Linear:
            return {slope, slope};
        case PoseEase::EaseIn:
            return {{}, slope * 2};
        case PoseEase::EaseOut:
            return {slope * 2, {}};
        case PoseEase::EaseInOut:
            return {};
        case PoseEase::Curve:
            break;
        }
        return {Passing(i), Passing(i + 1)};
    }

    // The speed at which a curve passes its key: that of a neighbour that is no curve, else between both slopes, and
    // none where the value turns back, so that nothing overshoots.
    Vector3 Passing(std::size_t i) const
    {
        if (i == 0 || i + 1 == keys.size())
            return {};
        if (keys[i].ease != PoseEase::Curve)
            return Tangents(i - 1).second;
        if (keys[i + 1].ease != PoseEase::Curve)
            return Tangents(i).first;
        const Vector3 before = Slope(i - 1);
        const Vector3 after = Slope(i);
        const auto between = [](float a, float b) { return a * b <= 0 ? 0 : 2 * a * b / (a + b); };
        return {between(before.x, after.x), between(before.y, after.y), between(before.z, after.z)};
    }

    std::vector<Key> keys;
};

KeyPose Mirrored(const KeyPose& pose)
{
    KeyPose other{.at = pose.at, .ease = pose.ease};
    for (const auto& [joint, degrees] : pose.turn)
        other.turn[OtherSide(joint)] = {degrees.x, -degrees.y, -degrees.z};
    for (const auto& [joint, metres] : pose.place)
        other.place[OtherSide(joint)] = {-metres.x, metres.y, metres.z};
    return other;
}

// Without poses when the original cannot be read.
ClipText ReadMirrored(const std::string& path)
{
    ClipText text;
    if (const auto content = Resources::Read(path, {".json"}))
        SceneReader::ReadAsset(path, *content, text);
    for (KeyPose& pose : text.poses)
        pose = Mirrored(pose);
    return text;
}

} // namespace

class ClipReader {
public:
    static std::unique_ptr<AnimationClip> Read(const std::string& path, const std::string& content)
    {
        ClipText text;
        if (!SceneReader::ReadAsset(path, content, text))
            return nullptr;
        if (!text.mirrorOf.empty())
            text = ReadMirrored(text.mirrorOf);
        if (text.length <= 0 || text.length > LongestSeconds || text.poses.empty()) {
            PlainLog::Error(path + ".json: a clip needs a pose and a length of at most ten minutes.");
            return nullptr;
        }
        ClipReader reader(path, text);
        return reader.Build();
    }

private:
    struct JointTracks {
        Track turn;
        Track place;
        SceneObject* object = nullptr; // In the body.
        bool isLimb = false;           // Reaches its place by bending what is above it.
        JointPose rest;
    };

    ClipReader(const std::string& path, const ClipText& text)
        : path(path)
        , text(text)
        , clip(std::make_unique<AnimationClip>())
    {
    }

    std::unique_ptr<AnimationClip> Build()
    {
        clip->length = text.length;
        clip->loops = text.loops;
        clip->events = text.events;
        for (const KeyPose& pose : text.poses)
            AddPose(pose, pose.at);
        if (text.mirrored)
            Mirror();
        if (!text.body.empty() && !FindBody())
            return nullptr;
        for (auto& [name, tracks] : joints) {
            tracks.turn.Finish(text.length, text.loops);
            tracks.place.Finish(text.length, text.loops);
            clip->joints.push_back({name, body || !tracks.turn.IsEmpty(), !tracks.isLimb && !tracks.place.IsEmpty()});
        }
        clip->frameCount = std::max(2, static_cast<int>(std::ceil(text.length * FramesPerSecond)) + 1);
        clip->frames.reserve(static_cast<std::size_t>(clip->frameCount) * joints.size());
        for (int frame = 0; frame < clip->frameCount; frame++)
            AddFrame(text.length * static_cast<float>(frame) / static_cast<float>(clip->frameCount - 1));
        for (auto& [name, tracks] : joints) {
            if (tracks.object)
                Put(*tracks.object, tracks.rest);
        }
        return std::move(clip);
    }

    void AddPose(const KeyPose& pose, float at)
    {
        for (const auto& [joint, degrees] : pose.turn)
            joints[joint].turn.Add(at, pose.ease, degrees);
        for (const auto& [joint, metres] : pose.place)
            joints[joint].place.Add(at, pose.ease, metres);
    }

    void Mirror()
    {
        for (const KeyPose& pose : text.poses)
            AddPose(Mirrored(pose), std::fmod(pose.at + text.length / 2, text.length));
        for (const ClipEvent& event : text.events)
            clip->events.push_back({std::fmod(event.at + text.length / 2, text.length), event.call, event.text});
    }

    // The template's own joints serve as the model to bend; they are put back afterwards.
    bool FindBody()
    {
        body = Resources::Load<SceneObject>(text.body);
        if (!body)
            return false;
        std::vector<SceneObject*> bent;
        for (auto& [name, tracks] : joints) {
            tracks.object = FindJoint(*body, name);
            if (!tracks.object) {
                PlainLog::Error(path + ".json: \"" + text.body + "\" has no joint \"" + name + "\".");
                return false;
            }
            SceneObject* above = tracks.object->Parent();
            tracks.isLimb = !tracks.place.IsEmpty() && above && above->Parent() && above->Parent()->Parent();
            if (tracks.isLimb)
                bent.insert(bent.end(), {above, above->Parent()});
        }
        for (SceneObject* joint : bent)
            joints[joint->Name()].object = joint;
        for (auto& [name, tracks] : joints)
            tracks.rest = {tracks.object->LocalRotation(), tracks.object->LocalPosition()};
        return true;
    }

    static void Put(SceneObject& joint, const JointPose& pose)
    {
        joint.SetLocalRotation(pose.rotation);
        joint.SetLocalPosition(pose.position);
    }

    void AddFrame(float time)
    {
        const auto turnOf = [&](const JointTracks& tracks) { return Quaternion::Euler(tracks.turn.Evaluate(time)); };
        for (const auto& [name, tracks] : joints) {
            if (!tracks.object)
                continue;
            JointPose pose = tracks.rest;
            if (!tracks.isLimb && !tracks.turn.IsEmpty())
                pose.rotation = turnOf(tracks);
            if (!tracks.isLimb && !tracks.place.IsEmpty())
                pose.position = tracks.place.Evaluate(time);
            Put(*tracks.object, pose);
        }
        for (const auto& [name, tracks] : joints) {
            if (!tracks.isLimb)
                continue;
            Reach(*tracks.object, body->ToWorld(tracks.place.Evaluate(time)));
            if (!tracks.turn.IsEmpty())
                tracks.object->SetRotation(body->Rotation() * turnOf(tracks));
        }
        for (const auto& [name, tracks] : joints) {
            JointPose& pose = clip->frames.emplace_back();
            if (tracks.object)
                pose = {tracks.object->LocalRotation(), tracks.object->LocalPosition()};
            else
                pose = {turnOf(tracks), tracks.place.Evaluate(time)};
        }
    }

    const std::string& path;
    const ClipText& text;
    std::unique_ptr<AnimationClip> clip;
    std::map<std::string, JointTracks> joints;
    SceneObject* body = nullptr;
};

void DescribeClip(Types& types)
{
    types.AddEnumeration<PoseEase>("PoseEase",
        {{"Curve", PoseEase::Curve}, {"Linear", PoseEase::Linear}, {"EaseIn", PoseEase::EaseIn},
            {"EaseOut", PoseEase::EaseOut}, {"EaseInOut", PoseEase::EaseInOut}});
    types.Add<KeyPose>("KeyPose")
        .Field("at", &KeyPose::at)
        .Field("ease", &KeyPose::ease)
        .Field("turn", &KeyPose::turn)
        .Field("place", &KeyPose::place);
    types.Add<ClipEvent>("ClipEvent")
        .Field("at", &ClipEvent::at)
        .Field("call", &ClipEvent::call)
        .Field("text", &ClipEvent::text);
    types.Add<ClipText>("ClipText")
        .Field("length", &ClipText::length)
        .Field("loops", &ClipText::loops)
        .Field("mirrored", &ClipText::mirrored)
        .Field("mirrorOf", &ClipText::mirrorOf)
        .Field("body", &ClipText::body)
        .Field("poses", &ClipText::poses)
        .Field("events", &ClipText::events);
    types.Add<AnimationClip>("AnimationClip");
    Resources::SetLoader<AnimationClip>({".json"}, ClipReader::Read);
}

} // namespace Engine
