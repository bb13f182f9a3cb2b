#include "Game/Front/Screens/Widgets/UIResources.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Wallet.h"
#include "UI/Controls/Label.h"

void UIResources::OnWake()
{
    Listen(Wallet::OnResourcesChanged(), [this] { UpdateView(); });
}

void UIResources::UpdateView() const
{
    moneyAmountLabel->SetContent(Wallet::MoneyAmount());
    redDiamondsAmountLabel->SetContent(Wallet::RedDiamondsAmount());
    ticketsAmountLabel->SetContent(Wallet::TicketsAmount());
}

void DescribeUIResources(Engine::Types& types)
{
    types.Add<UIResources>("UIResources")
        .Base<Component>()
        .Field("moneyAmountLabel", &UIResources::moneyAmountLabel)
        .Field("redDiamondsAmountLabel", &UIResources::redDiamondsAmountLabel)
        .Field("ticketsAmountLabel", &UIResources::ticketsAmountLabel);
}
