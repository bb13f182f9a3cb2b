#pragma once

#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "RemoteConfig/BusinessRules/BusinessLogicConfigNode.h"
#include "RemoteConfig/BusinessRules/EventHistory.h"

#include <memory>
#include <string>

namespace Halvern::BusinessLogic {

// Reports advertisements that were shown, loaded, failed or clicked, where the player came from, and two things about
// the device.
class BasicAnalyticsTracking {
public:
    explicit BasicAnalyticsTracking(std::shared_ptr<BusinessLogicConfigNode> node);

    // Remote values may be none.
    void SetConfiguration(const Firebase::RemoteValues* remoteValues);

    void TrackAdDisplay(const std::string& adType, const std::string& placement);
    void TrackAdFill(const std::string& adType);
    void TrackAdFail(const std::string& adType, const std::string& placement);
    void TrackAdClick(bool isCrossPromotion);

    void ConversionDataReceived(const Attribution::Parameters& conversionData);
    void ConversionDataFail(const std::string& error);
    void ConversionDataPending(); // Not known yet.

    EventHistory& History() { return eventHistory; }
    static bool IsTablet();

private:
    // Which clicks are told to whom.
    struct ClickEvents {
        const char* name;
        bool facebook;
        bool mmp;
    };
    void TrackHighPerformanceDevice(const Firebase::RemoteValues& remoteValues);

    std::shared_ptr<const BusinessLogicConfigNode> node;
    EventHistory eventHistory{"BasicAnalyticsTracking"};
    ClickEvents mediationClicks{"mediation_click"};
    ClickEvents crossPromotionClicks{"cp_click"};
    bool isHighPerformanceDevice = false;
};

} // namespace Halvern::BusinessLogic
