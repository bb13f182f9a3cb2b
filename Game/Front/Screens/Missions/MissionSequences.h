#pragma once

#include "Game/Base/Names.h"

// Leads the player from one mission to the next: through results, popups and the hub to the phone's call. It stands
// beside the windows, so that a change of world does not end it.
class MissionSequences final : public Component {
public:
    static inline Ref<MissionSequences> Ins;

    // The way after a win. The delay is in seconds, and is left out after a popup.
    void StartNextMission(float dalay);
    // Once the results page has gone, the world is loaded anew. No counter moves.
    void MissionFail();
    // The answer to the phone: begins the current mission unless it is live, and toggles the windows that tell of it.
    void ShowHideMission();
    // Begins the current mission a second later and describes it, where there is a mission window.
    void ShowMission();

    void OnWake() override;

private:
    bool IsCallWanted() const;
    Routine Ring();
    Routine OfferFirstMission();
    Routine OfferNextMission(float dalay);
    Routine TryAgain();
    static Routine Describe();
    void BeginSequence(Routine routine);

    RoutineHandle sequence; // The way to the next call; a newer one replaces it.
    // After a loss the mission is live again without an answer. Its call goes on until then, in game time.
    double repeatedCallEnd = 0;
};
