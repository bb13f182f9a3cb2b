/*
 * Provides the common storage behind the results of ad units, and the concrete results for
 * interstitial, banner and rewarded ads. AdResultBase implements the interface it is given, so one
 * template serves units whose interfaces differ. A result starts out as a failure without
 * provider, and whoever runs the show fills it in through the setters before it is handed on.
 */
#pragma once

#include "Core/Logging/Format.h"
#include "Core/Services/Interfaces/Advertisements/IAdResult.h"
#include "Core/Text/ClassName.h"

#include <concepts>
#include <string>
#include <utility>

namespace Halvern::Advertisements {

// Keeps a result. It takes over the interface that stands for the ad unit:
//
//     class MoreGamesResult final : public AdResultBase<IMoreGamesAdResult> { using AdResultBase::AdResultBase; };
template<std::derived_from<IAdResult> Interface>
class AdResultBase : public Interface {
public:
    explicit AdResultBase(std::string placement)
        : placement(std::move(placement))
    {
    }

    bool WasSuccess() const final { return wasSuccess; }
    void SetWasSuccess(bool value) final { wasSuccess = value; }
    const std::string& ErrorDescription() const final { return errorDescription; }
    void SetErrorDescription(std::string value) final { errorDescription = std::move(value); }
    const std::string& Placement() const final { return placement; }
    void SetPlacement(std::string value) final { placement = std::move(value); }
    bool WasClicked() const final { return wasClicked; }
    void SetWasClicked(bool value) final { wasClicked = value; }
    const Engine::Type* ProviderType() const final { return providerType; }
    void SetProviderType(const Engine::Type* value) final { providerType = value; }

    std::string ToString() const override
    {
        // The numbers in braces pick the arguments, so the text may name success before the type.
        // The error part vanishes when there is no description.
        return Format("Result: WasSuccess: {1} Type: {0} Provider: {2} {3} ", ClassName(*this), wasSuccess,
            ProviderName(), errorDescription.empty() ? "" : "Error: " + errorDescription);
    }

protected:
    // A result may be printed before a provider is known, as when none was found for the show.
    std::string ProviderName() const { return providerType ? providerType->ShortName() : "null"; }

private:
    // False until someone says otherwise, so a show that breaks off early never passes for a
    // success.
    bool wasSuccess = false;
    std::string errorDescription;
    std::string placement;
    bool wasClicked = false;
    const Engine::Type* providerType = nullptr;
};

class InterstitialAdResult : public AdResultBase<IInterstitialAdResult> {
public:
    using AdResultBase::AdResultBase;
};

class BannerAdResult : public AdResultBase<IBannerAdResult> {
public:
    using AdResultBase::AdResultBase;
};

class RewardedAdResult : public AdResultBase<IRewardedAdResult> {
public:
    using AdResultBase::AdResultBase;

    // Kept apart from success: the ad may have been shown without the reward being earned.
    bool WasRewarded() const final { return wasRewarded; }
    void SetWasRewarded(bool value) final { wasRewarded = value; }

    std::string ToString() const override
    {
        return Format("Result: WasSuccess: {1} WasRewarded: {2} Type: {0} Provider: {3}  ", ClassName(*this),
            WasSuccess(), wasRewarded, ProviderName());
    }

private:
    bool wasRewarded = false;
};

} // namespace Halvern::Advertisements
