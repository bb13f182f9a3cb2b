/*
 * Moves the game from world to world: each change unloads the present one and then loads the next
 * beside the scenes that stay. Requests share one waiting slot, which ChangeWorlds empties in a
 * loop, so a newer request replaces the index of one that has not begun. A world that fails to
 * load is replaced through GoBack. This class lowers the changing flag only when no scene has
 * loaded for half a second and no change is running.
 */
#include "Game/Town/Shell/World/SceneLoader.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Windows.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const char* LastLoadedSceneIndexKey = "LastLoadedSceneIndex";
constexpr float CompleteAfter = 0.5f; // Seconds of game time since the last scene has loaded.
constexpr double SettlingTime = 1.5;

struct Statics {
    bool isChangingScene = false;
};

} // namespace

bool& SceneLoader::IsChangingScene()
{
    return World::Current().Room<Statics>().isChangingScene;
}

int SceneLoader::LastLoadedSceneIndex()
{
    return Preferences::GetInt(LastLoadedSceneIndexKey);
}

void SceneLoader::OnWake()
{
    Ins = this;
    Listen(Scenes::Loaded(), [this](Scene&) { OnSceneLoaded(); });
    // The stored index can lie outside the list, for instance when the list has become shorter.
    // Then the first world is taken.
    if (!LoadScene(LastLoadedSceneIndex()))
        LoadScene(0);
}

std::shared_ptr<SceneLoader::Change> SceneLoader::LoadScene(int index)
{
    if (index < 0 || index >= static_cast<int>(scenes.size()))
        return nullptr;
    IsChangingScene() = true;
    Preferences::SetInt(LastLoadedSceneIndexKey, index);
    // Joins the running change only while nothing waits. If 1 runs and 2 waits, a request for 1
    // has to replace the 2, or the player would end in 2.
    if (running && !waiting && runningIndex == index)
        return running;
    if (!waiting)
        waiting = std::make_shared<Change>();
    waitingIndex = index;
    // Kept before the routine starts, since the routine moves the waiting change out of its slot.
    const auto change = waiting;
    if (!running)
        StartRoutine(ChangeWorlds());
    return change;
}

void SceneLoader::LoadScene(const std::string& sceneName)
{
    const auto place = std::find(scenes.begin(), scenes.end(), sceneName);
    if (place == scenes.end())
        return Log::Error("There is no world \"" + sceneName + "\" to go to.");
    IsChangingScene() = true;
    // A completion still due from an earlier load would lower the flag during the wait that
    // follows.
    CancelCall(&SceneLoader::OnSceneLoadedComplete);
    StartRoutine(LoadBehindCover(static_cast<int>(place - scenes.begin())));
}

Routine SceneLoader::LoadBehindCover(int index)
{
    co_await NextFrame();
    co_await Seconds(0.1);
    const std::shared_ptr<Change> change = LoadScene(index);
    while (change && !change->IsDone())
        co_await NextFrame();
    co_await Seconds(SettlingTime);
    // The flag should fall half a second after the load, well within the settling time of 1.5
    // seconds. If it is up now, another change has begun and needs the cover.
    if (!IsChangingScene()) // The next change would be seen.
        HideWindow(WindowKeys::Loading);
}

void SceneLoader::ReloadLevel()
{
    LoadScene(LastLoadedSceneIndex());
}

Routine SceneLoader::ChangeWorlds()
{
    // When the game starts, the window shows the cover before the long wait.
    if (Clock::FrameCount() == 0)
        co_await NextFrame();
    while (waiting) {
        running = std::exchange(waiting, nullptr);
        runningIndex = waitingIndex;
        const std::string world = scenes[static_cast<std::size_t>(runningIndex)];
        if (!loadedWorld.empty()) {
            // He gets out while the vehicle's world is still loaded.
            if (auto* player = PlayerInteraction::OfThePlayer())
                player->InstantExitVehicle();
            // The name is cleared at once, so that after a failed load the next round does not
            // unload the same world again.
            co_await Scenes::Unload(std::exchange(loadedWorld, {}));
            if (CharactersController::Ins)
                CharactersController::Ins->ReplaceDeadBodies();
        }
        const auto operation = Scenes::LoadOverFrames(world, Engine::LoadMode::Added);
        co_await operation;
        if (!operation->HasFailed()) {
            loadedWorld = world;
            lastSoundIndex = runningIndex;
        } else if (!waiting) {
            // A newer request is tried instead of going back.
            GoBack();
        }
        // Who waits for the world that failed waits for the one that stands in.
        if (running != waiting)
            running->isDone = true;
        running = nullptr;
    }
}

void SceneLoader::GoBack()
{
    // The first world is the last resort; when that fails too, nothing is left to wait for.
    const int index = lastSoundIndex != runningIndex ? lastSoundIndex : 0;
    // If 2 was the last to load and 3 fails, 2 is tried. If 2 fails too, 0 is tried, and if that
    // fails, the index equals the running one and the change ends.
    lastSoundIndex = index;
    Preferences::SetInt(LastLoadedSceneIndexKey, index);
    // No load will follow to start the timer that lowers the flag, so it is started by hand.
    if (index == runningIndex)
        return OnSceneLoaded();
    // The same Change goes back into the slot, which keeps those who hold it waiting.
    waiting = running;
    waitingIndex = index;
}

void SceneLoader::OnSceneLoaded()
{
    // Each load starts the time anew, so that only the last one counts.
    CancelCall(&SceneLoader::OnSceneLoadedComplete);
    CallLater(&SceneLoader::OnSceneLoadedComplete, CompleteAfter);
}

void SceneLoader::OnSceneLoadedComplete()
{
    if (!running)
        IsChangingScene() = false;
}

void DescribeSceneLoader(Engine::Types& types)
{
    types.Add<SceneLoader>("SceneLoader")
        .Base<Component>()
        .Field("scenes", &SceneLoader::scenes)
        .Field("mainScene", &SceneLoader::mainScene);
}
