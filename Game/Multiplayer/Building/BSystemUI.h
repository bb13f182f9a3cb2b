#pragma once

#include "Game/Names.h"

// The menu of the building mode. One for each scene, and most scenes have none.
class BSystemUI final : public Component {
public:
    static inline Ref<BSystemUI> Instance;

    bool Active() const { return _content->IsActive(); }
    void SetActive(bool active) { _content->SetActive(active); }

    void OnWake() override;

    Ref<SceneObject> _content;
};
