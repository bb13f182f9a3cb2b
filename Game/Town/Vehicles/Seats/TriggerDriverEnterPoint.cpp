/*
 * Offers a vehicle's button to whoever stands in the trigger and takes it back when he leaves.
 * Both calls find him through FindDriver.
 */
#include "Game/Town/Vehicles/Seats/TriggerDriverEnterPoint.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"

PlayerInteraction* TriggerDriverEnterPoint::FindDriver(const Collider& other) const
{
    // No driver is found without a button, which is why the callers may use the button unchecked.
    const bool counts = buttonVehicle && driverLayerMask.Has(other.Layer());
    return counts ? other.Object().GetComponent<PlayerInteraction>() : nullptr;
}

void TriggerDriverEnterPoint::OnTriggerStay(Collider& other)
{
    // Repeated for as long as he stays, so an offer lost in between is made again.
    if (PlayerInteraction* driver = FindDriver(other))
        driver->Offer(*buttonVehicle);
}

void TriggerDriverEnterPoint::OnTriggerExit(Collider& other)
{
    if (PlayerInteraction* driver = FindDriver(other))
        driver->Withdraw(*buttonVehicle);
}

void DescribeTriggerDriverEnterPoint(Engine::Types& types)
{
    types.Add<TriggerDriverEnterPoint>("TriggerDriverEnterPoint")
        .Base<Component>()
        .Field("driverLayerMask", &TriggerDriverEnterPoint::driverLayerMask)
        .Field("buttonVehicle", &TriggerDriverEnterPoint::buttonVehicle);
}
