#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <vector>

namespace Utils::Localizations {

// Takes the parameters away from the label beside it while one of some languages is active.
class IgnoreLabelParameters final : public Component {
public:
    std::vector<std::string> ignoreLanguages;

    void OnWake() override;

private:
    void FollowService();
    void Apply(const std::string& language);

    std::vector<std::string> defaultParameters;
    Engine::Subscription languageChanged;
};

} // namespace Utils::Localizations
