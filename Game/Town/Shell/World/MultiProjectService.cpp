/*
 * Registers a core service whose start and stop each do no more than write one line to the log. It
 * keeps no state and offers nothing else to call.
 */
#include "Core/Logging/Log.h"
#include "Core/Services/CoreService.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Names.h"

namespace MultiProject {

// Only tells that it is there.
class MultiProjectService final : public Halvern::CoreService<> {
    void Initialize() override { Log::Info("MultiProjectService is initialized."); }
    void Deinitialize() override { Log::Info("MultiProjectService is deinitialized."); }
};

} // namespace MultiProject

void DescribeMultiProjectService(Engine::Types& types)
{
    types.Add<MultiProject::MultiProjectService>("MultiProject.MultiProjectService").Base<Halvern::ICoreService>();
}
