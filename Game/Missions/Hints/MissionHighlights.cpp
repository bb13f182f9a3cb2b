/*
 * Holds one current highlight and a list of registered ones in the present world's Room, which the
 * static methods share. Showing a new one puts out the old, registers the new and lights it.
 */
#include "Game/Missions/Hints/MissionHighlights.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"

#include <algorithm>

namespace {

struct Registry {
    Ref<SceneObject> current;
    std::vector<Ref<SceneObject>> registered;
};

Registry& TheRegistry()
{
    return World::Current().Room<Registry>();
}

} // namespace

SceneObject* MissionHighlights::CurrentHighlight()
{
    return TheRegistry().current.Get();
}

void MissionHighlights::RegisterHighlight(SceneObject* highlight)
{
    auto& registered = TheRegistry().registered;
    // Null and what is already listed are passed over, so repeated calls do not make the list
    // grow.
    if (highlight && std::ranges::find(registered, highlight, &Ref<SceneObject>::Get) == registered.end())
        registered.emplace_back(highlight);
}

void MissionHighlights::DisableHighlights()
{
    // The current one is put out but not forgotten, so ShowCurrentHighlight can light it again.
    SetAllActive(TheRegistry().registered, false);
}

void MissionHighlights::ShowAsCurrentHighlight(SceneObject* highlight)
{
    // Must come before the assignment, which would otherwise lose the old one while it is still
    // lit.
    RemoveCurrentHighlight();
    TheRegistry().current = highlight;
    RegisterHighlight(highlight);
    ShowCurrentHighlight();
}

bool MissionHighlights::ShowCurrentHighlight()
{
    SetActive(TheRegistry().current, true);
    return CurrentHighlight() != nullptr;
}

void MissionHighlights::RemoveCurrentHighlight()
{
    SetActive(std::exchange(TheRegistry().current, {}), false);
}

void MissionHighlights::OnWake()
{
    Listen(Scenes::Loaded(), [this](Scene&) {
        // Only forgets them and switches nothing off.
        if (IsActiveAndEnabled())
            TheRegistry() = {};
    });
}

void DescribeMissionHighlights(Engine::Types& types)
{
    types.Add<MissionHighlights>("MissionHighlights").Base<Component>();
}
