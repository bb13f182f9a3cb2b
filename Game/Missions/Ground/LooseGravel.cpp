/*
 * Flattens a patch once when a roller enters its trigger, then switches the object off.
 */
#include "Game/Missions/Ground/LooseGravel.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Missions/Ground/DrivenWork.h"
#include "Game/Missions/Ground/VehicleCompactor.h"
#include "Game/Town/Shell/Extensions/VectorExtensionMethods.h"

using VectorExtensionMethods::WithY;

void LooseGravel::OnTriggerEnter(Collider& other)
{
    if (!MachineOf<VehicleCompactor>(other, LayerMask::Of({GameLayers::Vehicles})))
        return;
    constexpr float pressingSeconds = 0.3f;
    constexpr float flat = 0.01f;
    // Switched off first, so that another collider of the roller cannot start a second tween
    // during the 0.3 s.
    Object().GetComponent<Collider>()->SetEnabled(false);
    // Only the height shrinks; the other two scales are kept.
    Tween::Scale(Object(), WithY(Object().LocalScale(), flat), pressingSeconds,
        {.ease = Ease::InOutSine, .onCompleted = [this] { Object().SetActive(false); }});
}

void DescribeLooseGravel(Engine::Types& types)
{
    types.Add<LooseGravel>("LooseGravel").Base<Component>();
}
