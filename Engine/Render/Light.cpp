/*
 * Keeps the enabled lights in a list in the current world's RenderLists, in the order they were
 * enabled, and registers their fields by name for the type system.
 */
#include "Engine/Render/Light.h"

#include "Engine/Objects/World.h"
#include "Engine/Render/Frame/RenderLists.h"
#include "Engine/Types/Types.h"

namespace Engine {

void Light::OnEnabled()
{
    World::Current().Room<RenderLists>().lights.push_back(this);
}

void Light::OnDisabled()
{
    // The list holds plain pointers, so a disabled light must not stay in it.
    std::erase(World::Current().Room<RenderLists>().lights, this);
}

void DescribeLight(Types& types)
{
    types.AddEnumeration<LightKind>("LightKind", {{"Sun", LightKind::Sun}, {"Point", LightKind::Point}});
    types.Add<Light>("Light")
        .Base<Component>()
        .Field("kind", &Light::kind)
        .Field("color", &Light::color)
        .Field("intensity", &Light::intensity)
        .Field("range", &Light::range)
        .Field("castsShadows", &Light::castsShadows);
}

} // namespace Engine
