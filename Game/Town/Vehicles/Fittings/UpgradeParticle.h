#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <vector>

// Celebrates every upgrade in its colour. Its object is off in between.
class UpgradeParticle final : public Component {
public:
    struct UpgradeParticleColor {
        std::string upgradeType;
        Color color;
    };

    void OnStart() override;
    void OnUpdate() override;

    Ref<ParticleEmitter> particleSystem;
    std::vector<UpgradeParticleColor> upgradeParticleColors; // An upgrade without one keeps the last colour.

private:
    void Celebrate(const std::string& upgradeName);
};
