/*
 * Subscribes on waking and plays the effect beside it at each rise; the string sent along is
 * ignored, and without an effect nothing happens.
 */
#include "Game/Front/Screens/Play/UpgradeEffects.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "UI/Effects/Effect.h"

void UpgradeEffects::OnWake()
{
    Listen(UpgradeController::OnUpgradeIncreased(), [this](const std::string&) {
        if (auto* effect = Object().GetComponent<Halvern::Effects::Effect>())
            effect->Play();
    });
}

void DescribeUpgradeEffects(Engine::Types& types)
{
    types.Add<UpgradeEffects>("UpgradeEffects").Base<Component>();
}
