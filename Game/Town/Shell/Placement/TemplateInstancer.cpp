/*
 * Clones the template under this object at the start, then passes uniqueKeyName to the copy.
 */
#include "Game/Town/Shell/Placement/TemplateInstancer.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Placement/UniqueKeyNameInterface.h"

void TemplateInstancer::OnStart()
{
    if (!templateToInstance)
        return;
    // A copy whose own object has no component that takes the name is still made; it is just not
    // told one.
    if (auto* receiver = Clone(*templateToInstance, {.parent = &Object()}).GetComponent<UniqueKeyNameInterface>())
        receiver->SetUniqueKeyName(uniqueKeyName);
}

void DescribeTemplateInstancer(Engine::Types& types)
{
    types.Add<TemplateInstancer>("TemplateInstancer")
        .Base<Component>()
        .Field("templateToInstance", &TemplateInstancer::templateToInstance)
        .Field("uniqueKeyName", &TemplateInstancer::uniqueKeyName);
}
