#pragma once

namespace Halvern::WebConfigurator {

// On the devices of testers the configuration service may answer differently. Remembered.
class TesterModeController {
public:
    static bool IsTesterModeEnabled();
    static void SetIsTesterModeEnabled(bool value);
};

} // namespace Halvern::WebConfigurator
