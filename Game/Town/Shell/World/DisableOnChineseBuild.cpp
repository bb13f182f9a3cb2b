/*
 * Switches two lists of objects against each other on waking: on a Chinese build the first goes
 * off and the second on, elsewhere the reverse.
 */
#include "Game/Town/Shell/World/DisableOnChineseBuild.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"

void DisableOnChineseBuild::OnWake()
{
    SetAllActive(disableObjects, !MultiProjectTypeConfig::ItsChineseBuild());
    // An object in both lists follows this one, as it is set last.
    SetAllActive(enableObjects, MultiProjectTypeConfig::ItsChineseBuild());
}

void DescribeDisableOnChineseBuild(Engine::Types& types)
{
    types.Add<DisableOnChineseBuild>("DisableOnChineseBuild")
        .Base<Component>()
        .Field("disableObjects", &DisableOnChineseBuild::disableObjects)
        .Field("enableObjects", &DisableOnChineseBuild::enableObjects);
}
