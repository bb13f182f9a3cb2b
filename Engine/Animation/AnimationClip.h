#pragma once

#include "Engine/Base/Vectors.h"
#include "Engine/Objects/Resources.h"

#include <span>
#include <string>
#include <vector>

namespace Engine {

// Where a joint stands in its parent.
struct JointPose {
    Quaternion rotation;
    Vector3 position;
};

// A call that a clip makes on the object that plays it: the operation of that name, on every component there that has
// it. The text is its argument; an operation that takes none needs none.
struct ClipEvent {
    float at = 0; // Seconds.
    std::string call;
    std::string text;
};

// A motion of joints, read from a text of key poses (see ClipReader.cpp).
class AnimationClip final : public Asset {
public:
    struct Joint {
        std::string name;
        bool isTurned = false;
        bool isMoved = false;
    };

    float Length() const { return length; } // Seconds, above 0.
    bool Loops() const { return loops; }
    const std::vector<Joint>& Joints() const { return joints; }
    const std::vector<ClipEvent>& Events() const { return events; }

    // Writes the pose after so many passes: 0.5 is half way. Past its ends a clip that does not loop stands still. Each
    // of the joints has its place in the whole pose; what the clip does not move is left as it stands there.
    void Sample(double passes, std::span<const int> places, std::span<JointPose> pose) const;
    // Tells the events that lie between two moments, one for each pass, and leaves none out after a long frame. Only
    // forwards; begin with Unplayed.
    static constexpr double Unplayed = -1;
    template<class Function>
    void ForEachEvent(double passesBefore, double passes, Function function) const
    {
        for (const ClipEvent& event : events) {
            for (int due = TimesDue(event, passes) - TimesDue(event, passesBefore); due > 0; due--)
                function(event);
        }
    }

private:
    friend class ClipReader;

    // Since the first pass began.
    int TimesDue(const ClipEvent& event, double passes) const;

    float length = 1;
    bool loops = false;
    std::vector<Joint> joints;
    std::vector<ClipEvent> events;
    // Evenly spaced from the beginning to the end, both included, each with a pose for every joint.
    std::vector<JointPose> frames;
    int frameCount = 0;
};

} // namespace Engine
