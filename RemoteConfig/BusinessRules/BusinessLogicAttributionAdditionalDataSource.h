#pragma once

#include "Core/Services/Interfaces/IAttributionAdditionalDataSource.h"

namespace Halvern::BusinessLogic {

// Tells the attribution provider which versions of the advertising modules the game has.
class BusinessLogicAttributionAdditionalDataSource final : public Attribution::IAttributionAdditionalDataSource {
public:
    bool Enabled() const override { return true; }
    void Initialize() override { }
    Engine::Task<Attribution::AdditionalData> GetAdditionalDataAsync() override { co_return GetAdditionalData(); }
    static Attribution::AdditionalData GetAdditionalData();
};

} // namespace Halvern::BusinessLogic
