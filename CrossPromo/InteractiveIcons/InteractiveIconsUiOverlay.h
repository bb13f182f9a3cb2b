#pragma once

#include "CrossPromo/InteractiveIcons/InteractiveIcon.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Engine/Objects/Component.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// Several icons of other games on a canvas, fetched together. The pictures lie below its object; one without an icon
// stays hidden.
class InteractiveIconsUiOverlay final : public Engine::Component, public Engine::IPointerClick {
public:
    std::vector<Engine::Ref<Engine::Picture>> icons;
    bool showIconsOnStart = false;
    bool overrideIconSizeInLayout = false;
    float iconSizeInMm = 15; // Of each side on the screen, where it overrides the layout.

    // The one that woke last; may be none.
    static InteractiveIconsUiOverlay* Instance();

    void ShowAll() { ToggleVisibility(true); } // As soon as there are icons.
    void HideAll() { ToggleVisibility(false); }
    void UnloadAll();
    void ToggleVisibility(bool visible) { isWanted = visible; }
    // Of the picture that shows the ad of this id; -1 when none does.
    int GetDisplayIndexForId(const std::string& id) const;

    void OnWake() override;
    void OnEnabled() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroyed() override { UnloadAll(); }
    void OnPointerClick(Engine::PointerEvent& event) override;

private:
    bool isWanted = false;
    std::vector<std::shared_ptr<InteractiveIcon>> ads; // One for each picture, or none at all; some may be missing.
};

} // namespace Halvern::CrossPromo
