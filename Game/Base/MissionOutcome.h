#pragma once

#include "Game/Base/Economy/UtcTime.h"
#include "Game/Base/Names.h"

class IMissions;

// How the live mission ends: from the moment it is won or lost until its pay is in the wallet. There is one at a time.
// It outlives the world of its mission.
class MissionOutcome final {
public:
    static MissionOutcome& Current();

    // Stored: the results that the player has seen, and reloads after the first of them.
    static int Attempts();
    static void SetAttempts(int value);

    // The page comes after seconds of real time. Until then nothing can lose the mission any more: the win is stored,
    // so that its page also comes to one who leaves the game or the world before. Who has lost wins nothing until the
    // world comes anew.
    void WinAfter(float delay);
    // A mission of this world is won, and no page has told of it.
    static bool IsWinUntold();
    // When that was; without one, now.
    static UtcTime::Moment End();
    // Does nothing unless there is such a win.
    void TellWinAfter(float delay);
    // False while an outcome is pending, when no mission is live, and where no page would tell of it. Who has lost
    // loses nothing more until the world comes anew.
    bool Lose();

    // A page is on its way, or waits for its payout.
    bool IsPending() const { return stage != Stage::None || IsWinUntold(); }
    // The player reads it.
    bool IsTold() const { return stage == Stage::Told; }
    bool IsWon() const { return isWon; }

    // The rest is for the pages that tell of it. One that is asked to by somebody else calls Tell itself; it is refused
    // while an outcome is pending.
    Event<bool> Due; // Won or lost.
    Event<> OnShowResultsWindowEvent;
    bool Tell(bool won);
    // After what the page says of the mission that has ended, and before what it says of the next.
    void Count();
    Event<bool> Counted;
    // What the page pays at least. Stored until it has paid.
    static void Promise(int money, int redDiamonds);
    // False when it is paid already.
    bool Pay(int money, int redDiamonds);
    // Pays what a page has promised that has gone, or went with the game.
    void PayPromised();

private:
    enum class Stage { None, Coming, Told };

    bool HasLost() const;
    Routine TellWin(float delay);

    Stage stage = Stage::None;
    bool isWon = false;
    Ref<IMissions> lostMissions; // Those of the world in which he has lost.
};
