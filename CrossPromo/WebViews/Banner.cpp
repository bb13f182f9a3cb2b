/*
 * Shows, hides and unloads a banner through the Android plug-in and turns the outcome into the
 * ad's events. Show asks the plug-in, whose later answer reaches OnBannerExecuted by way of the
 * BannerController. One BannerPlugin is shared by the banners of a world, so the calls for hiding
 * and unloading, which carry no id, concern whatever banner the plug-in holds.
 */
#include "CrossPromo/WebViews/Banner.h"

#include "Core/Files/FileUtility.h"
#include "Core/Services/Core.h"
#include "CrossPromo/CrossPromoService.h"
#include "CrossPromo/WebViews/WebView.h"
#include "Engine/Objects/World.h"

namespace Halvern::CrossPromo {
namespace {

// The plug-in's class. It learns of its listener when a service shows its first banner.
struct BannerPlugin {
    std::shared_ptr<Engine::Bridge::Object> plugin =
        Engine::Bridge::Class("com.thornlake.crosspromotion.WebViewBanner");
    Engine::Ref<CrossPromoService> listener;

    BannerPlugin() { plugin->Call("Initialize"); }
    static BannerPlugin& Current() { return Engine::World::Current().Room<BannerPlugin>(); }
};

} // namespace

Banner::Banner(const std::shared_ptr<AdData>& adData, const std::string& placement)
    : AdBase(Unit, CrossPromo::DisplayedAdInfo::FromAdData(adData, placement))
    , localHostAssetUrl(adData->LocalHostAssetUrl())
    , localContentAssetUrl(adData->LocalContentAssetUrl())
{
    // The result isn't used; the call is there for BannerPlugin's constructor, which calls
    // Initialize.
    CallPlugin([] { BannerPlugin::Current(); });
}

void Banner::Show()
{
    if (!CanBeUsed())
        return;
    auto* service = Core::GetService<CrossPromoService>();
    if (service && service->IsFullscreenAdCurrentlyDisplayed()) {
        Log::Warning(
            "[CP] Attempted to show a banner on top of a fullscreen ad. Cannot show a banner over the fullscreen ad.");
        return showFailed.Raise();
    }
    const std::string contents =
        ToJson({{VideoPlaceholder, Utility::FileUtility::FixPathFileProtocol(localContentAssetUrl)}});
    Log::InfoFormat(
        "[CP] Show banner with id {0}. Host asset {1}. Contents:{2}.", Identifier(), localHostAssetUrl, contents);
    const bool isAsked = CallPlugin([&] {
        BannerPlugin& banners = BannerPlugin::Current();
        // A new listener is set just when the service has changed, and before ShowBanner, so that
        // the answer to that call finds it.
        if (banners.listener != service)
            banners.plugin->Call("SetAdEventListener", std::make_shared<AndroidCallbackHandler>(Unit));
        banners.listener = service;
        banners.plugin->Call("ShowBanner", Identifier(), localHostAssetUrl, contents);
    });
    // Without a call there is no answer to wait for, so the failure is reported from here.
    if (!isAsked)
        OnBannerExecuted(false);
}

void Banner::OnBannerExecuted(bool success)
{
    if (success) {
        Impress();
        return shown.Raise();
    }
    showFailed.Raise();
    Destroy();
}

void Banner::Click()
{
    Log::Info("CP Banner has been clicked.");
    AdBase::Click();
}

void Banner::Hide()
{
    Log::Info("[CP] Hide banner");
    CallPlugin([] { BannerPlugin::Current().plugin->Call("HideBanner"); });
    hidden.Raise();
}

void Banner::Destroy()
{
    // The controller still owns the banner after this, until the plug-in answers with unloaded.
    AdBase::Destroy();
    CallPlugin([] { BannerPlugin::Current().plugin->Call("UnloadBanner"); });
}

} // namespace Halvern::CrossPromo
