#pragma once

#include "Core/Services/Interfaces/Advertisements/AdState.h"
#include "Core/Services/Interfaces/Advertisements/IAdResult.h"

#include <concepts>
#include <memory>
#include <string>

namespace Halvern::Advertisements {

// One source of advertisements for an ad unit. Nothing here waits: StateChanged tells how it goes on.
class IAdUnitProviderBase : public IAdState {
public:
    virtual void Initialize() = 0;
    virtual void Deinitialize() = 0;

    // Preparing, then Ready or PrepareFailed.
    virtual void Prepare(const std::string& placement) = 0;
    // WillShow, Showing, and any number of Clicked. Each show must end in Finished or ShowFailed: until then the unit
    // takes no other. A banner may be Hidden and Showing in turn.
    virtual void Show(const std::string& placement) = 0;
    virtual bool IsReady() = 0;
    // What showing the loaded advertisement should bring, in US dollars; 0 when unknown.
    virtual double ExpectedRevenue() = 0;

    // Of the present show or the last one. May be none.
    virtual std::shared_ptr<IAdResult> AnyCurrentResult() = 0;
};

// Derive a provider from this, or from StateEventBase<IAdUnitProvider<T>> (Core/Advertisements), and describe it with
// this as its base: the unit finds it, makes one and initializes it.
template<std::derived_from<IAdResult> T>
class IAdUnitProvider : public IAdUnitProviderBase {
public:
    virtual std::shared_ptr<T> CurrentResult() = 0;
    std::shared_ptr<IAdResult> AnyCurrentResult() final { return CurrentResult(); }
};

// What a provider may be able to do besides. Describe these as its bases too.

class IBiddingProvider {
public:
    virtual ~IBiddingProvider() = default;
    // The lowest price that it accepts.
    virtual void SetBidFloor(double bidFloor, const std::string& bidCurrency = "USD") = 0;
};

// Shows advertisements for other games of ours.
class ICrossPromoProvider {
public:
    virtual ~ICrossPromoProvider() = default;
    // Sent along with what is told of the next advertisement. Replaces an earlier value of the key.
    virtual void AddTrackingParameter(const std::string& key, const std::string& value) = 0;
    // The present advertisement came with the game instead of from the server.
    virtual bool IsOfflineFill() = 0;
};

class IDestroyableAdProvider {
public:
    virtual ~IDestroyableAdProvider() = default;
    virtual void Destroy() = 0; // Lets go of what it has loaded.
};

class IHideableAdProvider {
public:
    virtual ~IHideableAdProvider() = default;
    virtual void Hide() = 0; // Without finishing the show.
};

// A placeholder, which is made only when the configuration wants it.
class IDummyProvider {
public:
    virtual ~IDummyProvider() = default;
};

class IPlacementCap {
public:
    virtual ~IPlacementCap() = default;
    virtual bool IsCapped(const std::string& placement) = 0; // It has shown there often enough.
};

} // namespace Halvern::Advertisements
