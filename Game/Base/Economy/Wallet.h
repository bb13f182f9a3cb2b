#pragma once

#include "Game/Base/Names.h"

enum class PriceType { None, Money, RedDiamonds };

enum class Currency { Money, RedDiamonds, Tickets };

// The price of one thing in a store.
struct PriceItem {
    PriceType priceType = PriceType::None;
    int amount = 0;
};

// The player's three currencies. Stored at once on every change; nothing limits an amount but the balance that a spend
// needs.
class Wallet {
public:
    static Event<>& OnResourcesChanged();
    // After that, and also when an amount is set to what it was: for windows that depend on it.
    static Event<Currency>& OnAmountSet();

    static int MoneyAmount();
    static int RedDiamondsAmount();
    static int TicketsAmount();
    static void SetMoneyAmount(int value);
    static void SetRedDiamondsAmount(int value);
    static void SetTicketsAmount(int value);

    // Sums stop at the limits of an int.
    static void AddMoney(int amount);
    static void AddRedDiamonds(int amount);
    static void AddTickets(int amount);

    // False when the balance is too small; nothing has changed then.
    static bool TrySpendMoney(int amount);
    static bool TrySpendRedDiamonds(int amount);
    static bool TrySpendTickets(int amount);
    // False for a price of no currency too.
    static bool TrySpend(const PriceItem& price);
};
