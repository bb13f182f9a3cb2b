#pragma once

#include "Game/Base/Names.h"

// Turns a wheel of 0.33 m radius about its x axis by the way that it has come over the ground: always forwards.
class FakeWheel2 final : public Component {
public:
    void OnEnabled() override { lastPos = Object().Position(); }
    void OnUpdate() override;

private:
    Vector3 lastPos;
};
