#include "Game/Base/MissionOutcome.h"

#include "Engine/Objects/World.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/IMissions.h"

namespace {

const StoredValue<int> StoredAttempts{"player_missions_attempts"};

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
    if (IsPending() || !Due.HasHandlers() || !IMissions::Ins)
        return;
    stage = Stage::Coming;
    world = IMissions::Ins->WorldOfMissions();
    mission = IMissions::Ins->CurrentMission();
    World::Current().RunningRoutines().Start(WinLater(delay), nullptr);
}

Routine MissionOutcome::WinLater(float delay)
{
    co_await RealSeconds(delay);
    stage = Stage::None;
    // One who has left for another world wins as soon as he is back.
    const Ref<IMissions>& missions = IMissions::Ins;
    if (missions && missions->WorldOfMissions() == world && missions->CurrentMission() == mission)
        Due.Raise(true);
}

bool MissionOutcome::Lose()
{
    if (IsPending() || !Due.HasHandlers() || !IMissions::Ins || !IMissions::Ins->IsMissionInitialized())
        return false;
    Due.Raise(false);
    return true;
}

bool MissionOutcome::Tell(bool won)
{
    if (IsPending() || !IMissions::Ins)
        return false;
    stage = Stage::Told;
    isWon = won;
    return true;
}

void MissionOutcome::Count()
{
    SetAttempts(Amounts::Sum(Attempts(), 1));
    Counted.Raise(isWon);
}

void MissionOutcome::Drop()
{
    if (stage == Stage::Told)
        stage = Stage::None;
}

bool MissionOutcome::Pay(int money, int redDiamonds)
{
    if (stage != Stage::Told)
        return false;
    stage = Stage::None;
    Wallet::AddMoney(money);
    if (redDiamonds > 0)
        Wallet::AddRedDiamonds(redDiamonds);
    return true;
}
