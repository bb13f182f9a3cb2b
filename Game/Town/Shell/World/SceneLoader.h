#pragma once

#include "Game/Base/Names.h"

#include <memory>
#include <string>
#include <vector>

// Loads the worlds of the game, one at a time, beside the game scene that holds this.
class SceneLoader final : public Component {
public:
    // A world on its way. Routines can wait for it.
    class Change {
    public:
        bool IsDone() const { return isDone; }

    private:
        friend class SceneLoader;
        bool isDone = false;
    };

    static inline Ref<SceneLoader> Ins;
    // From the request for a world until half a second after the last scene has loaded.
    static bool& IsChangingScene();

    // Stored: the world in which the player was last.
    static int LastLoadedSceneIndex();

    // None for an index outside the list. Changes follow each other: while one runs, the latest request waits, and one
    // for the same world joins it.
    std::shared_ptr<Change> LoadScene(int index);
    // After a moment, and takes the loading cover away once the world has settled. Does nothing for a name that is not
    // in the list.
    void LoadScene(const std::string& sceneName);
    // The present world anew, with a living player.
    void ReloadLevel();

    void OnWake() override;

    std::vector<std::string> scenes;
    std::string mainScene;

private:
    Routine LoadBehindCover(int index);
    Routine ChangeWorlds();
    void GoBack();
    void OnSceneLoaded();
    void OnSceneLoadedComplete();

    std::shared_ptr<Change> running;
    std::shared_ptr<Change> waiting;
    int runningIndex = -1;
    int waitingIndex = -1;
    int lastSoundIndex = 0; // Of the world to go back to when one cannot be loaded.
    std::string loadedWorld;
};
