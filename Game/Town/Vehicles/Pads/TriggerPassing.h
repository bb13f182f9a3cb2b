#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Hands its trigger calls on to all components of other objects, as if they stood here.
class TriggerPassing final : public Component {
public:
    void OnTriggerEnter(Collider& other) override { Pass(&Component::OnTriggerEnter, other); }
    void OnTriggerStay(Collider& other) override { Pass(&Component::OnTriggerStay, other); }
    void OnTriggerExit(Collider& other) override { Pass(&Component::OnTriggerExit, other); }

    std::vector<Ref<SceneObject>> passingObjects;

private:
    void Pass(void (Component::*call)(Collider&), Collider& other) const;
};
