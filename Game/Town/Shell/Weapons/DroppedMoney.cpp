/*
 * Pays the player for money he picks up: the sum is scaled once at the start, and Pickup's flight
 * ends in Take, which credits it.
 */
#include "Game/Town/Shell/Weapons/DroppedMoney.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Sounds.h"
#include "Game/Town/Shell/Character/Player.h"

void DroppedMoney::OnStart()
{
    // The bonus counts as it stands now, not when the money is taken.
    moneyAmount = RoundToInt(static_cast<float>(moneyAmount) * Player::EarningsMultiplier());
}

void DroppedMoney::Take()
{
    Wallet::AddMoney(moneyAmount);
    PlaySound("take_money");
}

void DescribeDroppedMoney(Engine::Types& types)
{
    types.Add<DroppedMoney>("DroppedMoney").Base<Pickup>().Field("moneyAmount", &DroppedMoney::moneyAmount);
}
