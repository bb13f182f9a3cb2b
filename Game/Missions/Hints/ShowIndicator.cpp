/*
 * Asks for the arrow on each update that succeeds in writing its goal, and withdraws the request
 * when it is disabled.
 */
#include "Game/Missions/Hints/ShowIndicator.h"

#include "Engine/Types/Types.h"
#include "Game/Missions/Hints/IndicatorHintArrow.h"

void ShowIndicator::OnDisabled()
{
    MissionPath::OnDisabled();
    IndicatorHintArrow::forceShow() = false;
}

void ShowIndicator::OnUpdate()
{
    if (WriteGoal())
        IndicatorHintArrow::forceShow() = true;
}

void DescribeShowIndicator(Engine::Types& types)
{
    types.Add<ShowIndicator>("ShowIndicator").Base<MissionPath>();
}
