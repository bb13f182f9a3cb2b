#pragma once

#include <string>

namespace Halvern::CrossPromo {

// A promoted game, for the question whether the device has it. Two are the same when both identifiers are.
struct AdFilterArgs {
    std::string bundleId;
    std::string numericId;
    std::string advertisingIdentifier;
    std::string idfv;
    std::string name;

    bool operator==(const AdFilterArgs& other) const
    {
        return bundleId == other.bundleId && numericId == other.numericId;
    }
};

// Knows which games the device has already. The service makes the first described type of this kind.
class IAdFilter {
public:
    virtual ~IAdFilter() = default;

    virtual void Initialize() = 0;
    virtual void Deinitialize() = 0;
    virtual bool CanShowAd(const AdFilterArgs& arguments) = 0;
    virtual std::string GetIosSchema(const AdFilterArgs& arguments) = 0; // Empty where there are none.
    virtual bool IsTargetAppNotInstalled(const AdFilterArgs& arguments) = 0;
    // The game counts as installed from now on.
    virtual void AddToFilter(const AdFilterArgs& arguments) = 0;
};

} // namespace Halvern::CrossPromo
