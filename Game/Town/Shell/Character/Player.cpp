/*
 * Decides once a frame what the player's body does and leaves the doing to the components beside
 * it. OnUpdate settles melee first, then whether a gun is allowed and aimed, then shoots or lowers
 * it, and counts statistics last. It runs before ManageTPController and MMAModule, so these find
 * the weapon, aimDirection and blow of the same frame. On a bot's body OnWake looks up the
 * neighbours and OnUpdate returns at once. The static multipliers join the upgrades with the bonus
 * of the chosen character.
 */
#include "Game/Town/Shell/Character/Player.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Network/Network.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Base/Economy/EquippedWeapons.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/People/CombatZone.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/MMAModule.h"
#include "Game/Town/Shell/Character/ManageTPController.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/Weapons/Weapon.h"
#include "Game/Town/Shell/Weapons/WeaponsController.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include <cmath>

namespace {

constexpr float LongestStride = 3; // Metres in one frame.
constexpr int AimingLayer = 1;
constexpr double PunchInterval = 0.4; // Seconds of real time while the button is held.
constexpr float AimRange = 100;
constexpr float NearestAim = 1.5f; // Metres ahead of the body: beyond every muzzle.
constexpr float AimInside = 0.1f;  // Metres behind the surface, so that a shot from aside does not graze past.
constexpr float SteepestShot = 30; // Degrees downwards.
// Seconds until the first shot: the camera looks at the ground before it has come over the shoulder.
constexpr float RaisesGunFor = 0.35f;

const CharactersController::CharactersParameters* ChosenCharacter()
{
    if (!CharactersController::Ins || !Player::Instance)
        return nullptr;
    return CharactersController::Ins->GetCharacterParameters(Player::Instance->playerID);
}

// An upgrade of 1.5 and a bonus of 1.2 give 1.8. Without a character the upgrade counts alone,
// 1.5; without a controller the result is 1 whatever was passed.
float WithBonus(float upgrade, float CharactersController::CharactersParameters::* bonus)
{
    if (!UpgradeController::Instance)
        return 1;
    const auto* character = ChosenCharacter();
    return character ? upgrade * character->*bonus : upgrade;
}

// Held by the current World instead of a plain static, so callers get the flag of the world they
// run in.
struct Statics {
    bool isFightingInMMa = false;
};

} // namespace

bool& Player::IsFightingInMMa()
{
    return World::Current().Room<Statics>().isFightingInMMa;
}

float Player::EarningsMultiplier()
{
    return WithBonus(
        UpgradeController::earningsMultiplier(), &CharactersController::CharactersParameters::earningsBonus);
}

float Player::PowerMultiplier()
{
    return WithBonus(UpgradeController::powerMultiplier(), &CharactersController::CharactersParameters::powerBonus);
}

float Player::HealthValue()
{
    return WithBonus(UpgradeController::healthValue(), &CharactersController::CharactersParameters::healthBonus);
}

bool Player::IsPlayer(const SceneObject& object)
{
    // The search goes up through the parents, so a wheel or door of the car counts as the player
    // too. On foot only the object that carries Player itself does, not its children.
    if (const auto* car = object.GetComponentInParents<VehicleSync>(); car && car->isPlayerInside())
        return true;
    if (const auto* machine = object.GetComponentInParents<VehicleDriver>(); machine && machine->isDriverInside())
        return true;
    const auto* player = object.GetComponent<Player>();
    return player && player->isPlayer;
}

Vector3 Player::ClampDownAngle(Vector3 direction, float maxDownAngle)
{
    const Vector3 unit = direction.Normalized();
    // The height of a unit vector is the sine of its angle. The clamp keeps rounding from pushing
    // it past 1, where asin gives no number. With a limit of 30, (0, -1, 1) lies at -45 degrees
    // and goes on to be raised.
    if (std::asin(std::clamp(unit.y, -1.0f, 1.0f)) * RadiansToDegrees >= -maxDownAngle)
        return unit;
    // Straight down has no heading to raise it along, so it is returned unchanged.
    const Vector3 heading = unit.Flat().Normalized();
    if (heading == Vector3::Zero())
        return unit;
    // Rebuilt from heading and limit: for 30 degrees along z this gives (0, -0.5, 0.866), with the
    // compass direction kept.
    const float angle = maxDownAngle * DegreesToRadians;
    return Vector3{heading.x * std::cos(angle), -std::sin(angle), heading.z * std::cos(angle)}.Normalized();
}

