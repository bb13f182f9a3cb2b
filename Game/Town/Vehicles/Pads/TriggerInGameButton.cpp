/*
 * Turns standing in a trigger into a press, and a press into getting in, paying or raising an
 * event. OnTriggerStay filters the visitor and fills the progress shared through HoldProgress;
 * when that is full it calls the action for the pad's type. Three things hold a pad back: its
 * switch, a block time that OnUpdate counts down, and the place where the player last stepped out
 * of its vehicle. Paying differs from the other actions, as it refills the progress itself and so
 * repeats at every step.
 */
#include "Game/Town/Vehicles/Pads/TriggerInGameButton.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/KiloFormat.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Pads/HoldProgress.h"

#include <algorithm>
#include <utility>

namespace {

// Seconds.
constexpr float BlockAfterPress = 3;
// Sets the size of an instalment in BuyVehicle, not a timer: a price too low to be split that
// finely is paid sooner.
constexpr float PayingTime = 6;
constexpr float BarHiddenAfterPayment = 0.5f;

constexpr float ChanceOfDrop = 0.3f; // For each instalment; then once more for the banknote.
constexpr float ChanceOfBanknote = 0.8f;
constexpr float BanknoteHeight = 2.5f; // Metres.
constexpr float BanknoteScatter = 0.5f;

// A window that cannot be found does not hold the pad back.
bool IsBehindWindows()
{
    const Halvern::UI::IWindow* play = FindWindow(WindowKeys::Gameplay);
    const Halvern::UI::IWindow* store = FindWindow(WindowKeys::Store);
    return (play && !play->IsVisible()) || (store && store->IsVisible());
}

// The phone takes the focus while it rings, but he plays on.
bool IsPlayInFront()
{
    return !FindWindow(WindowKeys::Gameplay) || IsWindowFocused(WindowKeys::Gameplay)
        || IsWindowFocused(WindowKeys::Phone);
}

} // namespace

void TriggerInGameButton::OnWake()
{
    if (!vehicleDriver)
        vehicleDriver = Object().GetComponentInParents<VehicleDriver>();
    if (!vehicleDriver)
        return;
    // The place is noted when the driver leaves, and OnTriggerStay refuses him until OnUpdate
    // clears it.
    Listen(vehicleDriver->OnDriverExitEvent, [this] {
        if (Player::Instance)
            steppedOutAt = Player::Instance->Object().Position();
    });
}

void TriggerInGameButton::OnStart()
{
    // Written once here, then again after each payment and each change of language.
    RemainingPriceUpdate();
    if (auto* localization = remainingPrice ? Core::Localization() : nullptr)
        Listen(localization->LanguageChanged(), [this](const auto&) { RemainingPriceUpdate(); });
}

void TriggerInGameButton::OnUpdate()
{
    if (blockButtonTime > 0)
        blockButtonTime -= Clock::FrameTime();
    if (!steppedOutAt || !Player::Instance)
        return;
    constexpr float smallestStep = 0.2f; // Metres.
    constexpr float wayOff = 4;
    // Height is left out, so stepping down from the machine does not count as walking away.
    const float gone = (Player::Instance->Object().Position() - *steppedOutAt).Flat().Length();
    const bool walks = GameInput::Ins && GameInput::Ins->isMovingInput();
    // While he steers he must be more than 4 metres off; once he lets go, more than 0.2 will do.
    // At 1 metre the pad thus stays closed as he walks and opens when he stops.
    if (gone > (walks ? wayOff : smallestStep))
        steppedOutAt.reset();
}

// A pad that is put away counts no time, and hears nothing of the player's leaving.
void TriggerInGameButton::OnDisabled()
{
    blockButtonTime = 0;
    // The progress belongs to all pads, so only the one that was stood on may clear it. Otherwise
    // putting away a distant pad would undo a press on another.
    if (std::exchange(isStoodOn, false))
        HoldProgress::Current().GetInVehicleProgressValue = 0;
}

