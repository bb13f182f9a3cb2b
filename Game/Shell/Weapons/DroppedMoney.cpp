/*
 * A pickup that scales its amount once, at start, by the player's earnings multiplier, and pays it
 * into the wallet when taken.
 */
#include "Game/Shell/Weapons/DroppedMoney.h"

#include "Engine/Types/Types.h"
#include "Game/Economy/Wallet.h"
#include "Game/Shell/Character/Player.h"
#include "Game/Shell/Sounds.h"

void DroppedMoney::OnStart()
{
    // An amount of 10 at a multiplier of 1.5 becomes 15.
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
