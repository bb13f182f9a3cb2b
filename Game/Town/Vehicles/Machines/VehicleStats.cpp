/*
 * Decides which of a vehicle's pads is out, where the pads stand and when they show. Entering,
 * leaving and purchases refresh the choice between boarding and buying through UpdateButtonsView
 * at once, and the KeepButtons routine repeats it about once a second. That routine alone switches
 * the parent of both buttons. Placing moves the object above that parent, always in the vehicle's
 * space, and starts from the spot that OnWake records, so waking must come before any placing.
 */
#include "Game/Town/Vehicles/Machines/VehicleStats.h"

#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Navigation/NavigationObstacle.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/IMissions.h"
#include "Game/Base/Switching.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Extensions/VectorExtensionMethods.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Pads/TriggerInGameButton.h"
#include "Game/Town/Vehicles/Seats/WayOut.h"

#include <algorithm>

using VectorExtensionMethods::WithX;

namespace {

constexpr float DrivingUp = 12; // Metres.

float LevelOf(std::string_view upgrade)
{
    const int level = UpgradeController::Instance ? UpgradeController::Instance->GetUpgradeLevel(upgrade) : 0;
    // Without a controller, or at level 0, this gives 1, so callers can multiply by it; a level of
    // 250 gives 200.
    return std::clamp(static_cast<float>(level), 1.0f, VehicleStats::HighestLevel);
}

// Who stands on two of them at once boards the wrong machine, or pays for it.
bool IsOnPadOfAnother(const SceneObject& machine, Vector3 place)
{
    constexpr float reach = 0.8f; // Metres.
    return std::ranges::any_of(Physics::OverlapSphere(place, reach), [&](const Collider* collider) {
        // The machine's own pads hang below it and are left out, or they would bar the very place
        // where they stand.
        return collider->Object().GetComponent<TriggerInGameButton>() && !collider->Object().IsBelow(machine);
    });
}

} // namespace

float VehicleStats::EngineLevel()
{
    return LevelOf("engine");
}

float VehicleStats::LoadoutLevel()
{
    return LevelOf("loadout");
}

bool VehicleStats::IsUnlocked() const
{
    // The name of the object is the key to the catalogue, so renaming the object changes which
    // purchase counts. A forced unlock never asks the catalogue.
    return forceUnlocked || VehicleCatalogue::IsBought(Object().Name());
}

void VehicleStats::UpdateButtonsView() const
{
    const bool isUnlocked = IsUnlocked();
    SetActive(getInButton, isUnlocked);
    SetActive(buyButton, !isUnlocked);
    const auto* vehicle = Object().GetComponent<VehicleDriver>();
    // A vehicle without a VehicleDriver counts as empty, so its icons depend on IsToBeHad alone.
    SetActive(usageIcons, IsToBeHad() && !(vehicle && vehicle->isDriverInside()));
}

// At any time, and out of turn.
bool VehicleStats::IsPaidFor() const
{
    // The price keeps out the free ones: they are unlocked as well, but still have to wait for
    // their mission in AreButtonsAllowed.
    return vehicleParameter && vehicleParameter->price > 0 && IsUnlocked();
}

// Who sees the icons of one that is not, looks in vain for its pad.
bool VehicleStats::IsToBeHad() const
{
    return IsPaidFor() || !allowBuyUntilOtherBought || allowBuyUntilOtherBought->IsUnlocked();
}

void VehicleStats::OnWake()
{
    UpdateButtonsView();
    // Taken before anything moves the pads, and in local space, so it holds wherever the vehicle
    // is driven later.
    if (const SceneObject* pads = Pads())
        usualPlaceOfPads = pads->LocalPosition();
    if (auto* driver = Object().GetComponent<VehicleDriver>()) {
        Listen(driver->OnDriverEnterEvent, [this] { UpdateButtonsView(); });
        // The pads follow the side on which he stands when the event is raised, so he has to be in
        // his new place by then.
        Listen(driver->OnDriverExitEvent, [this] {
            UpdateButtonsView();
            if (Player::Instance)
                PlacePadsFor(Player::Instance->Object().Position());
        });
    }
    // The name is ignored on purpose: the purchase of another vehicle can release this one through
    // allowBuyUntilOtherBought.
    Listen(VehicleCatalogue::OnVehicleBoughtEvent(), [this](const std::string&) { UpdateButtonsView(); });
}

void VehicleStats::OnStart()
{
    // Marks a free vehicle as bought. The key must match the object's name, so an object that
    // borrows the record of another vehicle leaves it alone.
    if (vehicleParameter && vehicleParameter->keyHashName == Object().Name() && vehicleParameter->price <= 0)
        vehicleParameter->SetIsBought(true);
}

SceneObject* VehicleStats::Pads() const
{
    // When the buttons hang directly on the vehicle there is nothing to move, since moving their
    // parent would move the vehicle itself.
    SceneObject* pads = vehicleButtons ? vehicleButtons->Parent() : nullptr;
    return pads == &Object() ? nullptr : pads;
}

