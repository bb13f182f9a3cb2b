#include "Game/Front/Screens/Stores/StoreWindow.h"

#include "Engine/Canvas/Controls/ScrollArea.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Windows.h"

void StoreWindow::Show(const Halvern::UI::ShowCall& args)
{
    if (blockStoreWindow)
        return args->OnFailCallback();
    StandardWindow::Show(args);
}

void StoreWindow::ShowMoneySection()
{
    scrollRect->SetPosition({0, 1});
    Show();
}

void StoreWindow::ShowGemsSection()
{
    scrollRect->SetPosition({0, 0.5f});
    Show();
}

void OfferCurrency(PriceType lacking)
{
    auto* store = FindWindow<StoreWindow>();
    if (!store)
        return;
    if (lacking == PriceType::RedDiamonds)
        store->ShowGemsSection();
    else
        store->ShowMoneySection();
}

void DescribeStoreWindow(Engine::Types& types)
{
    types.Add<StoreWindow>("StoreWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Field("blockStoreWindow", &StoreWindow::blockStoreWindow)
        .Field("showResourcesHUD", &StoreWindow::showResourcesHUD)
        .Field("scrollRect", &StoreWindow::scrollRect)
        .Operation("ShowMoneySection", &StoreWindow::ShowMoneySection)
        .Operation("ShowGemsSection", &StoreWindow::ShowGemsSection);
}
