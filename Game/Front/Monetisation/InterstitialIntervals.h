#pragma once

// How often interstitials may come, by what the remote values and the scene say.
struct InterstitialSettings {
    int END_AD_FREE_GAMES = 1;                     // Occasions without one, once after the start.
    int END_AD_INTERVAL = 1;                       // Occasions from one to the next.
    float END_AD_TIME_INTERVAL = 65;               // Seconds from one to the next.
    float END_AD_START_TIME_INTERVAL = 0;          // Before the first one; below half a second it has no effect.
    bool interstitialIntervalDependencyAND = true; // Both intervals must have passed; otherwise one is enough.
};

// Counts the occasions at which an interstitial could come, and the real time since the last one. One for the program.
class InterstitialIntervals {
public:
    static InterstitialIntervals& Current();

    // With each reading of the settings. The start interval counts only the first time.
    void Begin(const InterstitialSettings& settings);
    // An occasion: may one come now?
    bool IsDue(const InterstitialSettings& settings);
    void Reset(const InterstitialSettings& settings, bool counter, bool time);
    // The count of the next occasion will do.
    void ForceOnNextShow(const InterstitialSettings& settings, bool resetAlsoTime);

private:
    int occasions = 0;  // Since the last reset.
    double dueTime = 0; // Real time.
    bool isFree = true;
    bool hasBegun = false;
};
