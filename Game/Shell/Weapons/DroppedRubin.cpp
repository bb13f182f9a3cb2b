/*
 * When taken, adds its amount to the wallet's red diamonds, with no multiplier applied here.
 */
#include "Game/Shell/Weapons/DroppedRubin.h"

#include "Engine/Types/Types.h"
#include "Game/Economy/Wallet.h"

void DroppedRubin::Take()
{
    Wallet::AddRedDiamonds(rubinAmount);
}

void DescribeDroppedRubin(Engine::Types& types)
{
    types.Add<DroppedRubin>("DroppedRubin").Base<Pickup>().Field("rubinAmount", &DroppedRubin::rubinAmount);
}
