/*
 * Opens the currency store at the section asked for, or refuses to open it at all. OfferCurrency
 * finds the window, sets the time before which the offers take no taps, and then scrolls and shows
 * it. OnUpdate compares the clock with that time each frame and gives the offers their taps back.
 */
#include "Game/Front/Screens/Stores/StoreWindow.h"

#include "Engine/Canvas/CanvasGroup.h"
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

void StoreWindow::OnUpdate()
{
    if (offers)
        offers->blocksPointer = Clock::RealTime() >= opensAt;
}

void OfferCurrency(PriceType lacking)
{
    constexpr double surprise = 0.8; // Seconds. Who buys quickly would begin a video by his next tap.
    auto* store = FindWindow<StoreWindow>();
    if (!store)
        return;
    store->opensAt = Clock::RealTime() + surprise;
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
        .Field("offers", &StoreWindow::offers)
        .Operation("ShowMoneySection", &StoreWindow::ShowMoneySection)
        .Operation("ShowGemsSection", &StoreWindow::ShowGemsSection);
}
