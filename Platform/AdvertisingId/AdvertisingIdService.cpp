#include "Platform/AdvertisingId/AdvertisingIdService.h"

#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

#include <exception>
#include <utility>

namespace Halvern::Privacy {

Engine::Task<AdvertisingIdInfo> AdvertisingIdService::GetAdvertisingIdInfoAsync()
{
    Log::InfoFormat("{0}::GetAdvertisingIdInfo", Engine::DynamicTypeOf(typeid(*this))->ShortName());
    if (request)
        return request->Awaited();
    const Engine::TaskSource<AdvertisingIdInfo> opened = request.emplace();
    try {
        FetchAdvertisingIdInfo();
    } catch (...) {
        request.reset();
        opened.Fail(std::current_exception());
    }
    return opened.Awaited();
}

ConsentStatus AdvertisingIdService::GetCachedConsentStatus() const
{
    return cachedAdvertisingIdInfo ? cachedAdvertisingIdInfo->ConsentStatus : ConsentStatus::Unknown;
}

void AdvertisingIdService::OnAdvertisingIdInfoReceived(const AdvertisingIdInfo& info)
{
    Log::InfoFormat("{0}::OnAdvertisingIdInfoReceived AdvertisingIdInfo.ConsentStatus: {1} AdvertisingIdInfo.Id: {2}",
        Engine::DynamicTypeOf(typeid(*this))->ShortName(), info.ConsentStatus, info.Id.empty() ? "(none)" : "(known)");
    if (GetCachedConsentStatus() != info.ConsentStatus || !cachedAdvertisingIdInfo) {
        cachedAdvertisingIdInfo = info;
        consentStatusChanged.Raise(info.ConsentStatus);
    }
    if (const auto answered = std::exchange(request, {}))
        answered->Complete(info);
}

} // namespace Halvern::Privacy
