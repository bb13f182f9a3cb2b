#pragma once

#include "Game/Base/Names.h"

// The ghost of the building mode: a copy of the chosen model, shown where it fits. One for each scene.
class BSystemPreview final : public Component {
public:
    static inline Ref<BSystemPreview> Instance;

    void OnWake() override;
    void OnLateUpdate() override;

    Ref<Material> _material;
    Ref<Material> _materialEdit;

private:
    void UpdateModel();

    Ref<SceneObject> _model;
};
