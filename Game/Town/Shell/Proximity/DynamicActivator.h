#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Switches children on only while the player is near. Looks at one after another, at each about once a second.
class DynamicActivator final : public Component {
public:
    void OnStart() override;
    void OnUpdate() override;

    std::vector<Ref<SceneObject>> objects; // Those that have left this object are ignored.
    float distance = 100;                  // Metres.
    bool getAllChildren = false;           // Takes the children in place of the list.

private:
    std::size_t next = 0;
    double nextTime = 0;
};
