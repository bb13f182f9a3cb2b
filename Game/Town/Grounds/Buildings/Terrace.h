#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <vector>

// Houses side by side with their fronts on a line, looking to its right. Their widths are stretched to fill it.
class Terrace final : public Component {
public:
    void OnWake() override;

    Vector2 from; // (x, z) below this object.
    Vector2 to;
    float gap = 0; // Metres between two houses; 0: wall to wall.
    int seed = 1;
    std::vector<Ref<SceneObject>> houses; // Templates with a Building.
    // To choose from; where a list is empty the template's colour stays.
    std::vector<Color> wallColors;
    std::vector<Color> roofColors;
    std::vector<Color> accentColors;
    std::vector<std::string> signs; // For its shops, in order.
};
