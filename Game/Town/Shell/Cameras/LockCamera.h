#pragma once

#include "Engine/CameraRig/VirtualCamera.h"
#include "Game/Base/Names.h"

// Limits how far the virtual camera on its object nods.
class LockCamera final : public Engine::CameraExtension {
public:
    void Finish(Engine::CameraView& view) override;

    // Of the x part of the rotation's quaternion, which lies in [-1, 1]: limits beyond that do nothing.
    float m_MinXRotation = -70;
    float m_MaxXRotation = 70;
};
