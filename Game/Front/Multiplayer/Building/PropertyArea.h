#pragma once

#include "Game/Base/Names.h"

#include <vector>

// A plot of land: the box collider on its object. No rule of building asks for it.
class PropertyArea final : public Component {
public:
    // Those that have started, in the order of their places among their siblings.
    static const std::vector<Ref<PropertyArea>>& properties();
    // Where the player's own stands among them; -1: nowhere.
    static int myIndex();

    // Also when the two only touch.
    bool Contains(const Bounds& bounds) const;

    void OnWake() override;
    void OnStart() override;
    void OnDestroyed() override;

    int ownerId = 0;
    bool isMine = false; // The player's own.
    int index = 0;       // Its place among the properties when it started.

private:
    Ref<BoxCollider> _boxCollider;
};
