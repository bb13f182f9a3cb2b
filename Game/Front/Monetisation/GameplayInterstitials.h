#pragma once

#include "Game/Base/Names.h"

// Counts down to a forced break for advertisements, while the player has gone without one for long. One in the game
// scene. From a mission on that the remote values name, there are no forced breaks any more.
class GameplayInterstitials final : public Component {
public:
    static inline Ref<GameplayInterstitials> Ins;

    // Seconds of game time.
    static float TimeToInterstitial();
    // Puts the break off: for whatever the player should not be interrupted in.
    static void ResetInterval();

    void OnWake() override;
    void OnUpdate() override;

    // Unless the remote values say otherwise; seconds.
    float startInterval = 120;
    float defaultInterval = 120;

private:
    void QuixInited() const;
};
