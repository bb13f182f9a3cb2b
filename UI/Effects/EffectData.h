#pragma once

#include "Engine/Objects/Resources.h"
#include "UI/Effects/Effectors/Effector.h"

#include <memory>
#include <vector>

namespace Halvern::Effects {

enum class BehaviourType {
    Play,
    PlayReverse,
    Wait,
    Loop, // The whole effect begins anew at its end.
};

// A stretch of an effect's time line, which runs from 0 to 1.
struct BehaviourData {
    BehaviourType behaviour = BehaviourType::Play;
    float lifetimeStart = 0;
    float lifetimeEnd = 1;
    int loopCount = 0; // Passes of a loop; 0 for no end.
};

// A list whose copy has records of its own.
struct EffectorDataList {
    std::vector<std::shared_ptr<EffectorData>> effectorData;

    EffectorDataList() = default;
    EffectorDataList(const EffectorDataList& other) { *this = other; }
    EffectorDataList& operator=(const EffectorDataList& other);
};

// What an effect does, and how fast.
struct EffectData : EffectorDataList {
    Engine::Curve mainEffectCurve{{{0, 0, 0, 0}, {1, 1, 2, 2}}}; // The square of the time.
    bool ignoreTimeScale = true;
    float durationTime = 1; // Seconds. These three count for an effect without overrideDataTime.
    bool reverseDurationTimeEqual = true;
    float reverseDurationTime = 1;
    std::vector<BehaviourData> behaviour; // None: one Play from start to end. Transitions always take that.
};

// Effect data that several effects share: a file that holds its fields.
class EffectDataContainer final : public Engine::Asset {
public:
    EffectData data;
};

} // namespace Halvern::Effects
