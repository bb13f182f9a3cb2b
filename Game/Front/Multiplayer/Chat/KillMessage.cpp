/*
 * Writes the text of one notice and starts the routine that brings it in and takes it away.
 */
#include "Game/Front/Multiplayer/Chat/KillMessage.h"

#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Widgets/ComeAndGo.h"
#include "Game/Front/Multiplayer/Widgets/EscapeTags.h"

void KillMessage::ShowKillMessage(
    const std::string& killerPlayer, const std::string& killedPlayer, AttackType attackType)
{
    // Only the names are escaped: tags inside them show as plain text, while those of the format
    // still colour the line.
    killMessageText->text = Format("<color=red>{0}</color> has killed <color=grey>{1}</color><color=cyan>[{2}]</color>",
        EscapeTags(killerPlayer), EscapeTags(killedPlayer), attackType);
    StartRoutine(ComeAndGo(&Object(), "KillMessageIn", 10, "KillMessageOut"));
}

void DescribeKillMessage(Engine::Types& types)
{
    types.Add<KillMessage>("KillMessage").Base<Component>().Field("killMessageText", &KillMessage::killMessageText);
}
