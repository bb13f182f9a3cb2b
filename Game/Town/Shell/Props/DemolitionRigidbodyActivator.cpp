/*
 * Turns a contact or a trigger entry into a knock on the other object, provided that object itself
 * carries a DemolitionRigidbodyController.
 */
#include "Game/Town/Shell/Props/DemolitionRigidbodyActivator.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Props/DemolitionRigidbodyController.h"

namespace {

void Knock(const SceneObject& object)
{
    // Step 1 frees the touched prop alone, and it gets no activator, so it does not knock further
    // props loose in its turn.
    if (auto* prop = object.GetComponent<DemolitionRigidbodyController>())
        prop->ActivateRigidBody(1, false, false);
}

} // namespace

void DemolitionRigidbodyActivator::OnContactBegin(const Contact& contact)
{
    Knock(*contact.otherObject);
}

void DemolitionRigidbodyActivator::OnTriggerEnter(Collider& other)
{
    Knock(other.Object());
}

void DescribeDemolitionRigidbodyActivator(Engine::Types& types)
{
    types.Add<DemolitionRigidbodyActivator>("DemolitionRigidbodyActivator").Base<Component>();
}
