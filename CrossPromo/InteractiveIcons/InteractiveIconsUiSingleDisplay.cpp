/*
 * Shows one icon ad at a time and replaces it after a tap. Displays that load at start wait in a
 * list shared by the world, and whichever of them updates first once icons are available serves
 * them all. NextAd then fetches the ad, and OnUpdate reveals it when its texture arrives. Hide
 * overrides all of this until Show is called.
 */
#include "CrossPromo/InteractiveIcons/InteractiveIconsUiSingleDisplay.h"

#include "Core/Services/Core.h"
#include "CrossPromo/CrossPromoService.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Halvern::CrossPromo {
namespace {

// Those that wait for the first icon.
struct InitQueue {
    std::vector<Engine::Ref<InteractiveIconsUiSingleDisplay>> displays;

    static InitQueue& Current() { return Engine::World::Current().Room<InitQueue>(); }
};

} // namespace

void InteractiveIconsUiSingleDisplay::OnStart()
{
    ChangeVisibility(false);
    if (loadAdAtStart)
        InitQueue::Current().displays.emplace_back(this);
}

void InteractiveIconsUiSingleDisplay::LoadWaiting()
{
    auto* service = Core::GetService<CrossPromoService>();
    auto& waiting = InitQueue::Current().displays;
    if (waiting.empty() || !service || !service->IsAdAvailable<InteractiveIcon>())
        return;
    // Taken out of the shared list first, because NextAd raises events and a handler could add
    // another display while the list is walked.
    auto displays = std::exchange(waiting, {});
    // Has to come before the sort, which reads the priority through each reference.
    std::erase_if(displays, [](const auto& display) { return !display; });
    // Equal priorities keep the order in which they started: 2, 1, 1 becomes the two 1s as they
    // came, then the 2.
    std::ranges::stable_sort(displays, {}, [](const auto& display) { return display->priority; });
    for (const auto& display : displays) {
        if (display)
            display->NextAd();
    }
}

void InteractiveIconsUiSingleDisplay::OnUpdate()
{
    LoadWaiting();
    Engine::Texture* texture = ad ? ad->Tex() : nullptr;
    if (!texture)
        return;
    if (image)
        image->texture = texture;
    // Clears the flag as it reads it, so Shown is raised once for each loaded ad and not on every
    // update.
    if (std::exchange(isLoading, false))
        ChangeVisibility(true);
}

void InteractiveIconsUiSingleDisplay::NextAd()
{
    auto* service = Core::GetService<CrossPromoService>();
    // The new ad is requested while the old one still exists. The controller holds a game until
    // its icon is unloaded, so it does not choose the same game again.
    const auto old = std::exchange(ad, service ? service->GetAd<InteractiveIcon>() : nullptr);
    if (image)
        image->texture = nullptr;
    if (old)
        old->Destroy();
    ChangeVisibility(false);
    isLoading = ad != nullptr;
    if (ad)
        ad->Show();
}

void InteractiveIconsUiSingleDisplay::OnPointerClick(Engine::PointerEvent& /*event*/)
{
    if (ad)
        ad->Click();
    NextAd();
}

void InteractiveIconsUiSingleDisplay::Show()
{
    // Must be cleared before either branch, since ChangeVisibility would otherwise still hide the
    // display.
    forceHide = false;
    if (ad && ad->IsVisible())
        ChangeVisibility(true);
    else
        NextAd();
}

void InteractiveIconsUiSingleDisplay::Hide()
{
    forceHide = true;
    ChangeVisibility(false);
}

void InteractiveIconsUiSingleDisplay::Unload()
{
    const auto old = std::exchange(ad, nullptr);
    if (!old)
        return;
    old->Destroy();
    ChangeVisibility(false);
}

void InteractiveIconsUiSingleDisplay::ChangeVisibility(bool visible)
{
    // A ban by Hide wins over any request to show. One of the two events is raised on each call,
    // even when nothing changes, so hiding a hidden display raises Hidden again.
    isVisible = visible && !forceHide;
    if (canvasGroup) {
        canvasGroup->opacity = isVisible ? 1 : 0;
        canvasGroup->isInteractable = canvasGroup->blocksPointer = isVisible;
    }
    (isVisible ? shown : hidden).Raise();
}

void DescribeInteractiveIconsUiSingleDisplay(Engine::Types& types)
{
    using Display = InteractiveIconsUiSingleDisplay;
    types.Add<Display>("Halvern.CrossPromo.InteractiveIconsUiSingleDisplay")
        .Base<Engine::Component>()
        .Field("loadAdAtStart", &Display::loadAdAtStart)
        .Field("priority", &Display::priority)
        .Field("image", &Display::image)
        .Field("canvasGroup", &Display::canvasGroup)
        .Operation("Show", &Display::Show)
        .Operation("Hide", &Display::Hide)
        .Operation("NextAd", &Display::NextAd);
}

} // namespace Halvern::CrossPromo
