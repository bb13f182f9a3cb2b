#pragma once

#include "Game/Base/Names.h"

// Adds a notice below its object for everyone whom the player kills.
class KillFeed final : public Component {
public:
    Ref<SceneObject> noticeTemplate; // With a KillMessage.

    void OnStart() override;
};
