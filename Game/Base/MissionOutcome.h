#pragma once

#include "Game/Base/Names.h"

// How the live mission ends: from the moment it is won or lost until its pay is in the wallet. There is one at a time.
// It outlives the world of its mission, and so knows that one by name and number.
class MissionOutcome final {
public:
    static MissionOutcome& Current();

    // Stored: the results that the player has seen, and reloads after the first of them.
    static int Attempts();
    static void SetAttempts(int value);

    // The page comes after seconds of real time. Until then nothing can lose the mission any more.
    void WinAfter(float delay);
    // False while an outcome is pending, when no mission is live, and where no page would tell of it.
    bool Lose();

    // A page is on its way, or waits for its payout.
    bool IsPending() const { return stage != Stage::None; }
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
    // False when it is paid already.
    bool Pay(int money, int redDiamonds);
    // The page has gone without paying.
    void Drop();

private:
    enum class Stage { None, Coming, Told };

    Routine WinLater(float delay);

    Stage stage = Stage::None;
    bool isWon = false;
    std::string world;
    int mission = -1;
};
