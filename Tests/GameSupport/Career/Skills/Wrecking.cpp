/*
 * Drives up to the site, sets up a wrecker for the machine he is in, and then lets it steer.
 */
#include "Career/Skills/Wrecking.h"

#include "Career/Me.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Ground/BulldozerAreaController.h"

void Wrecking::Work(Vector3 goal)
{
    if (!Me::Machine())
        return;
    auto* area = Site().GetComponent<BulldozerAreaController>();
    const float siteRadius = area ? 19 : 11;
    // The wrecker keeps control out to twice the radius at which it took over, so he may back off
    // for a run-up. A change of machine needs a new one.
    if (machine == &Me::Body() && Me::WayTo(goal) < 2 * siteRadius)
        return hands.Steer(wrecker->Next());

    machine = nullptr;
    if (!pilot.GoTo(goal, siteRadius, &Site()))
        return;
    machine = Me::Body();
    if (area)
        wrecker.emplace(*machine, *area);
    else
        wrecker.emplace(*machine, *Site().GetComponentInChildren<DemolitionBuilding>());
}
