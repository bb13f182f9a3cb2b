#pragma once

#include "Game/Base/Names.h"

// Marks a character on the small map, in its first frame. A bot gets no mark.
class PlayerMiniMapCircle final : public Component {
public:
    Ref<Picture> PlayerCicle;
    Color PlayerCircleColor;
    Color EnemyCircleColor;
    Ref<SceneObject> MiniMap; // Seen by the local player only.
    bool isPlayer = false;

    void SetCircleColor(bool isLocal);

    void OnUpdate() override { SetCircleColor(isPlayer); }
};
