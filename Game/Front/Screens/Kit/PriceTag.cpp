#include "Game/Front/Screens/Kit/PriceTag.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/KiloFormat.h"
#include "UI/Controls/Label.h"

void PriceTag::Show(Currency currency, int amount)
{
    icon->texture = currency == Currency::Money ? moneyIcon : currency == Currency::Tickets ? ticketIcon : diamondIcon;
    label->SetTextDirectly(KiloFormat(amount));
}

void PriceTag::Show(const PriceItem& price)
{
    Show(price.priceType == PriceType::RedDiamonds ? Currency::RedDiamonds : Currency::Money, price.amount);
}

void DescribePriceTag(Engine::Types& types)
{
    types.Add<PriceTag>("PriceTag")
        .Base<Component>()
        .Field("icon", &PriceTag::icon)
        .Field("label", &PriceTag::label)
        .Field("moneyIcon", &PriceTag::moneyIcon)
        .Field("diamondIcon", &PriceTag::diamondIcon)
        .Field("ticketIcon", &PriceTag::ticketIcon);
}
