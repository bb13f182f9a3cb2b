#pragma once

#include "CrossPromo/InteractiveIcons/InteractiveIcon.h"
#include "Engine/Canvas/CanvasGroup.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Engine/Objects/Component.h"

#include <memory>

namespace Halvern::CrossPromo {

// One icon of another game on a canvas. A tap opens the game's page, and brings the next icon.
class InteractiveIconsUiSingleDisplay final : public Engine::Component, public Engine::IPointerClick {
public:
    bool loadAdAtStart = true;
    int priority = 1; // Of several that start together, the lowest gets the first icon.
    Engine::Ref<Engine::Picture> image;
    Engine::Ref<Engine::CanvasGroup> canvasGroup;

    Engine::Event<>& Shown() { return shown; }
    Engine::Event<>& Hidden() { return hidden; }
    bool IsVisible() const { return isVisible; }

    void Show();
    void Hide(); // Until Show.
    void NextAd();
    void Unload();

    void OnStart() override;
    void OnUpdate() override;
    void OnDestroyed() override { Unload(); }
    void OnPointerClick(Engine::PointerEvent& event) override;

private:
    void ChangeVisibility(bool visible);
    static void LoadWaiting();

    std::shared_ptr<InteractiveIcon> ad; // May be none.
    bool isLoading = false;              // It appears as soon as its picture is there.
    bool forceHide = false;
    bool isVisible = false;
    Engine::Event<> shown;
    Engine::Event<> hidden;
};

} // namespace Halvern::CrossPromo
