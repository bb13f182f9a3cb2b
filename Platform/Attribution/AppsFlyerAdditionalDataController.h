#pragma once

#include "Core/Services/Interfaces/IAttributionAdditionalDataSource.h"
#include "Core/Services/Interfaces/IAttributionService.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace Halvern::Attribution {

// Asks everyone who has something to add to the first report.
class AppsFlyerAdditionalDataController final : public Engine::TaskOwner {
public:
    using Callback = std::function<void(const Parameters&)>;
    using Sources = std::vector<IAttributionAdditionalDataSource*>;

    // How long the sources may take that have another answer for that case; all together, in seconds of real time.
    explicit AppsFlyerAdditionalDataController(float timeout)
        : timeout(timeout)
    {
    }

    // Only the first call makes them.
    void CreateDataSources();
    // The callback comes once, with whatever could be gathered.
    void GetAdditionalData(Callback callback);
    // The sources must outlive the answer.
    void GetAdditionalData(Sources sources, Callback callback);

private:
    struct Gathering {
        Parameters merged;
        std::optional<Engine::Task<>> timeout; // Begins with the first source that needs it.
    };

    Engine::Task<> Gather(Sources sources, Callback callback);
    Engine::Task<> Ask(IAttributionAdditionalDataSource* source, std::shared_ptr<Gathering> gathering);
    static void Merge(const AdditionalData& data, Parameters& merged);

    float timeout;
    std::optional<std::vector<std::unique_ptr<IAttributionAdditionalDataSource>>> attributionDataSources;
};

} // namespace Halvern::Attribution
