#pragma once

#include "Engine/Base/Task.h"

#include <string>
#include <utility>
#include <vector>

namespace Halvern::Attribution {

using AdditionalData = std::vector<std::pair<std::string, std::string>>;

// Adds to what the first report to the attribution provider carries. Describe it with this as a base, and it is found
// and made by itself.
class IAttributionAdditionalDataSource {
public:
    virtual ~IAttributionAdditionalDataSource() = default;

    virtual bool Enabled() const = 0;
    virtual void Initialize() = 0; // Once, right before it is asked.
    virtual Engine::Task<AdditionalData> GetAdditionalDataAsync() = 0;
};

// One that also has an answer when the other one takes too long.
class IAttributionAdditionalDataSourceWithTimeout : public IAttributionAdditionalDataSource {
public:
    virtual AdditionalData GetAdditionalDataAfterTimeout() = 0;
};

} // namespace Halvern::Attribution
