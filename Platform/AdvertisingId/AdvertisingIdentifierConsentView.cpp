/*
 * Turns the answer of the advertising identifier service into a consent result with a single
 * entry. A missing service is told in the result's Error, whereas a failed request leaves Show as
 * an exception from the co_await.
 */
#include "Platform/AdvertisingId/AdvertisingIdentifierConsentView.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Engine/Types/Types.h"

#include <stdexcept>

namespace Halvern {
namespace Privacy {

Engine::Task<ConsentViewResult> AdvertisingIdentifierConsentView::Show()
{
    auto* service = Core::GetService<IAdvertisingIdService>();
    if (!service)
        co_return {.Error = "There is no service for the advertising identifier."};
    const AdvertisingIdInfo info = co_await service->GetAdvertisingIdInfoAsync();
    ConsentViewResult result;
    result.Consents.push_back({ConsentType::AdvertisingIdentifier, "", info.ConsentStatus});
    co_return result;
}

Engine::Task<ConsentViewResult> AdvertisingIdentifierConsentView::ShowLegalConsentManagement()
{
    throw std::logic_error("The advertising identifier has no consent management.");
    // Not reached, but its presence makes the method a coroutine: the exception above then goes to
    // the task's promise instead of straight to the caller.
    co_return {};
}

} // namespace Privacy

void DescribeAdvertisingIdentifierConsentView(Engine::Types& types)
{
    using namespace Privacy;
    types.Add<AdvertisingIdentifierConsentView>("Halvern.Privacy.AdvertisingIdentifierConsentView")
        .Base<IConsentView>();
}

} // namespace Halvern
