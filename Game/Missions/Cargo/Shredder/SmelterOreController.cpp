/*
 * Compares two stored totals, the cargo shredded and the cargo paid for, and pays the difference
 * in the course of a timed show. While the shredder works, OnUpdate drops pieces on the belt and
 * starts the PourOut routine, which waits. A piece reaching the trigger sets
 * allowedToSpawnRawMaterial; the routine then melts, casts ingots and pays into the reward on the
 * scene. The shredder raises the total from outside, and its instance supplies the templates.
 */
#include "Game/Missions/Cargo/Shredder/SmelterOreController.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Missions/Cargo/Shredder/DestroyingMachineController.h"
#include "Game/Missions/Cargo/Shredder/LoadingMaterialsAnimation.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/RewardSpots/VideoRewardOnScene.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"

namespace {

// The id is appended to both keys, so two smelters with the same id would share their totals.
constexpr const char* TotalKey = "TotalOre_";
constexpr const char* RewardedKey = "RewardedOre_";
constexpr const char* BeltPieceName = "material_to_smelter";
constexpr float BeltPieceScale = 0.5f;
constexpr float ShareOfDefaultReward = 0.8f;

// Seconds.
constexpr Vector2 BeltInterval{0.05f, 0.15f};
constexpr Vector2 BurstInterval{0.2f, 1};
constexpr float BeltPieceLifetime = 20;
constexpr float MeltingTime = 3.5f;
constexpr float PouringTime = 5;
constexpr float IngotInterval = 1;
constexpr float IngotLifetime = 3;

// Of cargo, for which one reward is paid.
float UnitsPerReward()
{
    // The larger the number, the less a unit earns: 100 units bring one reward in the one project
    // and five in the others.
    return MultiProjectTypeConfig::MultiProjectType() == MultiProjectTypeEnum::Glenmorvy ? 100 : 20;
}

} // namespace

float SmelterOreController::TotalOreAmount() const
{
    return Preferences::GetFloat(TotalKey + uniqueId);
}

void SmelterOreController::SetTotalOreAmount(float value)
{
    Preferences::SetFloat(TotalKey + uniqueId, value);
}

float SmelterOreController::RewardedOreAmount() const
{
    return Preferences::GetFloat(RewardedKey + uniqueId);
}

void SmelterOreController::SetRewardedOreAmount(float value)
{
    Preferences::SetFloat(RewardedKey + uniqueId, value);
}

const LoadingMaterialsAnimation* SmelterOreController::Catalogue() const
{
    return destroyingMachine ? destroyingMachine->loadingMaterialsAnimationInstance.Get() : nullptr;
}

void SmelterOreController::SpawnOreOnBelt()
{
    // While the game stands still the belt does too, and pieces would gather in one spot.
    if (!destroyingMachine || !(test || destroyingMachine->isDestroying) || Clock::FrameTime() <= 0)
        return;
    // The random interval counts only when the step succeeds, and then sets the wait for the next
    // piece; draws on refused calls are lost.
    if (!belt.TryStep(Clock::RealTime(), Random::Range(BeltInterval.x, BeltInterval.y)))
        return;
    if (test)
        destroyingMachine->currentDestroyingMaterialType = CargoKinds::GoldOre;
    SpawnOneMaterialOnBeltDestroying(destroyingMachine->currentDestroyingMaterialType);
    // Called with each piece, but a run under way makes it do nothing, so runs follow one another
    // while the shredder works.
    SpawnRawMaterialOnBelt();
}

void SmelterOreController::SpawnOneMaterialOnBeltDestroying(const std::string& materialType)
{
    if (!Catalogue() || !dumperPoint)
        return;
    SceneObject* piece = Catalogue()->ShowPartAnimation(
        materialType, dumperPoint->Position(), Random::Rotation(), BeltPieceLifetime, true);
    if (!piece)
        return;
    // OnTriggerEnter knows belt pieces by this name alone, so without it they would pass and
    // nothing would be paid.
    piece->SetName(BeltPieceName);
    piece->SetLocalScale(piece->LocalScale() * BeltPieceScale);
}

