/*
 * Collects the components of the listed objects and then calls the same trigger method on each,
 * with the same collider.
 */
#include "Game/Town/Vehicles/Pads/TriggerPassing.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"

void TriggerPassing::Pass(void (Component::*call)(Collider&), Collider& other) const
{
    // Gathered first, and by reference: any of them may destroy the others.
    std::vector<Ref<Component>> receivers;
    for (const Ref<SceneObject>& object : passingObjects) {
        // Its own object is left out, or the call would come back here without end.
        if (!object || !object->IsActiveInTree() || object == &Object())
            continue;
        for (Component* component : object->GetComponents<Component>())
            receivers.emplace_back(component);
    }
    const Ref<Collider> visitor = other;
    for (const Ref<Component>& receiver : receivers) {
        // Checked before each call, as an earlier receiver may have destroyed this one or the
        // visitor.
        if (receiver && visitor)
            (receiver.Get()->*call)(*visitor);
    }
}

void DescribeTriggerPassing(Engine::Types& types)
{
    types.Add<TriggerPassing>("TriggerPassing")
        .Base<Component>()
        .Field("passingObjects", &TriggerPassing::passingObjects);
}
