/*
 * Fills the label, starts the fade and sets the removal of the plate, all in one call.
 */
#include "Game/Town/Vehicles/Fittings/CarNameInfo.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Types/Types.h"

void CarNameInfo::SetUpCarNameText(const std::string& carName)
{
    constexpr float shownSeconds = 4.1f;
    if (carNameText)
        carNameText->text = carName;
    if (animator)
        animator->Play("CarNameFadeIn");
    // The time runs from this call, so a plate that is never set up is not removed here. Label and
    // animator may both be absent.
    Destroy(&Object(), shownSeconds);
}

void DescribeCarNameInfo(Engine::Types& types)
{
    types.Add<CarNameInfo>("CarNameInfo")
        .Base<Component>()
        .Field("carNameText", &CarNameInfo::carNameText)
        .Field("animator", &CarNameInfo::animator)
        .Operation("SetUpCarNameText", &CarNameInfo::SetUpCarNameText);
}
