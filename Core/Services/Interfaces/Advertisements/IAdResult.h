#pragma once

#include <string>

namespace Engine {
class Type;
}

namespace Halvern::Advertisements {

// What became of one advertisement. Derive from AdResultBase (Core/Advertisements).
//
// Each kind of advertisement, an ad unit, has a result interface of its own, which stands for the unit everywhere.
class IAdResult {
public:
    virtual ~IAdResult() = default;

    virtual bool WasSuccess() const = 0; // It was shown.
    virtual void SetWasSuccess(bool value) = 0;
    virtual const std::string& ErrorDescription() const = 0; // Empty without an error.
    virtual void SetErrorDescription(std::string value) = 0;
    virtual const std::string& Placement() const = 0; // Where in the game it stood.
    virtual void SetPlacement(std::string value) = 0;
    virtual bool WasClicked() const = 0;
    virtual void SetWasClicked(bool value) = 0;
    // The class of the provider that showed it; none when there was none.
    virtual const Engine::Type* ProviderType() const = 0;
    virtual void SetProviderType(const Engine::Type* value) = 0;

    virtual std::string ToString() const = 0;
};

class IInterstitialAdResult : public IAdResult { };

class IRewardedAdResult : public IAdResult {
public:
    virtual bool WasRewarded() const = 0; // Watched long enough.
    virtual void SetWasRewarded(bool value) = 0;
};

class IBannerAdResult : public IAdResult { };

} // namespace Halvern::Advertisements