void SmelterOreController::OnTriggerEnter(Collider& other)
{
    if (other.Object().Name() != BeltPieceName)
        return;
    // Every belt piece is removed on arrival, even when the pace below refuses a burst.
    Destroy(&other.Object());
    if (!bursts.TryStep(Clock::RealTime(), Random::Range(BurstInterval.x, BurstInterval.y)))
        return;
    // Set before the particles are looked at, so a smelter without any still pays.
    allowedToSpawnRawMaterial = true;
    if (particles.empty())
        return;
    // The index keeps counting and the remainder picks the emitter: with three of them, 0, 1, 2,
    // then 0 again. Entries must not be empty.
    ParticleEmitter& burst = *particles[particlesIndex++ % particles.size()];
    burst.Object().SetActive(true);
    burst.Play();
}

void SmelterOreController::SpawnRawMaterialOnBelt()
{
    // The kind is copied into the routine, so a run casts one kind to its end even if other cargo
    // arrives meanwhile.
    if (destroyingMachine && !output.IsRunning())
        output = StartRoutine(PourOut(destroyingMachine->currentDestroyingMaterialType));
}

Routine SmelterOreController::PourOut(std::string kind)
{
    while (!allowedToSpawnRawMaterial)
        co_await NextFrame();
    co_await Seconds(MeltingTime);
    // Cleared after the melting, so pieces that arrive during it belong to this run and the next
    // one waits for a later piece.
    allowedToSpawnRawMaterial = false;
    const double end = Clock::RealTime() + PouringTime;
    const float defaultReward = UpgradeController::Instance ? UpgradeController::Instance->GetDefaultReward() : 0;
    // Fixed for the whole run: a default reward of 500 gives 400. Without an UpgradeController it
    // is 0, and cargo is then marked as paid for nothing.
    const float reward = Amounts::RoundedTo(10, defaultReward * ShareOfDefaultReward);
    while (Clock::RealTime() < end) {
        CastIngot(kind);
        // The first payment settles all that is open; later ones cover what the shredder has added
        // since.
        Pay(reward);
        // Checked after casting and paying, so each run does both at least once even if the
        // shredder has stopped. Otherwise it goes on for about five ingots.
        if (!destroyingMachine || !destroyingMachine->isDestroying)
            break;
        co_await Seconds(IngotInterval);
    }
}

void SmelterOreController::CastIngot(const std::string& kind) const
{
    // A kind without raw parts shows no ingot, but the payment goes on.
    const SceneObject* original = Catalogue() ? Catalogue()->GetRandomRawMaterialPartPrefab(kind) : nullptr;
    if (!original || !rawMaterialDumperPoint)
        return;
    SceneObject& ingot = Clone(*original, rawMaterialDumperPoint->Position(), Random::Rotation());
    ingot.SetActive(true);
    Destroy(&ingot, IngotLifetime);
}

void SmelterOreController::Pay(float rewardPerStep)
{
    const float unpaid = TotalOreAmount() - RewardedOreAmount();
    // Without a reward on the scene nothing is marked as paid, so the cargo stays open for a later
    // run.
    if (unpaid <= 0 || !videoRewardOnScene)
        return;
    // With 30 units open, a reward of 400 and 20 units per reward, 600 is added. Parts of a reward
    // count too, so no remainder is carried over.
    videoRewardOnScene->AddReward(unpaid * rewardPerStep / UnitsPerReward());
    // Brings both totals level, so the same cargo is not paid twice; both are stored, and open
    // cargo can still be paid after a restart.
    SetRewardedOreAmount(TotalOreAmount());
}

void DescribeSmelterOreController(Engine::Types& types)
{
    using Smelter = SmelterOreController;
    types.Add<Smelter>("SmelterOreController")
        .Base<Component>()
        .Field("uniqueId", &Smelter::uniqueId)
        .Field("destroyingMachine", &Smelter::destroyingMachine)
        .Field("dumperPoint", &Smelter::dumperPoint)
        .Field("rawMaterialDumperPoint", &Smelter::rawMaterialDumperPoint)
        .Field("particles", &Smelter::particles)
        .Field("videoRewardOnScene", &Smelter::videoRewardOnScene)
        .Field("test", &Smelter::test);
}
