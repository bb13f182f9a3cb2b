/*
 * Registers DuskmereHints by name, with its four groups of hint objects and its joystick: the
 * fields through which DuskmereManager reaches objects that belong to the gameplay window.
 */
#include "Game/Front/Tutorials/DuskmereHints.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Controls/UIVirtualJoystick.h"

void DescribeDuskmereHints(Engine::Types& types)
{
    types.Add<DuskmereHints>("DuskmereHints")
        .Base<Component>()
        .Field("tutorialUseJoystick", &DuskmereHints::tutorialUseJoystick)
        .Field("tutorialMissionButton", &DuskmereHints::tutorialMissionButton)
        .Field("tutorialNextMissionButton", &DuskmereHints::tutorialNextMissionButton)
        .Field("tutorialHandcuffButton", &DuskmereHints::tutorialHandcuffButton)
        .Field("joystick", &DuskmereHints::joystick);
}
