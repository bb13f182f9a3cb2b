/*
 * Opens store pages, deeplinks and installed apps through the Java plug-in, and builds the store
 * links for it. A store page goes through GetStoreLink, which knows three stores; a deeplink is
 * passed on as it is, so it is not bound to those. Failures leave as exceptions for the caller to
 * handle.
 */
#include "CrossPromo/Android/AndroidStore.h"

#include "Core/Logging/Log.h"
#include "CrossPromo/Tracking/TrackingEvents.h"
#include "Engine/Application/Application.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Web/Web.h"

#include <stdexcept>

namespace Halvern::CrossPromo::AndroidStore {
namespace {

std::shared_ptr<Engine::Bridge::Object> Plugin()
{
    return Engine::Bridge::Class("com.thornlake.crosspromotion.Store");
}

} // namespace

void OpenStore(const std::string& bundleId, const std::string& vendorBundleId, const std::string& utmSource)
{
    Log::InfoFormat("[CP] Opening using store details {0}", bundleId);
    // For an unsupported store GetStoreLink throws while the arguments are built, so Open is not
    // called.
    Plugin()->Call("Open", vendorBundleId, GetStoreLink(bundleId, vendorBundleId, utmSource));
}

std::string GetStoreLink(const std::string& bundleId, const std::string& vendorBundleId, const std::string& utmSource)
{
    using Engine::Web::Escape;
    // Both parts are escaped, so that a character such as & in them cannot start another
    // parameter. For Google Play, com.example.game with the source news ends the link in
    // id=com.example.game&utm_source=news; an empty source adds nothing.
    const std::string app = Escape(bundleId) + (utmSource.empty() ? "" : "&utm_source=" + Escape(utmSource));
    if (vendorBundleId == AmazonAppStoreBundleId)
        return "https://www.amazon.com/gp/mas/dl/android?p=" + app;
    if (vendorBundleId == GooglePlayStoreBundleId)
        return std::string("https://") + GooglePlayHost + "/store/apps/details?id=" + app;
    if (vendorBundleId == SamsungGalaxyStoreBundleId)
        return "samsungapps://ProductDetail/" + app;
    throw std::invalid_argument("Store no supported! Vendor bundle id: " + vendorBundleId + ".");
}

void OpenStoreDeeplink(const std::string& vendorBundleId, const std::string& deeplink, bool overlayMode)
{
    // The advertising id is removed for the log alone; the plug-in gets the full address.
    Log::InfoFormat("[CP] Opening using deeplink {0}", WithoutAdvertisingId(deeplink));
    Plugin()->Call("OpenDeeplinkWithIntent", vendorBundleId, deeplink, overlayMode, Engine::Application::Identifier());
}

void OpenAppDirectly(const std::string& bundleId)
{
    Plugin()->Call("OpenAppDirectly", bundleId);
}

} // namespace Halvern::CrossPromo::AndroidStore
