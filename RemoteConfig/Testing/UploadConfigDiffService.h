#pragma once

#include "Core/Files/WebRequest.h"
#include "Core/Services/CoreService.h"

#include <memory>
#include <optional>
#include <string>

namespace Halvern::WebConfigurator {

namespace Testing {
class UploadConfig;
}

// Sends the stored patch of the configuration to the configuration service, for its makers to look at.
class UploadConfigDiffService final : public CoreService<> {
public:
    UploadConfigDiffService();
    ~UploadConfigDiffService() override;

    void SendRequestUploadConfigDiff();
    static std::string GetTargetDiffPath();

private:
    void Initialize() override;
    void Deinitialize() override { webRequest.reset(); }
    void OnUploaded();

    std::unique_ptr<Testing::UploadConfig> uploadConfig;
    std::optional<Web::WebRequest> webRequest; // The one under way.
};

} // namespace Halvern::WebConfigurator
