/*
 * Lists the enabled skies of the current world in the order of their enabling and registers their
 * fields.
 */
#include "Engine/Render/Sky.h"

#include "Engine/Objects/World.h"
#include "Engine/Render/Frame/RenderLists.h"
#include "Engine/Types/Types.h"

namespace Engine {

void Sky::OnEnabled()
{
    World::Current().Room<RenderLists>().skies.push_back(this);
}

void Sky::OnDisabled()
{
    // Closes the gap without reordering, so the last entry is still the one enabled latest.
    std::erase(World::Current().Room<RenderLists>().skies, this);
}

void DescribeSky(Types& types)
{
    types.Add<Sky>("Sky")
        .Base<Component>()
        .Field("zenith", &Sky::zenith)
        .Field("horizon", &Sky::horizon)
        .Field("ground", &Sky::ground)
        .Field("light", &Sky::light)
        .Field("fogStart", &Sky::fogStart)
        .Field("fogEnd", &Sky::fogEnd);
}

} // namespace Engine
