#pragma once

#include "Core/Services/CoreService.h"

#include <string>

namespace Halvern::Advertisements::UserJourney {

// Follows one user through the advertisements that are shown, for the sake of their quality.
class IUserJourneyService : public ICoreService {
public:
    virtual const std::string& UserId() const = 0;
    virtual void ChangeUserId(const std::string& userId) = 0;
};

// Has the mediation's add-on do so, which is a plug-in of the phone. The journey goes on when the services restart.
class LevelPlayUserJourneyService final : public CoreService<IUserJourneyService> {
public:
    const std::string& UserId() const override;
    void ChangeUserId(const std::string& newUserId) override;
    // Just before the mediation starts. Without an earlier choice, the user is known by the attribution's identifier.
    void StartUserJourney(const std::string& appKey);

protected:
    void Initialize() override { }
    void Deinitialize() override { }
};

} // namespace Halvern::Advertisements::UserJourney
