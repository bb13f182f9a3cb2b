#pragma once

#include "Core/Services/CoreService.h"
#include "Engine/Base/Task.h"

#include <memory>
#include <string>

namespace Halvern::WebConfigurator {

namespace Testing {
class UploadConfig;
}

// Sends the stored patch of the configuration to the configuration service, for its makers to look at.
class UploadConfigDiffService final : public CoreService<>, public Engine::TaskOwner {
public:
    UploadConfigDiffService();
    ~UploadConfigDiffService() override;

    void SendRequestUploadConfigDiff();
    static std::string GetTargetDiffPath();

private:
    void Initialize() override;
    void Deinitialize() override { }

    Engine::Task<> Upload(std::string address, std::string patch, int timeoutSeconds);

    std::unique_ptr<Testing::UploadConfig> uploadConfig;
};

} // namespace Halvern::WebConfigurator
