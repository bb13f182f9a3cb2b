#include "Game/Front/Screens/Play/ResourcesHUD.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Wallet.h"
#include "UI/Controls/Label.h"

void ResourcesHUD::UpdateView()
{
    redDiamondsLabel->SetContent(Wallet::RedDiamondsAmount());
    moneysLabel->SetContent(Wallet::MoneyAmount());
    ticketsLabel->SetContent(Wallet::TicketsAmount());
}

void ResourcesHUD::Initialize()
{
    Listen(Wallet::OnAmountSet(), [this](Currency) { UpdateView(); });
    HudWindow::Initialize();
}

void ResourcesHUD::OnWillShow()
{
    UpdateView();
    HudWindow::OnWillShow();
}

void DescribeResourcesHUD(Engine::Types& types)
{
    types.Add<ResourcesHUD>("ResourcesHUD")
        .Base<Halvern::UI::HudWindow>()
        .Field("redDiamondsLabel", &ResourcesHUD::redDiamondsLabel)
        .Field("moneysLabel", &ResourcesHUD::moneysLabel)
        .Field("ticketsLabel", &ResourcesHUD::ticketsLabel);
}
