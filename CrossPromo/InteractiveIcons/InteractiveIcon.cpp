/*
 * Takes one icon ad from loading to removal. Show starts an IconDisplay, whose report goes to
 * OnIconDisplayed: success counts the impression and raises shown, failure drops the file and
 * raises showFailed. Hide changes only the visibility, so the picture stays loaded; Destroy lets
 * go of it and tells the controller.
 */
#include "CrossPromo/InteractiveIcons/InteractiveIcon.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "CrossPromo/CrossPromoService.h"
#include "CrossPromo/InteractiveIcons/InteractiveIconsController.h"

namespace Halvern::CrossPromo {

InteractiveIcon::InteractiveIcon(const std::shared_ptr<AdData>& adData, const std::string& placement)
    : AdBase(Unit, CrossPromo::DisplayedAdInfo::FromAdData(adData, placement))
    , asset(adData->LocalContentAssetUrl())
{
}

void InteractiveIcon::Show()
{
    iconDisplay = std::make_unique<IconDisplay>(asset, [this](bool success) { OnIconDisplayed(success); });
}

void InteractiveIcon::OnIconDisplayed(bool success)
{
    const auto self = shared_from_this(); // Whoever hears of it may drop the last other hold.
    isVisible = success;
    if (!success) {
        if (auto* service = Core::GetService<CrossPromoService>())
            service->AssetsDownloadManager().DropFile(asset);
        return showFailed.Raise();
    }
    Impress();
    shown.Raise();
}

void InteractiveIcon::Click()
{
    Log::InfoFormat("CP Interactive icon {0} has been clicked.", Identifier());
    AdBase::Click();
}

void InteractiveIcon::Hide()
{
    // Raises hidden once for each showing; for an icon that is not visible nothing happens.
    if (std::exchange(isVisible, false))
        hidden.Raise();
}

void InteractiveIcon::Destroy()
{
    // Keeps the ad alive to the end of this method, even if the calls below drop the last other
    // hold.
    const auto self = shared_from_this();
    AdBase::Destroy();
    isVisible = false;
    iconDisplay = nullptr;
    if (auto* service = Core::GetService<CrossPromoService>())
        dynamic_cast<InteractiveIconsController&>(service->GetAdUnitController(Unit)).OnAdUnloaded(Identifier());
}

} // namespace Halvern::CrossPromo
