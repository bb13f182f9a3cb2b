/*
 * Fills a set of pictures with icon ads, matched by index: ad 0 belongs to picture 0, and so on.
 * ShowAll and HideAll only set a wish; OnUpdate acts on it, fetching the ads once they are
 * available and handing their textures to the pictures on each update. Hiding keeps the ads for
 * the next ShowAll, while UnloadAll destroys them, so that later icons are fetched anew.
 */
#include "CrossPromo/InteractiveIcons/InteractiveIconsUiOverlay.h"

#include "Core/Services/Core.h"
#include "CrossPromo/CrossPromoService.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Display/Display.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

namespace Halvern::CrossPromo {
namespace {

struct Latest {
    Engine::Ref<InteractiveIconsUiOverlay> overlay;
};

} // namespace

InteractiveIconsUiOverlay* InteractiveIconsUiOverlay::Instance()
{
    return Engine::World::Current().Room<Latest>().overlay.Get();
}

void InteractiveIconsUiOverlay::OnWake()
{
    Engine::World::Current().Room<Latest>().overlay = this;
}

void InteractiveIconsUiOverlay::OnEnabled()
{
    const auto* canvas = Engine::Canvas::Of(Object());
    if (!overrideIconSizeInLayout || !canvas)
        return;
    constexpr float millimetresInAnInch = 25.4f;
    // Millimetres become pixels here, and the canvas scale then turns pixels into layout units. At
    // 254 dots per inch, 15 mm are 150 pixels; on a canvas of scale 2 that is a side of 75.
    const float pixels = Engine::Display::Screen().dotsPerInch * iconSizeInMm / millimetresInAnInch;
    for (const auto& icon : icons) {
        if (!icon)
            continue;
        auto* rect = icon->Object().GetComponent<Engine::LayoutRect>();
        (rect ? *rect : icon->Object().AddComponent<Engine::LayoutRect>())
            .SetSize(Engine::Vector2::One() * (pixels / canvas->Scale()));
    }
}

void InteractiveIconsUiOverlay::OnStart()
{
    if (showIconsOnStart)
        ShowAll();
}

void InteractiveIconsUiOverlay::UnloadAll()
{
    // The wish goes first, or the next OnUpdate would find no ads and fetch new ones at once.
    HideAll();
    // The member is emptied before the first Destroy, so code that runs during it no longer finds
    // these ads here.
    for (const auto& ad : std::exchange(ads, {})) {
        if (ad)
            ad->Destroy();
    }
}

int InteractiveIconsUiOverlay::GetDisplayIndexForId(const std::string& id) const
{
    for (std::size_t i = 0; i < ads.size(); i++) {
        if (ads[i] && ads[i]->Identifier() == id)
            return static_cast<int>(i);
    }
    return -1;
}

void InteractiveIconsUiOverlay::OnUpdate()
{
    // The service is looked up only while icons are wanted and none are held, so a null service
    // also means that there is nothing to fetch.
    auto* service = isWanted && ads.empty() ? Core::GetService<CrossPromoService>() : nullptr;
    if (service && service->IsAdAvailable<InteractiveIcon>()) {
        ads = service->GetAdsInBulk<InteractiveIcon>(static_cast<int>(icons.size()));
        for (const auto& ad : ads) {
            if (ad)
                ad->Show();
        }
    }
    for (std::size_t i = 0; i < icons.size(); i++) {
        // Null while hidden, without an ad at this index, or until the ad has a texture; each case
        // switches the picture off below.
        Engine::Texture* texture = isWanted && i < ads.size() && ads[i] ? ads[i]->Tex() : nullptr;
        if (!icons[i])
            continue;
        icons[i]->SetEnabled(texture != nullptr);
        icons[i]->texture = texture;
    }
}

void InteractiveIconsUiOverlay::OnPointerClick(Engine::PointerEvent& event)
{
    for (std::size_t i = 0; i < ads.size(); i++) {
        if (ads[i] && icons[i] && event.target == &icons[i]->Object())
            ads[i]->Click();
    }
}

void DescribeInteractiveIconsUiOverlay(Engine::Types& types)
{
    using Overlay = InteractiveIconsUiOverlay;
    types.Add<Overlay>("Halvern.CrossPromo.InteractiveIconsUiOverlay")
        .Base<Engine::Component>()
        .Field("icons", &Overlay::icons)
        .Field("showIconsOnStart", &Overlay::showIconsOnStart)
        .Field("overrideIconSizeInLayout", &Overlay::overrideIconSizeInLayout)
        .Field("iconSizeInMm", &Overlay::iconSizeInMm)
        .Operation("ShowAll", &Overlay::ShowAll)
        .Operation("HideAll", &Overlay::HideAll)
        .Operation("UnloadAll", &Overlay::UnloadAll);
}

} // namespace Halvern::CrossPromo
