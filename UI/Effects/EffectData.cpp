/*
 * Registers the fields of effect data by name, so that readers of authored files can fill them,
 * and gives effector lists a copy that shares no records. A shared container comes from a .json
 * file: the loader set here reads the file's fields straight into the container's data.
 */
#include "UI/Effects/EffectData.h"

#include "Engine/Objects/SceneReader.h"
#include "Engine/Types/Types.h"

#include <utility>

namespace Halvern::Effects {
namespace {

std::unique_ptr<EffectDataContainer> ReadContainer(const std::string& path, const std::string& content)
{
    auto container = std::make_unique<EffectDataContainer>();
    // A failed read gives null, so a half-filled container is dropped rather than handed on.
    return Engine::SceneReader::ReadAsset(path, content, container->data) ? std::move(container) : nullptr;
}

} // namespace

EffectorDataList& EffectorDataList::operator=(const EffectorDataList& other)
{
    // The copies are gathered in a list of their own first. So assigning a list to itself works,
    // and a Copy that throws leaves the old records in place. Null records stay as null entries.
    std::vector<std::shared_ptr<EffectorData>> copies;
    for (const auto& record : other.effectorData)
        copies.push_back(record ? record->Copy() : nullptr);
    effectorData = std::move(copies);
    return *this;
}

void DescribeEffectData(Engine::Types& types)
{
    types.AddEnumeration<BehaviourType>("Halvern.Effects.BehaviourType",
        {{"Play", BehaviourType::Play}, {"PlayReverse", BehaviourType::PlayReverse}, {"Wait", BehaviourType::Wait},
            {"Loop", BehaviourType::Loop}});
    types.Add<BehaviourData>("Halvern.Effects.BehaviourData")
        .Field("behaviour", &BehaviourData::behaviour)
        .Field("lifetimeStart", &BehaviourData::lifetimeStart)
        .Field("lifetimeEnd", &BehaviourData::lifetimeEnd)
        .Field("loopCount", &BehaviourData::loopCount);
    types.Add<EffectData>("Halvern.Effects.EffectData")
        .Field("mainEffectCurve", &EffectData::mainEffectCurve)
        .Field("ignoreTimeScale", &EffectData::ignoreTimeScale)
        .Field("durationTime", &EffectData::durationTime)
        .Field("reverseDurationTimeEqual", &EffectData::reverseDurationTimeEqual)
        .Field("reverseDurationTime", &EffectData::reverseDurationTime)
        .Field("effectorData", &EffectData::effectorData)
        .Field("behaviour", &EffectData::behaviour);
    types.Add<EffectDataContainer>("Halvern.Effects.EffectDataContainer");
    Engine::Resources::SetLoader<EffectDataContainer>({".json"}, ReadContainer);
}

} // namespace Halvern::Effects
