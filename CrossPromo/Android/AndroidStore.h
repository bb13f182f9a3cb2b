#pragma once

#include "CrossPromo/Interface/IAdInfo.h"

#include <string>

// The stores of this platform, known by their package names, and the plug-in that opens them.
namespace Halvern::CrossPromo::AndroidStore {

inline constexpr const char* AmazonAppStoreBundleId = "com.amazon.venezia";
inline constexpr const char* GooglePlayStoreBundleId = "com.android.vending";
inline constexpr const char* SamsungGalaxyStoreBundleId = "com.sec.android.app.samsungapps";
inline constexpr const char* HuaweiStoreBundleId = "com.huawei.appmarket";
inline constexpr const char* XiaomiStoreBundleId = "com.xiaomi.market";
inline constexpr const char* AppleAppStoreBundleId = "com.apple.appstore";

inline constexpr const char* GooglePlayHost = "play.google.com";

// The page of an app. These throw when the plug-in fails, and for a store other than the first three.
void OpenStore(const std::string& bundleId, const std::string& vendorBundleId, const std::string& utmSource);
inline void OpenStore(const IAdInfo& adInfo)
{
    OpenStore(adInfo.BundleId(), adInfo.VendorBundleId(), adInfo.UtmSource());
}
std::string GetStoreLink(const std::string& bundleId, const std::string& vendorBundleId, const std::string& utmSource);
// Any address that the store's app understands.
void OpenStoreDeeplink(const std::string& vendorBundleId, const std::string& deeplink, bool overlayMode);
// An app that is installed.
void OpenAppDirectly(const std::string& bundleId);

} // namespace Halvern::CrossPromo::AndroidStore