void Player::OnWake()
{
    SceneObject& body = Object();
    playerInteraction = body.GetComponent<PlayerInteraction>();
    inventory = body.GetComponent<PlayerInventoryModule>();
    weaponsController = body.GetComponent<WeaponsController>();
    manageTPController = body.GetComponent<ManageTPController>();
    mmaModule = body.GetComponent<MMAModule>();
    healthModule = body.GetComponent<Health>();
    thirdPersonController = body.GetComponent<ThirdPersonController>();
    animator = body.GetComponent<Animator>();
    if (!isPlayer)
        return;
    if (weaponsController && weaponsController->weaponsParent) {
        // Hidden weapons have to be listed too, because TakeWeapon leaves just the one in use
        // active.
        for (Weapon* weapon : weaponsController->weaponsParent->GetComponentsInChildren<Weapon>(true))
            weapons.emplace_back(weapon);
    }
    for (Renderer* renderer : body.GetComponentsInChildren<Renderer>())
        renderers.emplace_back(renderer);
    LowerGun();
    Listen(UpgradeController::OnUpdateHealth(), [this] { UpdateHealthHandler(); });
    Instance = this;
    IsFightingInMMa() = false;
}

void Player::OnEnabled()
{
    if (!isPlayer)
        return;
    Instance = this;
    Engine::Network::SetLocalBody(Object());
}

void Player::Teleport(Vector3 newPosition)
{
    if (playerInteraction)
        playerInteraction->InstantExitVehicle();
    // Only after he has left the vehicle: leaving sets a position of its own, and a body still
    // pinned to a seat would be drawn back to it in the late update.
    Object().SetPosition(newPosition);
}

bool Player::isInsideVehicle() const
{
    return playerInteraction && playerInteraction->myVehicleDriver();
}

void Player::SetInsideVehicle(VehicleDriver& vehicle)
{
    if (playerInteraction)
        playerInteraction->GetInVehicle(vehicle);
}

void Player::SetPositionAndRotation(Vector3 position, const Quaternion& rotation)
{
    Object().SetPose(position, rotation);
}

float Player::GetDmgDPS() const
{
    const Weapon* weapon = weaponsController ? weaponsController->currentWeapon.Get() : nullptr;
    constexpr float byHand = 10;
    // Weapons that do not shoot count like bare hands, and so does an interval of 0, which could
    // not be divided by.
    if (!weapon || !weapon->shootingWeapon || weapon->shootingMaxInterval <= 0)
        return byHand;
    // A damage of 20 with 1 bullet every 0.5 s makes 40 a second.
    return weapon->damage * static_cast<float>(weapon->bulletPerShot) / weapon->shootingMaxInterval;
}

void Player::UpdateHealthHandler()
{
    if (healthModule)
        healthModule->UpdateHealth(HealthValue());
}

void Player::ActivatePlayer()
{
    Instance = this;
    UpdateHealthHandler();
}

void Player::OnUpdate()
{
    if (!isPlayer)
        return;
    Instance = this;
    // Cleared before the early returns below, so that a player who lies unconscious or puts on
    // handcuffs does not count as fighting. FightByHand sets it again.
    IsFightingInMMa() = false;
    const bool isBusy = playerInteraction && playerInteraction->isPuttingHandcuff;
    if (isBusy || !healthModule || healthModule->IsUnconscious() || !GameInput::Ins)
        return;
    if (MultiProjectTypeConfig::ItsVehicleTitle()) {
        // The driver casts no shadow through the cab.
        for (const Ref<Renderer>& renderer : renderers) {
            if (renderer)
                renderer->castsShadows = renderer->receivesShadows = !isInsideVehicle();
        }
        // In such a title the frame ends here, without fists, gun or statistics.
        return;
    }
    if (!playerInteraction || !playerInteraction->IsBlocked())
        FightByHand();

    // Has to be set before IsShooting, which reads it, here and later in the frame from
    // ManageTPController.
    PlayerInventoryModule::ShootingAllowed() = HasWeapon(EquippedWeapons::EquipedGunName())
        && !(inventory && (inventory->inCar() || inventory->usesParachute));
    const bool isShooting = IsShooting();
    // Only the frame in which aiming begins starts the wait. Aiming from 10.0 allows the first
    // shot at 10.35; letting go and aiming again waits anew.
    if (isShooting && !wasShooting)
        raisedGunAt = Clock::Time() + RaisesGunFor;
    wasShooting = isShooting;
    // Between the two branches the gun stays up: with the weapon wheel open and the aim still
    // held, he neither shoots nor lowers it.
    if (isShooting)
        Shoot();
    else if (!PlayerInventoryModule::ShootingAllowed() || GameInput::Ins->isBeatButtonHold || !GameInput::Ins->aim)
        LowerGun();
    CountStatistics();
}

void Player::CountStatistics()
{
    // A body that was placed elsewhere, or carried there while it did not count, has not walked the way.
    const float metres = Distance(Object().Position(), lastPosition);
    const bool isRiding = playerInteraction && playerInteraction->inCar();
    if (lastPosition != Vector3() && !isRiding && metres < LongestStride)
        Achievements::IncreaseAchievement("walker", metres);
    // Kept up during a ride as well, so that the first step after it is measured from where he got
    // out.
    lastPosition = Object().Position();
    Achievements::IncreaseAchievement("playa", Clock::FrameTime());
}

