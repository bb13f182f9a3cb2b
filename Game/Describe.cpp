#include "Game/Describe.h"

#include "Engine/Types/Types.h"
#include "Game/Missions/CombatZone.h"
#include "Game/Multiplayer/PlayerInventoryModule.h"
#include "Game/Shell/Character/CharactersController.h"
#include "Game/Shell/Character/Player.h"
#include "Game/Shell/Character/PlayerInteraction.h"
#include "Game/Shell/Controls/GameInput.h"
#include "Game/Shell/World/ApplicationPauseHelper.h"
#include "Game/Shell/World/ChangeSceneStartingPosition.h"
#include "Game/Shell/World/GameManager.h"
#include "Game/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Shell/World/SceneLoader.h"

void NameGameLayers();
void DescribeWallet(Engine::Types& types);
void DescribeUpgrades(Engine::Types& types);
void DescribePlainHud(Engine::Types& types);
void DescribeTitle(Engine::Types& types);
void DescribeMultiProjectService(Engine::Types& types);
void DescribeGameInput(Engine::Types& types);
void DescribeDesktopControls(Engine::Types& types);
void DescribeColliderButton(Engine::Types& types);
void DescribeVirtualControls(Engine::Types& types);
void DescribeSceneLoader(Engine::Types& types);
void DescribeGameManager(Engine::Types& types);
void DescribeApplicationPauseHelper(Engine::Types& types);
void DescribeSceneMarkers(Engine::Types& types);
void DescribeFollowTransform(Engine::Types& types);
void DescribeCameraManager(Engine::Types& types);
void DescribeCameraFollow(Engine::Types& types);
void DescribeCameraAvoidance(Engine::Types& types);
void DescribeDynamicResolution(Engine::Types& types);
void DescribePlayer(Engine::Types& types);
void DescribeHealth(Engine::Types& types);
void DescribeThirdPersonController(Engine::Types& types);
void DescribeManageTPController(Engine::Types& types);
void DescribeMMAModule(Engine::Types& types);
void DescribeCharacters(Engine::Types& types);
void DescribeBasicRigidBodyPush(Engine::Types& types);
void DescribeFootsteps(Engine::Types& types);
void DescribeGrowth(Engine::Types& types);
void DescribeFollowing(Engine::Types& types);
void DescribeNearPlayer(Engine::Types& types);
void DescribePlacing(Engine::Types& types);
void DescribeFallingParts(Engine::Types& types);
void DescribeSkinnedSurfaceScatter(Engine::Types& types);
void DescribeRandomisers(Engine::Types& types);
void DescribeSmallHelpers(Engine::Types& types);
void DescribeTestGoogleDoc(Engine::Types& types);
void DescribeMotion(Engine::Types& types);
void DescribeButtonEffects(Engine::Types& types);
void DescribeConfetti(Engine::Types& types);
void DescribeImageAnimator(Engine::Types& types);
void DescribeWeapon(Engine::Types& types);
void DescribeWeaponEffects(Engine::Types& types);
void DescribeStartingGun(Engine::Types& types);
void DescribeWeaponsController(Engine::Types& types);
void DescribeProjectiles(Engine::Types& types);
void DescribePickups(Engine::Types& types);
void DescribeWaypoints(Engine::Types& types);
void DescribePlayerAI(Engine::Types& types);
void DescribeCombatZone(Engine::Types& types);

void ResetWallet();
void ResetUpgrades();

void DescribeGame(Engine::Types& types)
{
    types.SetModule("Game");
    NameGameLayers();
    DescribeWallet(types);
    DescribeUpgrades(types);
    DescribePlainHud(types);
    DescribeTitle(types);
    DescribeMultiProjectService(types);

    DescribeGameInput(types);
    DescribeDesktopControls(types);
    DescribeColliderButton(types);
    DescribeVirtualControls(types);
    DescribeSceneLoader(types);
    DescribeGameManager(types);
    DescribeApplicationPauseHelper(types);
    DescribeSceneMarkers(types);

    DescribeFollowTransform(types);
    DescribeCameraManager(types);
    DescribeCameraFollow(types);
    DescribeCameraAvoidance(types);
    DescribeDynamicResolution(types);

    types.Add<PlayerInteraction>("PlayerInteraction")
        .Base<Component>()
        .Field("HandcuffedEvent", &PlayerInteraction::HandcuffedEvent)
        .Field("OnPlayerImmobilized", &PlayerInteraction::OnPlayerImmobilized);
    types.Add<PlayerInventoryModule>("PlayerInventoryModule").Base<Component>();
    DescribePlayer(types);
    DescribeHealth(types);
    DescribeThirdPersonController(types);
    DescribeManageTPController(types);
    DescribeMMAModule(types);
    DescribeCharacters(types);
    DescribeBasicRigidBodyPush(types);
    DescribeFootsteps(types);
    DescribeGrowth(types);

    DescribeFollowing(types);
    DescribeNearPlayer(types);
    DescribePlacing(types);
    DescribeFallingParts(types);
    DescribeSkinnedSurfaceScatter(types);
    DescribeRandomisers(types);
    DescribeSmallHelpers(types);
    DescribeTestGoogleDoc(types);
    DescribeMotion(types);
    DescribeButtonEffects(types);
    DescribeConfetti(types);
    DescribeImageAnimator(types);

    DescribeWeapon(types);
    DescribeWeaponEffects(types);
    DescribeStartingGun(types);
    DescribeWeaponsController(types);
    DescribeProjectiles(types);
    DescribePickups(types);

    DescribeWaypoints(types);
    DescribePlayerAI(types);
    DescribeCombatZone(types);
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
