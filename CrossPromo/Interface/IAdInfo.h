#pragma once

#include "CrossPromo/Interface/ITrackingEvents.h"

#include <memory>
#include <set>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// The facts of an ad on the screen, for those who track it and open its game. Missing texts are empty.
class IAdInfo {
public:
    virtual ~IAdInfo() = default;

    virtual const std::set<std::string>& AlreadyClickedSplit() const = 0; // The games of a split ad, by id.
    virtual bool IsInstalled() const = 0;
    virtual void SetIsInstalled(bool value) = 0;
    virtual const std::string& WebUrl() const = 0;
    virtual const std::string& StoreUrl() const = 0;
    virtual std::vector<std::string> Clicks() const = 0; // Addresses, ready to be called.
    virtual std::vector<std::string> Impressions() const = 0;
    virtual bool AlreadyClicked() const = 0;
    virtual void SetAlreadyClicked(bool value) = 0;
    virtual std::shared_ptr<ITrackingEvents> TrackingEvents() const = 0; // May be none.
    virtual const std::string& PlacementIdentifier() const = 0;          // The queue it came from.
    virtual const std::string& AppStoreId() const = 0;
    virtual const std::string& SchemaUri() const = 0;
    virtual void SetSchemaUri(std::string value) = 0;
    virtual bool AlreadyImpressed() const = 0;
    virtual void SetAlreadyImpressed(bool value) = 0;
    virtual const std::string& PromotedAppId() const = 0;
    virtual const std::string& BundleId() const = 0;
    virtual const std::string& VendorBundleId() const = 0; // Package name of the store.
    virtual const std::string& UtmSource() const = 0;
    virtual const std::string& AppStoreProductPageId() const = 0;
    virtual const std::string& DirectClickLink() const = 0;
    virtual const std::string& Deeplink() const = 0;
};

} // namespace Halvern::CrossPromo