void Player::FightByHand()
{
    GameInput& input = *GameInput::Ins;
    const CombatZone* zone = CombatZone::CurrentZone.Get();
    const bool hasGuards = zone && !zone->AllGuardsKnockedOver();
    // Told every frame, so the body stops striking by itself once the last guard is down or the
    // zone is left.
    if (mmaModule)
        mmaModule->ChangeModuleState(hasGuards);
    IsFightingInMMa() = hasGuards;
    // Aiming goes first, since Shoot would take the gun in the same frame. The flag still ignores
    // walking here, so among guards the melee weapon is in hand while he moves too.
    if ((input.isBeatButtonHold || IsFightingInMMa()) && !input.aim)
        TakeWeapon(EquippedWeapons::EquipedMeleeWeaponName());
    if (!mmaModule)
        return;

    const double now = Clock::RealTime();
    if (input.isMovingInput()) {
        IsFightingInMMa() = false;
    } else if (input.isBeatButtonHold) {
        mmaModule->RotateInstantTowardsEnemy();
        // Despite its name this holds the time from which the next punch may come. A punch at 5.0
        // sets it to 5.4.
        if (lastTimePunch < now) {
            lastTimePunch = now + PunchInterval;
            mmaModule->ThrowSinglePunch();
        }
    } else {
        if (hasGuards) {
            mmaModule->RotateTowardsEnemy(1);
            if (mmaModule->CanMMAHit())
                mmaModule->ThrowPunch();
        }
        // After a punch at 5.0 he goes on turning quickly to the enemy until 6.4, even if the
        // button was released. Among guards this comes on top of the slow turn above.
        if (now < lastTimePunch + 1)
            mmaModule->RotateTowardsEnemy(10);
    }
}

bool Player::IsShooting() const
{
    // Needs GameInput::Ins, which both callers check beforehand.
    return PlayerInventoryModule::ShootingAllowed() && !PlayerInventoryModule::inWeaponWheel() && GameInput::Ins->aim;
}

void Player::Shoot()
{
    // Must precede FindAimDirection, which starts from the muzzle of the current weapon.
    // ShootingAllowed has made sure that a weapon of this name is in the list, and the list is
    // filled only if there is a weaponsController.
    TakeWeapon(EquippedWeapons::EquipedGunName());
    if (animator)
        animator->SetLayerWeight(AimingLayer, 1);
    // Worked out also while no shot may be fired yet, because ManageTPController turns the body by
    // it.
    aimDirection = FindAimDirection();
    if (Clock::Time() < raisedGunAt || !weaponsController->CanShoot())
        return;
    weaponsController->ShootBullet(aimDirection);
    if (manageTPController)
        manageTPController->Shoot();
}

// From the muzzle towards what lies under the middle of the screen.
Vector3 Player::FindAimDirection() const
{
    const Camera* camera = Camera::Main();
    if (!camera)
        return Object().Forward();
    // From beside the body on: what stands between it and the camera is no target.
    const Vector3 view = camera->Object().Forward();
    const Vector3 eye = camera->Object().Position();
    const Vector3 chest = Object().Position() + Vector3::Up() * WeaponsController::ChestHeight;
    // The point of the view line that lies beside the chest. With the camera 3 m behind the chest,
    // the ray begins 3 m ahead of the lens, past anything in between.
    const Vector3 start = eye + view * Dot(chest - eye, view);
    const auto hit = Physics::Raycast(start, view, AimRange, shootingLayers, Triggers::Ignore);
    // A hit at 20 m is aimed at 20.1. One at 0.6 m would lie behind the muzzle and is moved out to
    // 1.5. With no hit the target lies 100 m away.
    const Vector3 target = start + view * (hit ? std::max(hit->distance + AimInside, NearestAim) : AimRange);
    return ClampDownAngle(target - weaponsController->currentWeapon->Muzzle(), SteepestShot);
}

void Player::LowerGun()
{
    if (animator)
        animator->SetLayerWeight(AimingLayer, 0);
    if (manageTPController)
        manageTPController->LetGoWithSecondHand();
}

void Player::TakeWeapon(std::string_view name)
{
    if (!weaponsController)
        return;
    // Weapons are told apart by the names of their objects. If none matches, all are hidden and
    // currentWeapon stays as it was.
    for (const Ref<Weapon>& weapon : weapons) {
        if (!weapon)
            continue;
        const bool isTaken = weapon->Object().Name() == name;
        weapon->Object().SetActive(isTaken);
        weapon->SetEnabled(isTaken);
        if (isTaken)
            weaponsController->currentWeapon = weapon;
    }
}

bool Player::HasWeapon(std::string_view name) const
{
    return !name.empty() && std::any_of(weapons.begin(), weapons.end(), [&](const Ref<Weapon>& weapon) {
        return weapon && weapon->Object().Name() == name;
    });
}

void DescribePlayer(Engine::Types& types)
{
    // Just these three are described by name; the references to other components are found in
    // OnWake.
    types.Add<Player>("Player")
        .Base<Component>()
        .Field("playerID", &Player::playerID)
        .Field("isPlayer", &Player::isPlayer)
        .Field("shootingLayers", &Player::shootingLayers);
}
