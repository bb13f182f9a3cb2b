#pragma once

#include "Core/Files/WebRequest.h"
#include "Core/Text/TimeText.h"
#include "Engine/Base/Event.h"
#include "Engine/Base/Task.h"

#include <optional>
#include <string>

namespace Halvern::WebConfigurator::Testing {

struct TimeDiffPayload {
    TimePoint modificationTimeStamp;
};

// Tells the configuration service when the patch was changed that has arrived here, if a remote value asks for it. To
// be kept until it has done so.
class DiffDownloadDurationTestHandler : public Engine::TaskOwner {
public:
    // The header "ModificationTimeStamp" of the answer that brought the patch: "12/31/2024 23:59:59". The report
    // follows the next patch of the node "diffInfo".
    void TrySendDiffDownloadReport(std::string modificationTimeStampHeader);

private:
    Engine::Task<> Follow(std::string header);
    void Send(const std::string& header);
    void OnSent();

    Engine::Subscription updatedExternally;
    std::optional<Web::WebRequest> report; // The one under way.
};

} // namespace Halvern::WebConfigurator::Testing
