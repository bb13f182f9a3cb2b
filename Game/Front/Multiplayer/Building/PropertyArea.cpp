/*
 * Keeps the started plots of a world in one sorted list, and tests boxes against a plot. OnWake
 * fetches the collider that Contains needs, OnStart enters the plot and OnDestroyed takes it out.
 */
#include "Game/Front/Multiplayer/Building/PropertyArea.h"

#include "Engine/Objects/World.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>

namespace {

struct Statics {
    std::vector<Ref<PropertyArea>> properties;
};

Statics& Shared()
{
    return World::Current().Room<Statics>();
}

} // namespace

const std::vector<Ref<PropertyArea>>& PropertyArea::properties()
{
    return Shared().properties;
}

int PropertyArea::myIndex()
{
    const auto& all = Shared().properties;
    const auto own = std::ranges::find_if(all, [](const Ref<PropertyArea>& area) { return area->isMine; });
    // The first match counts, by its present place in the list.
    return own == all.end() ? -1 : static_cast<int>(own - all.begin());
}

bool PropertyArea::Contains(const Bounds& bounds) const
{
    const Bounds own = _boxCollider->WorldBounds();
    const Vector3 apart = bounds.center - own.center;
    const Vector3 reach = bounds.extents + own.extents;
    // Boxes meet when they do so on all three axes: with half widths 5 and 1, up to 6 between the
    // middles. Overlap is enough; the box need not lie inside.
    return std::abs(apart.x) <= reach.x && std::abs(apart.y) <= reach.y && std::abs(apart.z) <= reach.z;
}

void PropertyArea::OnWake()
{
    _boxCollider = Object().GetComponent<BoxCollider>();
}

void PropertyArea::OnStart()
{
    auto& all = Shared().properties;
    all.emplace_back(this);
    // Stable, so that plots with equal sibling indices keep their order of starting.
    std::ranges::stable_sort(all, {}, [](const Ref<PropertyArea>& area) { return area->Object().SiblingIndex(); });
    index = static_cast<int>(std::ranges::find(all, Ref(this)) - all.begin());
}

void PropertyArea::OnDestroyed()
{
    std::erase(Shared().properties, Ref(this));
}

void DescribePropertyArea(Engine::Types& types)
{
    types.Add<PropertyArea>("PropertyArea")
        .Base<Component>()
        .Field("ownerId", &PropertyArea::ownerId)
        .Field("isMine", &PropertyArea::isMine);
}