// A vehicle counts only with a driver inside, and never the pad's own, whose colliders would
// otherwise press the pad it carries.
bool TriggerInGameButton::IsPlayer(const Collider& collider) const
{
    const auto* player = collider.Object().GetComponent<Player>();
    const VehicleDriver* vehicle = VehicleDriver::GetVehicleDriver(&collider);
    return (player && player->isPlayer) || (vehicle && vehicle->isDriverInside() && vehicle != vehicleDriver.Get());
}

// A step adds half its length in seconds, so 1 is reached after two seconds: at a step of 0.02 s
// that is 0.01 each time, about 100 times over. It starts from 0 again after a press.
bool TriggerInGameButton::ButtonPressedProgress()
{
    float& progress = HoldProgress::Current().GetInVehicleProgressValue;
    progress += ButtonStep;
    if (progress < 1)
        return false;
    progress = 0;
    return true;
}

void TriggerInGameButton::OnTriggerStay(Collider& other)
{
    // While any of these holds, the progress is neither raised nor cleared; it is cleared by
    // leaving or by putting the pad away.
    if (!triggerLayer.Has(other.Layer()) || !isButtonActive || blockButtonTime > 0 || !IsPlayer(other)
        || IsBehindWindows() || steppedOutAt)
        return;
    // Once in a step, however many of his colliders stand here.
    if (std::exchange(lastTimeTriggered, Clock::Time()) == Clock::Time())
        return;
    isStoodOn = true;
    if (!ButtonPressedProgress())
        return;
    // The progress is back at 0 here, so the next press takes the full time again unless the
    // action changes it, as BuyVehicle does.
    switch (buttonType) {
    case ButtonType::GetInVehicle:
        return GetInVehicle();
    case ButtonType::BuyButton:
        return BuyVehicle();
    case ButtonType::ButtonPressEvent:
        return ButtonPressEvent();
    }
}

void TriggerInGameButton::OnTriggerExit(Collider& other)
{
    if (!triggerLayer.Has(other.Layer()) || !IsPlayer(other))
        return;
    isStoodOn = false;
    HoldProgress::Current().GetInVehicleProgressValue = 0;
}

// Hides the picture and stops the presses together. The trigger itself stays, so leaving it is
// still noticed.
void TriggerInGameButton::ButtonState(bool isActive)
{
    SetActive(container, isActive);
    isButtonActive = isActive;
}

void TriggerInGameButton::ButtonPressEvent()
{
    OnButtonPressed.Raise();
    SetBlockButton(BlockAfterPress);
}

void TriggerInGameButton::GetInVehicle()
{
    // Nothing is blocked when nobody can get in, so the pad can be pressed again after another two
    // seconds.
    if (!vehicleDriver || vehicleDriver->isDriverInside() || !Player::Instance)
        return;
    SetBlockButton(BlockAfterPress);
    vehicleDriver->TakePlayer();
}

// The record is found by the name of the vehicle's object, so that name must match the catalogue.
const VehicleParameter* TriggerInGameButton::ForSale() const
{
    if (!vehicleDriver || !vehicleDriver->vehicleStats || vehicleDriver->vehicleStats->IsUnlocked())
        return nullptr;
    return VehicleCatalogue::GetVehicleParameters(vehicleDriver->Object().Name());
}