void VehicleStats::PlacePadsAsUsual() const
{
    if (SceneObject* pads = Pads())
        pads->SetLocalPosition(usualPlaceOfPads);
}

// The wall that kept him from the usual side would keep him from the pads there as well.
void VehicleStats::PlacePadsFor(Vector3 driver) const
{
    constexpr float beside = 1; // Metres from the middle.
    PlacePadsAsUsual();
    // Mirrors the pads only for a driver who stands clearly on the side of positive x. With the
    // usual x at -2, a driver at 1.5 brings them to 2, while one at 0.5, as on the roof, leaves
    // them at -2.
    if (Pads() && Object().ToLocal(driver).x > beside)
        Pads()->SetLocalPosition(WithX(usualPlaceOfPads, -usualPlaceOfPads.x));
    // The mirrored side may be barred too, so the choice made above is only a first try.
    KeepPadsClear();
}

// Of walls, and of whatever is parked beside it later, with its pads, and where he can get. Where every side is barred
// they stay.
void VehicleStats::KeepPadsClear() const
{
    SceneObject* pads = Pads();
    const auto* outline = Object().GetComponent<Engine::NavigationObstacle>();
    if (!pads || !outline || !Player::Instance)
        return;
    const Vector3 him = Player::Instance->Object().Position();
    // A place must be open to walking from the middle of the vehicle, off the pads of other
    // machines, and within the player's reach.
    const auto isClear = [&](Vector3 place) {
        return CanWalk(Object(), Object().Position(), place, Traffic::DrivesOn) && !IsOnPadOfAnother(Object(), place)
            && !Engine::NavigationMesh::IsCutOff(him, place);
    };
    // Pads that stand well stay put, even when the usual side has become free again; otherwise
    // they would jump about between two checks.
    if (isClear(pads->Position()))
        return;
    // Who happens to stand there did not ask to get in.
    const auto isUnderHisFeet = [&](Vector3 place) { return Distance(him, place) < 1; };
    constexpr float gap = 1.2f; // Metres.
    // Half the length and the gap, measured from the centre of the outline: a length of 6 with the
    // centre at z 0.5 gives 4.2, and so places at z -3.7 and 4.7.
    const float end = outline->size.z / 2 + gap;
    const Vector3 usual = usualPlaceOfPads;
    // In order of preference: the usual side, the opposite one, then the two ends. The first that
    // passes is taken.
    for (const Vector3 place :
        {usual, WithX(usual, -usual.x), {0, usual.y, outline->center.z - end}, {0, usual.y, outline->center.z + end}}) {
        if (isClear(Object().ToWorld(place)) && !isUnderHisFeet(Object().ToWorld(place)))
            return pads->SetLocalPosition(place);
    }
}

Routine VehicleStats::KeepButtons()
{
    // Hidden at first, and shown after 0.8 seconds at the earliest, when the view has been updated
    // once. The loop has no end of its own; OnDisabled stops it.
    SetActive(vehicleButtons, false);
    co_await Seconds(0.3);
    while (true) {
        UpdateButtonsView();
        co_await Seconds(0.5);
        SetActive(vehicleButtons, AreButtonsAllowed());
        // Who drives up to them wants to change over.
        const VehicleDriver* driven = VehicleDriver::CurrentVehicleDriver();
        // The vehicle that he drives is at distance 0 from itself, so its own pads are not moved
        // during the ride either.
        if (!driven || Distance(driven->Object().Position(), Object().Position()) > DrivingUp)
            KeepPadsClear();
        co_await Seconds(0.5);
    }
}

bool VehicleStats::AreButtonsAllowed() const
{
    // With a threshold of 3 and Behind() at 2 the buttons stay away, unless the vehicle is paid
    // for. A paused game hides them in both cases.
    const bool isDue = IsToBeHad() && IMissions::Behind() >= allowVehicleButtonsUponMission;
    return !GameManager::IsGamePaused() && (isDue || IsPaidFor());
}

void DescribeVehicleStats(Engine::Types& types)
{
    types.Add<VehicleStats>("VehicleStats")
        .Base<Component>()
        .Field("vehicleParameter", &VehicleStats::vehicleParameter)
        .Field("vehicleButtons", &VehicleStats::vehicleButtons)
        .Field("getInButton", &VehicleStats::getInButton)
        .Field("buyButton", &VehicleStats::buyButton)
        .Field("usageIcons", &VehicleStats::usageIcons)
        .Field("forceUnlocked", &VehicleStats::forceUnlocked)
        .Field("allowVehicleButtonsUponMission", &VehicleStats::allowVehicleButtonsUponMission)
        .Field("allowBuyUntilOtherBought", &VehicleStats::allowBuyUntilOtherBought)
        .Field("isTransportVehicle", &VehicleStats::isTransportVehicle)
        .Field("isDemolitionVehicle", &VehicleStats::isDemolitionVehicle)
        .Field("isBulldozerVehicle", &VehicleStats::isBulldozerVehicle)
        .Field("isCompactorVehicle", &VehicleStats::isCompactorVehicle)
        .Field("isMiningVehicle", &VehicleStats::isMiningVehicle);
}
