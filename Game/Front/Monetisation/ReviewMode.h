#pragma once

// Before the store has published a build, its reviewers see a game without advertisements. A build is in review while
// its version is newer than the one that the remote values name as live.
class ReviewMode {
public:
    // True from the start, until a reading has found the version live.
    static bool IsOn();
    // Reads the live version, or the one that was last known.
    static void Update();
};
