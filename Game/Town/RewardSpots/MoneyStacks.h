#pragma once

#include "Game/Base/Names.h"

class MoneyPile;

// Shows the money of a pile as bundles below its object, which drop into place one by one and burst when it is taken.
class MoneyStacks final : public Component {
public:
    void OnStart() override;

    Ref<MoneyPile> pile;
    Ref<SceneObject> bundle;           // A template that stands on its origin.
    Vector3 spacing{0.9f, 0.3f, 0.5f}; // From bundle to bundle.
    Ref<ParticleEmitter> notes;        // Played when the pile is taken.
    Ref<AudioSource> clink;            // Played for each new bundle.

private:
    int BundlesDue() const;
    SceneObject& AddBundle();
    void Step();
};
