/*
 * Takes a mission from its end to its payout. A win is stored first and announced through Due
 * after a delay, a loss at once; the page then calls Tell, Count and Pay in that order. The stage
 * keeps a second outcome out meanwhile, and the stored win and promised pay let both be made good
 * after a restart.
 */
#include "Game/Base/MissionOutcome.h"

#include "Engine/Objects/World.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/IMissions.h"

namespace {

const StoredValue<int> StoredAttempts{"player_missions_attempts"};
const StoredValue<int> PromisedMoney{"PromisedMoney"};
const StoredValue<int> PromisedDiamonds{"PromisedDiamonds"};

// When the mission of the present world was won that no page has told of; empty when there is none.
StoredValue<std::string> UntoldWin()
{
    // Needs live missions, so callers test IMissions::Ins first.
    return {"UntoldWin" + IMissions::Ins->WorldOfMissions()};
}

} // namespace

MissionOutcome& MissionOutcome::Current()
{
    return World::Current().Room<MissionOutcome>();
}

int MissionOutcome::Attempts()
{
    return StoredAttempts.Get();
}

void MissionOutcome::SetAttempts(int value)
{
    StoredAttempts.Set(value);
}

void MissionOutcome::WinAfter(float delay)
{
    if (IsPending() || HasLost() || !Due.HasHandlers() || !IMissions::Ins)
        return;
    UntoldWin().Set(UtcTime::Write(UtcTime::Now()));
    // Written out before the delay begins, so that a game closed while waiting still keeps the
    // win.
    Engine::Preferences::Flush();
    TellWinAfter(delay);
}

// Until the world comes anew, which brings other missions.
bool MissionOutcome::HasLost() const
{
    // Without the first test, nothing lost and no missions would compare equal and count as a
    // loss.
    return lostMissions && lostMissions == IMissions::Ins;
}

bool MissionOutcome::IsWinUntold()
{
    return IMissions::Ins && !UntoldWin().Get().empty();
}

UtcTime::Moment MissionOutcome::End()
{
    // A stored moment that cannot be read also gives the present time.
    const auto win = IMissions::Ins ? UtcTime::Read(UntoldWin().Get()) : std::nullopt;
    return win.value_or(UtcTime::Now());
}

void MissionOutcome::TellWinAfter(float delay)
{
    if (stage != Stage::None || !IsWinUntold())
        return;
    stage = Stage::Coming;
    World::Current().RunningRoutines().Start(TellWin(delay), nullptr);
}

Routine MissionOutcome::TellWin(float delay)
{
    co_await RealSeconds(delay);
    // Must come before the event: Tell refuses any stage but None, so a page that answers Due
    // directly would be turned away.
    stage = Stage::None;
    // One who has left for another world is told as soon as he is back.
    if (IsWinUntold())
        Due.Raise(true);
}

bool MissionOutcome::Lose()
{
    if (HasLost())
        return true;
    if (IsPending() || !Due.HasHandlers() || !IMissions::Ins || !IMissions::Ins->IsMissionInitialized())
        return false;
    Due.Raise(false);
    return true;
}

bool MissionOutcome::Tell(bool won)
{
    // Does not ask IsPending, which is true for every untold win and would refuse the very page
    // that tells of it.
    if (stage != Stage::None || !IMissions::Ins)
        return false;
    stage = Stage::Told;
    isWon = won;
    return true;
}

void MissionOutcome::Count()
{
    SetAttempts(Amounts::Sum(Attempts(), 1));
    if (isWon)
        UntoldWin().Set({});
    else
        lostMissions = IMissions::Ins;
    Counted.Raise(isWon);
}

void MissionOutcome::Promise(int money, int redDiamonds)
{
    PromisedMoney.Set(money);
    PromisedDiamonds.Set(redDiamonds);
}

bool MissionOutcome::Pay(int money, int redDiamonds)
{
    if (stage != Stage::Told)
        return false;
    // Replaces the promised minimum with the final sum, so the two are never added together.
    Promise(money, redDiamonds);
    PayPromised();
    return true;
}

void MissionOutcome::PayPromised()
{
    if (stage == Stage::Told)
        stage = Stage::None;
    const int money = PromisedMoney.Get();
    const int redDiamonds = PromisedDiamonds.Get();
    // Cleared before the wallet is touched, so that a handler of its events that gets here again
    // finds 0 and nothing is paid twice.
    Promise(0, 0);
    if (money > 0)
        Wallet::AddMoney(money);
    if (redDiamonds > 0)
        Wallet::AddRedDiamonds(redDiamonds);
}
