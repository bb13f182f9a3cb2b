/*
 * Runs the describing function of the tutorial components, the base WindowWatcher ahead of the
 * managers derived from it.
 */
#include "Engine/Types/Describe.h"

void DescribeTutorials(Engine::Types& types)
{
    DESCRIBE(WindowWatcher);
    DESCRIBE(DemolitionConstructionManager);
    DESCRIBE(DuskmereHints);
    DESCRIBE(DuskmereManager);
    DESCRIBE(GVTriggerGame);
    DESCRIBE(SteeringArrowsTutorial);
    DESCRIBE(TutorialActivator);
    DESCRIBE(TutorialGangster);
    DESCRIBE(TutorialManager);
}
