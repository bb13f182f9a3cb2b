#pragma once

#include "Core/Services/Interfaces/IAttributionAdditionalDataSource.h"

namespace Halvern::WebConfigurator {

// Tells the attribution provider which variant of an experiment the player has.
class WebConfiguratorAttributionAdditionalDataSource final
    : public Attribution::IAttributionAdditionalDataSourceWithTimeout,
      public Engine::TaskOwner {
public:
    bool Enabled() const override; // When the configuration service supplies the patches.
    void Initialize() override { }
    // Once a patch has been applied.
    Engine::Task<Attribution::AdditionalData> GetAdditionalDataAsync() override;
    Attribution::AdditionalData GetAdditionalDataAfterTimeout() override;
};

} // namespace Halvern::WebConfigurator
