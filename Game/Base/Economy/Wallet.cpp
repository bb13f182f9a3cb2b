/*
 * Keeps three balances as integers in the preferences and tells listeners when one is written.
 * Setting, adding and spending all end in the local Set, which stores the value first and only
 * then plays the sound and raises the events, so a handler that reads the balance finds the new
 * one. The events and the silent times sit in one Statics, taken from the current world's room.
 */
#include "Game/Base/Economy/Wallet.h"

#include "Engine/Objects/World.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Sounds.h"

using Engine::Preferences;

namespace {

constexpr const char* MoneyKey = "MoneyAmount";
constexpr const char* RedDiamondsKey = "RedDiamondsAmount";
constexpr const char* TicketsKey = "TicketsAmount";

struct Statics {
    Event<> onResourcesChanged;
    Event<Currency> onAmountSet;
    double moneySilentUntil = 0.1; // Real time.
    double diamondsSilentUntil = 0.1;
};

Statics& TheStatics()
{
    return World::Current().Room<Statics>();
}

// Amounts that grow in many small steps would rattle.
void PlayUnlessSilent(const char* sound, double* silentUntil)
{
    // Skipped sounds do not extend the silence. After a sound at 10.0 with a draw of 0.2, a step
    // at 10.1 is silent and one at 10.3 is heard again. The starting value of 0.1 mutes the first
    // moment in the same way.
    if (silentUntil && *silentUntil >= Clock::RealTime())
        return;
    if (silentUntil)
        *silentUntil = Clock::RealTime() + Random::Range(0.1f, 0.3f);
    PlaySound(sound);
}

void Set(Currency currency, const char* key, int value, const char* sound, double* silentUntil)
{
    // Must be read before the write, since afterwards the two values would be equal and no change
    // would ever be seen.
    const bool isChanged = value != Preferences::GetInt(key);
    Preferences::SetInt(key, value);
    if (isChanged) {
        PlayUnlessSilent(sound, silentUntil);
        Wallet::OnResourcesChanged().Raise();
    }
    Wallet::OnAmountSet().Raise(currency);
}

bool TrySpendFrom(int balance, int amount, void (*set)(int))
{
    // Spending the whole balance is allowed: 100 from 100 leaves 0, while 101 from 100 returns
    // before the setter runs, so neither sound nor event follows.
    if (balance < amount)
        return false;
    set(Amounts::Difference(balance, amount));
    return true;
}

} // namespace

Event<>& Wallet::OnResourcesChanged()
{
    return TheStatics().onResourcesChanged;
}

Event<Currency>& Wallet::OnAmountSet()
{
    return TheStatics().onAmountSet;
}

int Wallet::MoneyAmount()
{
    return Preferences::GetInt(MoneyKey);
}

int Wallet::RedDiamondsAmount()
{
    return Preferences::GetInt(RedDiamondsKey);
}

int Wallet::TicketsAmount()
{
    return Preferences::GetInt(TicketsKey);
}

void Wallet::SetMoneyAmount(int value)
{
    Set(Currency::Money, MoneyKey, value, "take_money", &TheStatics().moneySilentUntil);
}

void Wallet::SetRedDiamondsAmount(int value)
{
    Set(Currency::RedDiamonds, RedDiamondsKey, value, "take_diamond", &TheStatics().diamondsSilentUntil);
}

void Wallet::SetTicketsAmount(int value)
{
    // Without a silent time, each change in tickets is heard.
    Set(Currency::Tickets, TicketsKey, value, "pickup_ticket", nullptr);
}

void Wallet::AddMoney(int amount)
{
    SetMoneyAmount(Amounts::Sum(MoneyAmount(), amount));
}

void Wallet::AddRedDiamonds(int amount)
{
    SetRedDiamondsAmount(Amounts::Sum(RedDiamondsAmount(), amount));
}

void Wallet::AddTickets(int amount)
{
    SetTicketsAmount(Amounts::Sum(TicketsAmount(), amount));
}

bool Wallet::TrySpendMoney(int amount)
{
    return TrySpendFrom(MoneyAmount(), amount, &SetMoneyAmount);
}

bool Wallet::TrySpendRedDiamonds(int amount)
{
    return TrySpendFrom(RedDiamondsAmount(), amount, &SetRedDiamondsAmount);
}

bool Wallet::TrySpendTickets(int amount)
{
    return TrySpendFrom(TicketsAmount(), amount, &SetTicketsAmount);
}

bool Wallet::TrySpend(const PriceItem& price)
{
    switch (price.priceType) {
    case PriceType::Money:
        return TrySpendMoney(price.amount);
    case PriceType::RedDiamonds:
        return TrySpendRedDiamonds(price.amount);
    case PriceType::None:
        // Tickets have no PriceType, so a PriceItem cannot be paid with them; they go through
        // TrySpendTickets.
        break;
    }
    return false;
}

void DescribeWallet(Engine::Types& types)
{
    types.AddEnumeration<PriceType>(
        "PriceType", {{"None", PriceType::None}, {"Money", PriceType::Money}, {"RedDiamonds", PriceType::RedDiamonds}});
    types.Add<PriceItem>("PriceItem").Field("priceType", &PriceItem::priceType).Field("amount", &PriceItem::amount);
}
