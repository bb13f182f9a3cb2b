#pragma once

#include "Engine/Objects/Component.h"

#include <cstdint>

namespace Engine {

// Something that comes and goes, such as a car: agents walk round it once it has stood for half a second.
class NavigationObstacle final : public Component {
public:
    // A box in the object's space, which stays upright.
    Vector3 center{0, 0.75f, 0};
    Vector3 size{2, 1.5f, 4.5f};
    bool barsVehicles = true; // Not what drives on, or is light enough to be pushed aside.

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class NavigationRoom;

    Vector3 position; // Where it was seen last.
    Quaternion rotation;
    double stillSince = 0;
    std::uint32_t cuts[2] = {}; // Its places in the grounds of the room; 0 while it has none.
};

} // namespace Engine
