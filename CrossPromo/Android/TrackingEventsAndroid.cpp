/*
 * Adds two Android values, the advertising identifier and the cleaned system version, to the
 * placeholders that the base class fills in for tracking addresses.
 */
#include "CrossPromo/Android/TrackingEventsAndroid.h"

#include "Core/Services/Core.h"
#include "CrossPromo/CrossPromoService.h"
#include "Engine/Application/Application.h"
#include "Engine/Types/Types.h"

namespace Halvern::CrossPromo {

std::string TrackingEventsAndroid::SanitizeOS(std::string osName)
{
    constexpr std::string_view system = "AndroidOS";
    // A slash at the very start cuts nothing, since that would leave an empty name.
    if (const auto slash = osName.find('/'); slash != std::string::npos && slash > 0)
        osName.resize(slash);
    // Each search begins at the front again, so a name that forms when its neighbours close up
    // goes too.
    for (std::size_t place = 0; (place = osName.find(system)) != std::string::npos;)
        osName.erase(place, system.size());
    return osName;
}

TrackingEvents::Parameters TrackingEventsAndroid::BuildReplaceMap() const
{
    Parameters map = TrackingEvents::BuildReplaceMap();
    const auto* service = Core::GetService<CrossPromoService>();
    // Without the service the placeholder becomes empty text.
    map.emplace_back("{GAID}", service ? service->CachedAdvertisingId : "");
    map.emplace_back(OsVersionKey, SanitizeOS(Engine::Application::Platform()));
    return map;
}

void DescribeTrackingEventsAndroid(Engine::Types& types)
{
    types.Add<TrackingEvents>("Halvern.CrossPromo.TrackingEvents");
    types.Add<TrackingEventsAndroid>("Halvern.CrossPromo.Android.TrackingEventsAndroid").Base<TrackingEvents>();
}

} // namespace Halvern::CrossPromo
