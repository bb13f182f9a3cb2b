/*
 * Describes EventParameterComponent to the type registry as a component, with eventHost as its
 * field.
 */
#include "Core/Application/EventParameterComponent.h"

#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeEventParameterComponent(Engine::Types& types)
{
    types.Add<Events::EventParameterComponent>("Halvern.Events.EventParameterComponent")
        .Base<Engine::Component>()
        .Field("eventHost", &Events::EventParameterComponent::eventHost);
}

} // namespace Halvern
