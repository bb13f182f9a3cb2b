/*
 * Registers the types of the chat and the kill feed.
 */
#include "Engine/Types/Describe.h"

void DescribeChat(Engine::Types& types)
{
    DESCRIBE(ChatSystem);
    DESCRIBE(KillFeed);
    DESCRIBE(KillMessage);
}
