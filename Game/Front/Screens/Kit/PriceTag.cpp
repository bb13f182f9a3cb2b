/*
 * Shows an amount with its currency's icon: the diamond for RedDiamonds, the money icon for every
 * other price type. Both icon and label must be set beforehand.
 */
#include "Game/Front/Screens/Kit/PriceTag.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "UI/Controls/Label.h"

void PriceTag::Show(const PriceItem& price)
{
    icon->texture = price.priceType == PriceType::RedDiamonds ? diamondIcon : moneyIcon;
    label->SetContent(price.amount);
}

void DescribePriceTag(Engine::Types& types)
{
    types.Add<PriceTag>("PriceTag")
        .Base<Component>()
        .Field("icon", &PriceTag::icon)
        .Field("label", &PriceTag::label)
        .Field("moneyIcon", &PriceTag::moneyIcon)
        .Field("diamondIcon", &PriceTag::diamondIcon);
}
