/*
 * Listens for deaths from its start on and clones a notice for each one that counts as the
 * player's.
 */
#include "Game/Front/Multiplayer/Chat/KillFeed.h"

#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Chat/KillMessage.h"
#include "Game/Town/Shell/Character/MMAModule.h"
#include "Game/Town/Shell/Character/Player.h"

void KillFeed::OnStart()
{
    Listen(Health::KilledEvent(), [this](const Health& victim, AttackType attackType, bool fromPlayer) {
        // Fetched anew at each death, as there may be no player at that moment.
        const SceneObject* killer = Player::Instance ? &Player::Instance->Object() : nullptr;
        // For a fist kill, the victim must be the one whom the player's module has as its enemy.
        const auto* fists = killer ? killer->GetComponent<MMAModule>() : nullptr;
        // A blow of the fist names nobody.
        const bool isBeaten = attackType == AttackType::MMA && fists && fists->enemy == &victim;
        if (!killer || !(fromPlayer || isBeaten))
            return;
        auto* notice = Clone(*noticeTemplate, {.parent = &Object()}).GetComponent<KillMessage>();
        notice->ShowKillMessage(killer->Name(), victim.Object().Name(), attackType);
    });
}

void DescribeKillFeed(Engine::Types& types)
{
    types.Add<KillFeed>("KillFeed").Base<Component>().Field("noticeTemplate", &KillFeed::noticeTemplate);
}
