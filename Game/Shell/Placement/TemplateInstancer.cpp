/*
 * Clones a template under its own object at start and sends the clone its unique key name; without
 * a template nothing happens.
 */
#include "Game/Shell/Placement/TemplateInstancer.h"

#include "Engine/Types/Types.h"

void TemplateInstancer::OnStart()
{
    if (templateToInstance)
        Clone(*templateToInstance, {.parent = &Object()}).Send("SetUniqueKeyName", uniqueKeyName);
}

void DescribeTemplateInstancer(Engine::Types& types)
{
    types.Add<TemplateInstancer>("TemplateInstancer")
        .Base<Component>()
        .Field("templateToInstance", &TemplateInstancer::templateToInstance)
        .Field("uniqueKeyName", &TemplateInstancer::uniqueKeyName);
}
