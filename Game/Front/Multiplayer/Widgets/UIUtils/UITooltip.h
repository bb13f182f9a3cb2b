#pragma once

#include "Engine/Canvas/PointerEvents.h"
#include "Game/Base/Names.h"

#include <string>

namespace SaltmireStudio::UIUtils {

// Tells what a thing is while the pointer rests on it.
class UITooltip final : public Component, public Engine::IPointerEnter, public Engine::IPointerExit {
public:
    // Must not block the pointer. Its first label gets the text.
    Ref<SceneObject> tooltipTemplate;
    float _delay = 0.5f; // Seconds of game time.
    std::string text;

    bool Active() const { return _currentTooltipGO && _currentTooltipGO->IsActive(); }
    void CreateTooltip();
    // Also one that is yet to come.
    void Destroy();

    void OnEnabled() override { Destroy(); }
    void OnDisabled() override { Destroy(); }
    void OnPointerEnter(PointerEvent&) override { CallLater(&UITooltip::CreateTooltip, _delay); }
    void OnPointerExit(PointerEvent&) override { Destroy(); }

private:
    Ref<SceneObject> _currentTooltipGO;
};

} // namespace SaltmireStudio::UIUtils
