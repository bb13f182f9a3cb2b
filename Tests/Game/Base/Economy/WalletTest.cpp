/*
 * Checks the balances of the wallet at their edges: spending one more than there is, setting what
 * is already there, and adding beyond the largest int. Each test makes its own world, and the
 * wallet is then used through its static functions.
 */
#include "Game/Base/Economy/Wallet.h"

#include "GameWorld.h"

#include <gtest/gtest.h>

#include <limits>

TEST(Wallet, SpendsUpToTheBalanceOfTheRightCurrency)
{
    const GameWorld world;
    Wallet::SetMoneyAmount(100);
    Wallet::SetRedDiamondsAmount(5);
    // Each refusal leaves the balances alone, or the exact sum of 100 could not be paid below.
    EXPECT_FALSE(Wallet::TrySpend({PriceType::Money, 101}));
    EXPECT_FALSE(Wallet::TrySpend({PriceType::RedDiamonds, 6}));
    EXPECT_FALSE(Wallet::TrySpend({PriceType::None, 1}));
    EXPECT_FALSE(Wallet::TrySpendTickets(1));
    EXPECT_TRUE(Wallet::TrySpend({PriceType::Money, 100}));
    EXPECT_EQ(Wallet::MoneyAmount(), 0);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 5);
}

TEST(Wallet, AnEqualAmountIsNoChangeButRefreshesTheWindows)
{
    const GameWorld world;
    int changes = 0;
    std::vector<Currency> sets;
    const Subscription changed = Wallet::OnResourcesChanged().Subscribe([&] { changes++; });
    const Subscription set = Wallet::OnAmountSet().Subscribe([&](Currency currency) { sets.push_back(currency); });
    // Only this one changes a balance, from 0 to 7. The next two set an equal amount and are
    // announced as set only, and the refused spending of 8 is not announced at all.
    Wallet::SetMoneyAmount(7);
    Wallet::AddRedDiamonds(0);
    Wallet::SetTicketsAmount(0);
    Wallet::TrySpendMoney(8);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(sets, (std::vector{Currency::Money, Currency::RedDiamonds, Currency::Tickets}));
}

TEST(Wallet, AFullOneStaysFull)
{
    const GameWorld world;
    constexpr int most = std::numeric_limits<int>::max();
    Wallet::SetMoneyAmount(most - 7);
    Wallet::SetRedDiamondsAmount(most - 7);
    // The sum would lie 28 above the largest int and must stop there instead of turning negative.
    Wallet::AddMoney(35);
    Wallet::AddRedDiamonds(35);
    // Spending less than nothing adds, and on a full wallet that has to stop at the limit too.
    EXPECT_TRUE(Wallet::TrySpendMoney(-1));
    EXPECT_EQ(Wallet::MoneyAmount(), most);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), most);
}
