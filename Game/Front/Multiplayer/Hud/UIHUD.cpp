/*
 * Registers the references to the bars and their labels under the members' own names; it moves no
 * bar itself.
 */
#include "Game/Front/Multiplayer/Hud/UIHUD.h"

#include "Engine/Types/Types.h"

void DescribeUIHUD(Engine::Types& types)
{
    types.Add<UIHUD>("UIHUD")
        .Base<Component>()
        .Field("_nutritionSlider", &UIHUD::_nutritionSlider)
        .Field("_nutritionText", &UIHUD::_nutritionText)
        .Field("_healthSlider", &UIHUD::_healthSlider)
        .Field("_healthText", &UIHUD::_healthText);
}
