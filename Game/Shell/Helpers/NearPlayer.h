#pragma once

#include "Game/Names.h"

#include <vector>

// Components that depend on how far away the player is. Without a player they leave everything as it is. Metres.

// Shrinks, or grows, as the player comes near.
class ScaleOnProximity final : public Component {
public:
    void OnStart() override { originalScale = Object().LocalScale(); }
    void OnUpdate() override;

    float triggerDistance = 20; // From here on.
    float targetScale = 0.5f;   // A multiple, reached where the player stands.

private:
    Vector3 originalScale;
};

// Switches children on only while the player is near. Looks at one after another, at each about once a second.
class DynamicActivator final : public Component {
public:
    void OnStart() override;
    void OnUpdate() override;

    std::vector<Ref<SceneObject>> objects; // Those that have left this object are ignored.
    float distance = 100;
    bool getAllChildren = false; // Takes the children in place of the list.

private:
    std::size_t next = 0;
    double nextTime = 0;
};

// Removes its object once the player is far away.
class DestroyByDistance final : public Component {
public:
    void OnStart() override { CallLater(&DestroyByDistance::Check, 1, 1); }

    float distance = 100;

private:
    void Check();
};
