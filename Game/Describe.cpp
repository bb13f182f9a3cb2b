#include "Game/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Fights/CombatZone.h"
#include "Game/Shell/Character/CharactersController.h"
#include "Game/Shell/Character/Player.h"
#include "Game/Shell/Character/PlayerInteraction.h"
#include "Game/Shell/Character/PlayerInventoryModule.h"
#include "Game/Shell/Controls/GameInput.h"
#include "Game/Shell/World/ApplicationPauseHelper.h"
#include "Game/Shell/World/ChangeSceneStartingPosition.h"
#include "Game/Shell/World/GameManager.h"
#include "Game/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Shell/World/SceneLoader.h"

void NameGameLayers();
void ResetWallet();
void ResetUpgrades();

void DescribeGame(Engine::Types& types)
{
    types.SetModule("Game");
    NameGameLayers();
    DESCRIBE(Economy);
    DESCRIBE(Shell);
    DESCRIBE(People);
    DESCRIBE(Vehicles);
    DESCRIBE(Missions);
    DESCRIBE(Monetisation);
    DESCRIBE(Screens);
}

void ResetGame()
{
    GameInput::OnStartShootingEvent.Clear();
    GameInput::OnStopShootingEvent.Clear();
    GameInput::OnGetOutButtonStateChanged.Clear();
    SceneLoader::IsChangingScene = false;
    GameManager::IsGamePaused = GameManager::IsGameEnded = GameManager::DisableTutorials = false;
    ApplicationPauseHelper::IsApplicationPaused = false;
    ApplicationPauseHelper::ApplicationPausedEvent.Clear();
    ChangeSceneStartingPosition::CurrentSceneStartingPositionIndex = -1;
    CharactersController::OnCharacterSelected.Clear();
    Player::IsFightingInMMa = false;
    PlayerInventoryModule::ShootingAllowed = PlayerInventoryModule::inMenu = false;
    PlayerInventoryModule::inWeaponWheel = false;
    MultiProjectTypeConfig::ChooseTitle({});
    ResetWallet();
    ResetUpgrades();
}
