#pragma once

#include <string>

namespace Halvern::CrossPromo {

// A promoted game, for the question whether it is installed.
class IAdFilterArgs {
public:
    virtual ~IAdFilterArgs() = default;

    virtual const std::string& BundleId() const = 0;
    virtual const std::string& NumericId() const = 0;
};

// Knows which games the device has already. The service makes the first described type of this kind.
class IAdFilter {
public:
    virtual ~IAdFilter() = default;

    virtual void Initialize() = 0;
    virtual void Deinitialize() = 0;
    virtual bool CanShowAd(const IAdFilterArgs& arguments) = 0;
    virtual std::string GetIosSchema(const IAdFilterArgs& arguments) = 0; // Empty where there are none.
    virtual bool IsTargetAppNotInstalled(const IAdFilterArgs& arguments) = 0;
    // The game counts as installed from now on.
    virtual void AddToFilter(const IAdFilterArgs& arguments) = 0;
};

} // namespace Halvern::CrossPromo
