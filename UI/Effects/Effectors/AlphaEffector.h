#pragma once

#include "UI/Effects/Effectors/Effector.h"
#include "UI/Effects/Effectors/RenderInfo.h"

namespace Halvern::Effects {

class AlphaEffector;

struct AlphaEffectorData final : EffectorDataFor<AlphaEffectorData, AlphaEffector> {
    float startAlpha = 0;
    float endAlpha = 1;
};

// Fades the object, see RenderInfo::Of. It never overshoots.
class AlphaEffector final : public EffectorWith<AlphaEffectorData> {
public:
    using EffectorWith::EffectorWith;

    // None, after an error is logged once, for an object that shows nothing.
    RenderInfo* Renderer();
    void Reset() override { Apply({}); }

private:
    void Apply(EffectorStep step) override;

    std::unique_ptr<RenderInfo> renderer;
    bool isResolved = false;
};

} // namespace Halvern::Effects
