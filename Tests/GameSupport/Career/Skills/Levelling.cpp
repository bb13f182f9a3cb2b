/*
 * Drives up to the heap, then shuttles across it without steering.
 */
#include "Career/Skills/Levelling.h"

#include "Career/Me.h"

void Levelling::Work(Vector3 goal)
{
    constexpr float reach = 6; // Metres from its middle.
    if (Me::WayTo(goal) > 2 * reach) {
        pilot.GoTo(goal, 0, Site().Parent());
        return;
    }
    const float ahead = Dot(goal - Me::Body().Position(), Me::Body().Forward());
    // Within 6 metres of the middle the gear stays as it is, which carries him right across before
    // he turns back.
    if (std::abs(ahead) > reach)
        gear = ahead > 0 ? 1 : -1;
    hands.Steer({gear, 0});
}
