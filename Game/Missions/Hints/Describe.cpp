/*
 * Gathers the type descriptions of the listed hint and map components under one call.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionsHints(Engine::Types& types)
{
    DESCRIBE(HideIndicatorZone);
    DESCRIBE(HintController);
    DESCRIBE(IndicatorHintArrow);
    DESCRIBE(MiniMapModule);
    DESCRIBE(MissionHighlights);
    DESCRIBE(MissionIndicatorAnimation);
    DESCRIBE(MissionPath);
    DESCRIBE(ShowIndicator);
    DESCRIBE(WorldMap);
}
