/*
 * Keeps the first dialog that wakes as the shared instance; a later one leaves it in place without
 * throwing.
 */
#include "Game/Front/Multiplayer/Widgets/Dialogs/UICreateServer.h"

#include "Engine/Types/Types.h"

void UICreateServer::OnWake()
{
    if (!instance)
        instance = this;
}

void DescribeUICreateServer(Engine::Types& types)
{
    types.Add<UICreateServer>("UICreateServer")
        .Base<UIBaseDialog>()
        .Field("_serverNameIF", &UICreateServer::_serverNameIF);
}
