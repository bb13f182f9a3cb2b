/*
 * Brings a game session up and starts its level again. Once the window service exists, OnStart's
 * routine covers the screen and opens the first window, or leaves that to the moment the cover
 * hides if the title has a character choice window. The pause, the ended flag and the tutorial
 * flag live in the current world's room, while the first-show number is stored in the preferences.
 * The ways to begin again all end in Reload, which covers the screen, hands over to the
 * SceneLoader or loads the active scene itself, and then asks for the hub.
 */
#include "Game/Town/Shell/World/GameManager.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/EquippedWeapons.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Windows.h"
#include "Game/Town/Shell/World/SceneLoader.h"

#include <string>
#include <utility>

namespace {

constexpr const char* FirstShowKey = "IsFirstShow";

struct Statics {
    Engine::Holdable pause;
    bool isGameEnded = false;
    bool disableTutorials = false;
};

Statics& TheStatics()
{
    return World::Current().Room<Statics>();
}

void CoverScreen()
{
    if (auto* cover = FindWindow(WindowKeys::Loading))
        cover->ShowWithoutTransition();
}

} // namespace

Engine::Holdable& GameManager::Pause()
{
    return TheStatics().pause;
}

bool& GameManager::IsGameEnded()
{
    return TheStatics().isGameEnded;
}

bool& GameManager::DisableTutorials()
{
    return TheStatics().disableTutorials;
}

bool GameManager::IsFirstShow()
{
    // Nothing stored counts as 1, so a new player is on his first show.
    return Preferences::GetInt(FirstShowKey, 1) == 1;
}

void GameManager::SetIsFirstShow(bool value)
{
    Preferences::SetInt(FirstShowKey, value ? 1 : 0);
}

bool GameManager::IsCharacterChoiceDue()
{
    // Nothing stored counts as 0 here, so a new player owes the choice as well. Only a stored 1
    // settles it.
    return Preferences::GetInt(FirstShowKey, 0) == 0;
}

void GameManager::OnWake()
{
    Ins = this;
    // The flag belongs to the world's room and not to this component, so a scene that comes anew
    // has to clear it.
    IsGameEnded() = false;
    EquippedWeapons::GiveFirstOnes();
    // Services that stop take the scene's windows with them, and may do so before its first frame.
    haveServicesStopped = Core::IsDeinitializing();
    Listen(Core::WillDeinitialize(), [this] { haveServicesStopped = true; });
    // Runs after success and failure alike, but reloads only if the services were stopping when
    // this woke or have stopped since. An ordinary first initialization therefore reloads nothing.
    const auto comeAnew = [this] {
        if (haveServicesStopped && Core::UI() && Core::UI()->IsInitialized())
            Scenes::LoadOverFrames(Object().Scene()->Name());
    };
    Listen(Core::InitializationSucceeded(), comeAnew);
    Listen(Core::InitializationFailed(), comeAnew);
}

void GameManager::OnStart()
{
    StartRoutine(BeginWithWindows());
}

// As soon as there can be any: services that start later, or fail, hold nobody up.
Routine GameManager::BeginWithWindows()
{
    while (!Core::UI() || !Core::UI()->IsInitialized())
        co_await NextFrame();
    if (haveServicesStopped) // The scene comes anew.
        co_return;
    Halvern::UI::IUIService& service = *Core::UI();
    service.LookForNewWindows();
    // Both listeners must stand before the window sequence: with a character choice, the hiding of
    // the cover is what brings the next window.
    Listen(service.WindowWillHide(), &HandleWindowWillHide);
    // However he comes back from the menu.
    Listen(service.WindowWillShow(), [this](const Halvern::UI::IWindow& window) {
        if (window.Key() == WindowKeys::Gameplay)
            menuPause.LetGo();
    });
    StartWindowSequence();
    StartRoutine(ReadSounds());
}

void GameManager::StartWindowSequence()
{
    CoverScreen();
    // HandleWindowWillHide goes on from here when the cover hides. The stored number stays
    // untouched, since here it tells whether the choice is due.
    if (FindWindow(WindowKeys::ChooseCharacter))
        return;
    if (showGameplayWindowOnFirstShow && IsFirstShow() && !DisableTutorials())
        ShowWindow(WindowKeys::Gameplay);
    else
        ShowHub();
    // Cleared only after the test above has read it, and whichever window was opened.
    SetIsFirstShow(false);
}

void GameManager::HandleWindowWillHide(const Halvern::UI::IWindow& window)
{
    Halvern::UI::IWindow* choice = FindWindow(WindowKeys::ChooseCharacter);
    if (!choice || window.Key() != WindowKeys::Loading)
        return;
    if (IsCharacterChoiceDue())
        choice->ShowWithoutTransition();
    else
        ShowHub();
}

bool GameManager::HasPlayBegun()
{
    return IsWindowHidden(WindowKeys::Loading) && IsWindowHidden(WindowKeys::ChooseCharacter);
}

void GameManager::ShowHub()
{
    if (FindWindow(WindowKeys::MainMenu))
        ShowWindow(WindowKeys::MainMenu);
    else
        ShowWindow(WindowKeys::Gameplay);
}

void GameManager::PauseGameButton()
{
    // The hold is a member, so the listener in BeginWithWindows can let it go when the gameplay
    // window shows. Without an instance the menu still opens, but nothing is paused.
    if (Ins)
        Ins->menuPause.Take(Pause());
    ShowWindow(WindowKeys::MainMenu);
}

void GameManager::ReloadLevel()
{
    // Zero attempts stay zero, while 1 becomes 2.
    if (const int attempts = MissionOutcome::Attempts(); attempts >= 1)
        MissionOutcome::SetAttempts(attempts + 1);
    StartRoutine(Reload());
}

void GameManager::LoseOrBeginAgain()
{
    if (!MissionOutcome::Current().Lose())
        StartRoutine(BeginAgain());
}

Routine GameManager::BeginAgain()
{
    // A reload would take the mission away from under a page that has yet to count it or to pay.
    co_await Until([] { return !MissionOutcome::Current().IsPending(); });
    // Waits for Reload itself and not ReloadLevel, so that no attempt is counted.
    co_await Reload();
}

void GameManager::ReloadLevelDelay(float delay)
{
    StartRoutine(ReloadAfter(delay));
}

Routine GameManager::ReloadAfter(float delay)
{
    co_await RealSeconds(delay);
    // The attempt is counted now, when the delay is over, and not at the request.
    ReloadLevel();
}

Routine GameManager::Reload()
{
    co_await NextFrame();
    co_await Seconds(0.1);
    CoverScreen();
    // Or a change that has just ended would take the cover away.
    SceneLoader::IsChangingScene() = SceneLoader::Ins != nullptr;
    co_await Seconds(0.5);
    // With a loader the changing flag was raised above and keeps the cover up during its change.
    // Without one it was lowered.
    if (SceneLoader::Ins) {
        SceneLoader::Ins->ReloadLevel();
    } else {
        const std::string level = Scenes::Active().Name(); // The scene dies while it is replaced.
        Scenes::LoadOverFrames(level);
    }
    co_await Seconds(0.5);
    ShowHub();
}

void DescribeGameManager(Engine::Types& types)
{
    types.Add<GameManager>("GameManager")
        .Base<Component>()
        .Field("showGameplayWindowOnFirstShow", &GameManager::showGameplayWindowOnFirstShow)
        .Operation("PauseGameButton", &GameManager::PauseGameButton)
        .Operation("ReloadLevel", &GameManager::ReloadLevel)
        .Operation("ReloadLevelDelay", &GameManager::ReloadLevelDelay);
}