void TriggerInGameButton::BuyVehicle()
{
    const VehicleParameter* record = ForSale();
    // Nothing left to pay: the label is only brought up to date, which empties it.
    if (!record || record->RemainingPrice() <= 0)
        return RemainingPriceUpdate();
    // The press is used up without a payment, and he must stand here for the full time again.
    if (!IsPlayInFront())
        return;
    const int balance = Wallet::MoneyAmount();
    // The block keeps the store from coming up again as soon as he has closed it while still
    // standing here.
    if (balance <= 0) {
        ShowWindow(WindowKeys::Store);
        return SetBlockButton(BlockAfterPress);
    }

    // A price of 3000 at a step of 0.02 s gives 10 for each step, 300 steps in all.
    const int share = Amounts::Whole(static_cast<float>(record->GetStartingPrice()) / PayingTime * Clock::PhysicsStep);
    // Never more than is owed or owned, and at least 1, so that a low price, whose share is below
    // 1, still gets paid. Both limits are at least 1 here, so the minimum cannot overdraw them.
    const int amount = std::max(std::min({share, record->RemainingPrice(), balance}), 1);
    if (record->allowPartialPayment)
        Wallet::SetMoneyAmount(balance - amount);
    const bool isSold = record->AddMoneyPartially(amount);
    if (isSold) {
        SetBlockButton(BlockAfterPress);
        PlaySound("buy_inapp");
        OnVehicleSold.Raise();
    }
    // With the second draw in DropPurchaseFunds a banknote falls at 0.3 * 0.8 = 0.24 of the
    // instalments.
    if (Random::Value() < ChanceOfDrop)
        DropPurchaseFunds();
    RemainingPriceUpdate();
    // So that the next step pays again. After the last one another pad takes this one's place, and begins anew.
    HoldProgress::Current() = {
        .GetInVehicleProgressValue = isSold ? 0.0f : 1.0f, .progressBarDisableTime = BarHiddenAfterPayment};
}

// Only for show: it takes nothing from the wallet, and does nothing if the banknote cannot be
// loaded.
void TriggerInGameButton::DropPurchaseFunds() const
{
    const auto* banknote =
        Random::Value() < ChanceOfBanknote ? Resources::Load<SceneObject>("DroppedPurchaseMoney") : nullptr;
    if (!banknote)
        return;
    // Up to half a metre around a point 2.5 metres above the pad.
    const Vector3 place =
        Object().Position() + Vector3::Up() * BanknoteHeight + Random::InsideUnitSphere() * BanknoteScatter;
    Clone(*banknote, place, Object().Rotation() * Random::Rotation());
}

void TriggerInGameButton::RemainingPriceUpdate() const
{
    if (!remainingPrice)
        return;
    const VehicleParameter* record = ForSale();
    // Empty for a vehicle that is owned, unknown or paid off.
    remainingPrice->text = record && record->RemainingPrice() > 0 ? WithSeparators(record->RemainingPrice()) : "";
}

void DescribeTriggerInGameButton(Engine::Types& types)
{
    using Type = TriggerInGameButton::ButtonType;
    types.AddEnumeration<Type>("TriggerInGameButton.ButtonType",
        {{"get in vehicle", Type::GetInVehicle}, {"buy button", Type::BuyButton},
            {"button press event", Type::ButtonPressEvent}});
    types.Add<TriggerInGameButton>("TriggerInGameButton")
        .Base<Component>()
        .Field("OnButtonPressed", &TriggerInGameButton::OnButtonPressed)
        .Field("OnVehicleSold", &TriggerInGameButton::OnVehicleSold)
        .Field("triggerLayer", &TriggerInGameButton::triggerLayer)
        .Field("buttonType", &TriggerInGameButton::buttonType)
        .Field("vehicleDriver", &TriggerInGameButton::vehicleDriver)
        .Field("container", &TriggerInGameButton::container)
        .Field("remainingPrice", &TriggerInGameButton::remainingPrice)
        .Field("iconMoney", &TriggerInGameButton::iconMoney)
        .Field("isButtonActive", &TriggerInGameButton::isButtonActive)
        .Field("blockButtonTime", &TriggerInGameButton::blockButtonTime)
        .Operation("ButtonState", &TriggerInGameButton::ButtonState)
        .Operation("SetBlockButton", &TriggerInGameButton::SetBlockButton)
        .Operation("ButtonPressEvent", &TriggerInGameButton::ButtonPressEvent)
        .Operation("GetInVehicle", &TriggerInGameButton::GetInVehicle);
}
