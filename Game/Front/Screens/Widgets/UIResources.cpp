/*
 * Keeps three labels in step with the Wallet. Money and red diamonds run towards their amounts in
 * every frame, while tickets change at once when the Wallet reports a change. Being enabled sets
 * all three without a run.
 */
#include "Game/Front/Screens/Widgets/UIResources.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Wallet.h"
#include "UI/Controls/Label.h"

void UIResources::OnWake()
{
    Listen(Wallet::OnResourcesChanged(), [this] { ticketsAmountLabel->SetContent(Wallet::TicketsAmount()); });
}

void UIResources::UpdateView()
{
    // Jump also clears the speed, so a run broken off when the object was disabled does not go on.
    money.Jump(Wallet::MoneyAmount(), moneyAmountLabel.Get());
    redDiamonds.Jump(Wallet::RedDiamondsAmount(), redDiamondsAmountLabel.Get());
    ticketsAmountLabel->SetContent(Wallet::TicketsAmount());
}

void UIResources::OnUpdate()
{
    constexpr float countingTime = 0.2f;
    // Scaled time would stand still in a pause, and the counting with it.
    const float frameTime = Clock::UnscaledFrameTime();
    money.Follow(Wallet::MoneyAmount(), moneyAmountLabel.Get(), countingTime, frameTime);
    redDiamonds.Follow(Wallet::RedDiamondsAmount(), redDiamondsAmountLabel.Get(), countingTime, frameTime);
}

void DescribeUIResources(Engine::Types& types)
{
    types.Add<UIResources>("UIResources")
        .Base<Component>()
        .Field("moneyAmountLabel", &UIResources::moneyAmountLabel)
        .Field("redDiamondsAmountLabel", &UIResources::redDiamondsAmountLabel)
        .Field("ticketsAmountLabel", &UIResources::ticketsAmountLabel);
}
