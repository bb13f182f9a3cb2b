#pragma once

#include "Game/Base/Names.h"

// What the minimap shows of this world: a picture whose middle lies at this object and whose top is its +z.
class WorldMap final : public Component {
public:
    static inline Ref<WorldMap> Ins;

    void OnWake() override { Ins = this; }

    Ref<Texture> picture;
    Vector2 size; // Metres.
};
