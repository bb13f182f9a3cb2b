#include "TesterGUI/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeTesterGUI(Engine::Types& types)
{
    types.SetModule("TesterGUI");
    DESCRIBE(TesterGUIConfigNode);
    DESCRIBE(TesterGUIDocumentHandler);
    DESCRIBE(TesterGUIService);
    DESCRIBE(TesterGUILauncherService);
    DESCRIBE(OpenTesterGUIButton);
    DESCRIBE(FpsCounterService);
    DESCRIBE(BasicAppInfoFoldout);
    DESCRIBE(BasicInspectorFoldout);
    DESCRIBE(CleanupFoldout);
    DESCRIBE(ConsoleFoldout);
    DESCRIBE(ConsoleLogReplayFoldout);
    DESCRIBE(CustomParameters);
    DESCRIBE(FpsCounterFoldout);
    DESCRIBE(InspectorFoldout);
    DESCRIBE(ModuleInfoFoldout);
    DESCRIBE(TimeFoldout);
    DESCRIBE(VersionChecker);
}

} // namespace Halvern
