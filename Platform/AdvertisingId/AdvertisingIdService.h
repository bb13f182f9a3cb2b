#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"

#include <exception>
#include <optional>

namespace Halvern::Privacy {

// What all platforms share: one request at a time, and the last answer.
class AdvertisingIdService : public CoreService<IAdvertisingIdService>, public Engine::TaskOwner {
public:
    Engine::Event<ConsentStatus>& ConsentStatusChanged() override { return consentStatusChanged; }
    Engine::Task<AdvertisingIdInfo> GetAdvertisingIdInfoAsync() override;
    ConsentStatus GetCachedConsentStatus() const override;

protected:
    // Asks the platform, which answers once. An exception ends the request.
    virtual void FetchAdvertisingIdInfo() = 0;
    void OnAdvertisingIdInfoReceived(const AdvertisingIdInfo& info);

private:
    void Initialize() override { }
    void Deinitialize() override { }
    Engine::Task<> EndWithoutAnswer(Engine::Task<AdvertisingIdInfo> answer);
    void Fail(std::exception_ptr problem);

    std::optional<Engine::TaskSource<AdvertisingIdInfo>> request; // The open one.
    std::optional<AdvertisingIdInfo> cachedAdvertisingIdInfo;     // Replaced when its status changes.
    Engine::Event<ConsentStatus> consentStatusChanged;
};

} // namespace Halvern::Privacy
