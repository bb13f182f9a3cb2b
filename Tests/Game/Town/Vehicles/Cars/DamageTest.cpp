/*
 * Hurts cars and people and checks the cost: health, dents, smoke, wrecks, sparks, and who is
 * thrown where. Most cases place a wall or a person before the car, send it off at a set speed and
 * read the health or the drawn mesh afterwards. Damage builds up on one yard from crash to crash,
 * and some tests rely on that, while others take a new yard for each case. Small parts such as the
 * speed clamp and the upgrade effect run in a plain world without a car.
 */
#include "CarYard.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Sound/AudioSource.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Weapons/Projectile.h"
#include "Game/Town/Vehicles/Damage/DamageHandler.h"
#include "Game/Town/Vehicles/Damage/ExplodedVehicle.h"
#include "Game/Town/Vehicles/Damage/VehicleCollisions.h"
#include "Game/Town/Vehicles/Damage/VehicleMeshesDeformation.h"
#include "Game/Town/Vehicles/Fittings/ClampSpeed.h"
#include "Game/Town/Vehicles/Fittings/UpgradeParticle.h"

namespace {

// Can be called again on the same yard: the car goes back to the origin without spin, but keeps
// its health and dents. The pose must come before the speed, since the speed follows the nose. The
// 1.5 seconds cover both the impact and the settling.
void Crash(CarYard& yard, float kilometresPerHour)
{
    yard.object.SetPose({}, {});
    yard.body.SetAngularVelocity({});
    yard.SetSpeed(kilometresPerHour);
    yard.Run(1.5s);
}

float DeepestDent(const SceneObject& car, std::string_view part = "Body")
{
    const auto& renderer = *car.Find(part)->GetComponent<MeshRenderer>();
    float deepest = 0;
    // Compares the mesh as authored with the one now drawn, vertex by vertex, so both must keep
    // the same order and count. The result is the largest shift in mesh units, and 0 means
    // untouched.
    for (std::size_t i = 0; i < renderer.mesh->vertices.size(); i++)
        deepest = std::max(deepest, Distance(renderer.mesh->vertices[i], renderer.DrawnMesh()->vertices[i]));
    return deepest;
}

} // namespace

TEST(VehicleHealth, ACrashCostsItsSpeedAndALightBumpAfterItNothing)
{
    CarYard yard;
    yard.BuildWall(2.5f);
    Crash(yard, 60);
    // 60 km/h is 16.7 m/s, and the crash costs about that number of points.
    EXPECT_NEAR(yard.health.currentHealth, 100 - 16, 1);
    const int left = yard.health.currentHealth;
    // Crash puts the car back first, so this is a second real impact at 5.6 m/s, and it has to be
    // free.
    Crash(yard, 20);
    EXPECT_EQ(yard.health.currentHealth, left);
}

TEST(VehicleHealth, ScrapingAlongAFenceOrAWallCostsNothing)
{
    struct Case {
        const char* part;
        float length;
    };
    for (const auto [part, length] : {Case{"Town/Country/PicketFence", 3}, Case{"Town/Country/StoneWall", 4}}) {
        SCOPED_TRACE(part);
        CarYard yard;
        CarYard::Widen();
        yard.GetIn();
        for (int i = 0; i < 15; i++)
            yard.Spawn(part, {2.5f, 0, length * static_cast<float>(i)}).SetEulerAngles({0, 90, 0});
        yard.object.SetEulerAngles({0, 10, 0});
        yard.SetSpeed(60);
        yard.Hold({Key::W}, 2s);
        EXPECT_EQ(yard.health.currentHealth, 100);
        // It must stay on its own side of the line and still get past 20 metres, so it neither
        // breaks through nor sticks.
        EXPECT_LT(yard.object.Position().x, 2.5f);
        EXPECT_GT(yard.object.Position().z, 20);
    }
}

TEST(VehicleHealth, SmokesByItsHealth)
{
    CarYard yard;
    const VehicleHealth& health = yard.health;
    // Smoke goes by bands: 46 to 64 is level 1, 26 to 44 level 2 and 1 to 24 level 3. At 65, 45
    // and 25 exactly none shows, so both edges of each band are tried.
    for (const auto [left, level] :
        {std::pair{65, 0}, {64, 1}, {46, 1}, {45, 0}, {44, 2}, {26, 2}, {25, 0}, {24, 3}, {1, 3}}) {
        // The damage is the difference to the wanted health, for instance 35 to get from 100 to
        // 65, so the rows must run downwards.
        yard.health.TakeDamage(health.currentHealth - left, false, false);
        yard.RunFrames(1);
        EXPECT_EQ(health.engineDemageLevel1->IsActive(), level == 1) << left;
        EXPECT_EQ(health.engineDemageLevel2->IsActive(), level == 2) << left;
        EXPECT_EQ(health.engineDemageLevel3->IsActive(), level == 3) << left;
    }
    yard.health.shouldRegenerateHealth = true;
    yard.health.TakeDamage(0, false, false);
    yard.Run(12s);
    EXPECT_EQ(health.currentHealth, 101);
}

TEST(VehicleHealth, TheTwentyFirstBulletLeavesOneWreckForHalfAMinute)
{
    CarYard yard;
    const auto shoot = [&] {
        SceneObject& bullet = yard.Spawn("Weapons/Bullet", {4, 1, 0});
        // A bullet of 1.9 costs the car one whole point, which is why twenty of them leave 80.
        bullet.GetComponent<Projectile>()->Damage = 1.9f;
        bullet.GetComponent<RigidBody>()->SetVelocity({-60, 0, 0});
        // Four metres at 60 m/s take about 0.07 seconds, so each bullet has struck before the next
        // is fired.
        yard.Run(0.12s);
    };
    for (int i = 0; i < 20; i++)
        shoot();
    EXPECT_EQ(yard.health.currentHealth, 80);
    // This bullet destroys the car although about 80 points are left, so the number of bullets
    // decides and not the health.
    shoot();
    EXPECT_FALSE(yard.object.IsActive());
    // More damage to the destroyed car must not leave a second wreck.
    yard.health.TakeDamage(100, true, true);
    EXPECT_EQ(Scenes::FindAll<ExplodedVehicle>().size(), 1u);
    yard.Run(0.5s);
    EXPECT_GT(Scenes::FindFirst<ExplodedVehicle>()->Object().Find("FrontRight")->Position().y, 0.5f);
    yard.Run(30s);
    EXPECT_FALSE(Scenes::FindFirst<ExplodedVehicle>());
}

TEST(VehicleHealth, AnExplosionThrowsThePlayerClearAndKillsHimOnce)
{
    for (const bool isHitAgain : {false, true}) {
        CarYard yard;
        yard.GetIn();
        int deaths = 0;
        const Subscription counting = CarYard::MyHealth().OnDeadEvent.Subscribe([&] { deaths++; });
        const SceneObject& hips = *CarYard::MyHealth().ragdollMainRigidbody;
        yard.health.TakeDamage(100, false, false);
        yard.Run(1s);
        // A second after the blast he is out of the car, alive and more than five metres up. He
        // dies later.
        EXPECT_FALSE(CarYard::MyHealth().isDeath || PlayerInteraction::PlayerInVehicle());
        EXPECT_GT(hips.Position().y, 5);
        // After the death the loop goes on to the next multiple of 100 frames. If he dies in frame
        // 130 the hits continue until 200, so a death that was reported twice would be counted.
        for (int i = 0; i < 400 && (deaths == 0 || i % 100 != 0); i++) {
            if (isHitAgain)
                CarYard::MyHealth().TakeDamage(1, AttackType::Gun, {}, false);
            yard.RunFrames(1);
        }
        EXPECT_EQ(deaths, 1);
        EXPECT_GT(hips.Position().Flat().Length(), 2);
    }
}

TEST(VehicleHealth, ABotThrownOutGetsUpOrDiesWithoutEndingThePlayersLevel)
{
    // The fall is deadly at a strength of 100, while 150 is enough to survive it and be back up
    // within 14 seconds.
    for (const float strength : {100.0f, 150.0f}) {
        CarYard yard;
        const Health& bot = *yard.SeatBot(0).player->healthModule;
        yard.seats.seats[0].Player->player->healthModule->UpdateHealth(strength);
        // Keeps hold of the ground as it is now. It must still exist at the end, so a bot's death
        // may not replace the level.
        const Ref<SceneObject> level = Scenes::FindObject("Ground");
        yard.health.DestroyVehicle();
        yard.Run(14s);
        EXPECT_EQ(bot.isDeath, strength == 100);
        EXPECT_EQ(bot.IsUnconscious(), bot.isDeath);
        EXPECT_TRUE(level);
    }
}

TEST(Health, AFallFromAnAircraftHurtsOnLanding)
{
    CarYard yard;
    CarYard::MyHealth().UpdateHealth(150);
    Player::Instance->Teleport({20, 30, 0});
    CarYard::MyHealth().FallFromVehicle(VehicleType::Aircraft, {0, 0, 20});
    // A free fall from 30 metres takes about 2.5 seconds. At 0.5 he is still in the air and
    // unhurt, and by 3.5 he has landed and lost 100.
    yard.Run(0.5s);
    EXPECT_EQ(CarYard::MyHealth().currentHealth, 150);
    yard.Run(3s);
    EXPECT_EQ(CarYard::MyHealth().currentHealth, 50);
}

TEST(VehicleMeshesDeformation, DentsOnlyThisCarWithinItsLimitAndRepairs)
{
    CarYard yard;
    // Uses the same model as the yard's car and stands clear of the wall, so a dent in it could
    // only come from a shared mesh.
    const SceneObject& twin = yard.Spawn("Vehicles/Cars/Hatchback", {20, 0, -20});
    auto& dents = *yard.object.GetComponent<VehicleMeshesDeformation>();
    yard.BuildWall(2.5f);
    Crash(yard, 10);
    EXPECT_EQ(DeepestDent(yard.object), 0);
    // Repeated hard crashes push the deepest vertex up to the limit, where it must stop.
    for (int i = 0; i < 4; i++)
        Crash(yard, 70);
    EXPECT_NEAR(DeepestDent(yard.object), dents.maxDeformation, 0.001f);
    // Neither distance can be negative, so a sum of 0 proves that both are 0.
    EXPECT_EQ(DeepestDent(yard.object, "Tail/BrakeLights") + DeepestDent(twin), 0);
    dents.Repair();
    // Repair works gradually here, so it gets three seconds before the mesh is compared.
    yard.Run(3s);
    EXPECT_LE(DeepestDent(yard.object), 0.002f);
}

TEST(DamageHandler, DentsAllButTheWheelsOnABudgetAndRepairs)
{
    CarYard yard;
    // The car's usual deformation is switched off, so that every dent measured comes from the
    // handler.
    yard.object.GetComponent<VehicleMeshesDeformation>()->UseMeshesDeformation = false;
    auto& handler = yard.object.AddComponent<DamageHandler>();
    // With one vertex for each frame the work is spread out, which makes the waiting visible.
    handler.deformationVerticesPerFrame = 1;
    handler.deformationRadius = 0.8f;
    handler.deformationStrength = 2;
    yard.BuildWall(2.5f);
    yard.SetSpeed(60);
    // Stops in the frame where damage is first reported. The body must still be whole then and be
    // dented half a second later.
    for (int i = 0; i < 50 && handler.Damage() == 0; i++)
        yard.RunFrames(1);
    EXPECT_EQ(DeepestDent(yard.object), 0) << "The body waits for its turn.";
    yard.Run(0.5s);
    EXPECT_GT(DeepestDent(yard.object), 0.2f);
    EXPECT_EQ(DeepestDent(yard.object, "FrontLeft/Tyre"), 0);
    EXPECT_NEAR(handler.Damage(), 0.4f, 0.15f);
    handler.Repair();
    // Nothing runs between the repair and this check, so the handler has to restore mesh and
    // damage at once.
    EXPECT_EQ(DeepestDent(yard.object) + handler.Damage(), 0);
}

TEST(VehicleCollisions, TheGentlestTouchKnocksABotOver)
{
    CarYard yard;
    yard.object.AddComponent<VehicleCollisions>();
    const Health& bot = *yard.Spawn("Characters/Pedestrian", {0, 0, 2.5f}).GetComponent<Health>();
    yard.RunFrames(2);
    // 9 km/h is below the 11 at which a car alone hurts anyone, so the fall and the five lost
    // points come from the added component.
    Crash(yard, 9);
    EXPECT_TRUE(bot.isKnockedOver);
    EXPECT_EQ(bot.currentHealth, 95);
}

TEST(CarHorn, SoundsFromItsOwnCarAmongTwinsAndIsThenGone)
{
    CarYard yard;
    SceneObject& twin = yard.Spawn("Vehicles/Cars/Hatchback", {20, 0, 0});
    // Only the twin may carry the sound of this call, although both cars are of the same make. The
    // sound object is gone again within a second.
    twin.GetComponent<CarController>()->CmdHorn(1, twin.Position(), {});
    yard.car.CmdHorn(3, {}, {});
    ASSERT_TRUE(twin.Find("CarHornAudio"));
    EXPECT_TRUE(twin.Find("CarHornAudio")->GetComponent<AudioSource>()->IsPlaying());
    EXPECT_FALSE(yard.object.Find("CarHornAudio"));
    yard.Run(1s);
    EXPECT_FALSE(twin.Find("CarHornAudio") || Scenes::FindObject("Horn"));
}

TEST(VehicleParticle, UsesFourSparksInTurn)
{
    CarYard yard;
    yard.BuildWall(2.2f);
    const int before = yard.object.ChildCount();
    for (int crashes = 1; crashes <= 6; crashes++) {
        Crash(yard, 15);
        // The children added are 1, 2, 3, 4, 4, 4: from the fifth crash on, an earlier spark is
        // used again.
        EXPECT_EQ(yard.object.ChildCount() - before, std::min(crashes, 4));
    }
}

TEST(KnockablePost, FallsForAFastCarWithoutHurtingItAndStandsUpWhenNobodyIsNear)
{
    for (const auto [speed, falls] : {std::pair{60.0f, true}, {10.0f, false}}) {
        SCOPED_TRACE(speed);
        CarYard yard;
        CarYard::Widen();
        const SceneObject& lamp = yard.Spawn("Town/Street/Lamp", {0, 0, 7});
        yard.GetIn();
        yard.SetSpeed(speed);
        // The cap equals the starting speed, so holding W keeps the slow car from reaching a speed
        // that would fell the lamp.
        yard.car.maxSpeedKMH = speed;
        yard.Hold({Key::W}, 2s);
        // An up.y below 0.5 means that the lamp leans by more than 60 degrees.
        EXPECT_EQ(lamp.Up().y < 0.5f, falls);
        EXPECT_EQ(yard.object.Position().z > 15, falls);
        EXPECT_EQ(yard.health.currentHealth, 100);
        // With the car and its driver 200 metres away the lamp gets time to stand up, back on its
        // exact spot.
        yard.object.SetPosition({200, 0, 0});
        yard.Run(11s);
        EXPECT_NEAR(lamp.Up().y, 1, 0.001f);
        EXPECT_LT(Distance(lamp.Position(), {0, 0, 7}), 0.001f);
    }
}

TEST(ClampSpeed, CutsTheSpeedAndKeepsTheDirection)
{
    GameWorld world;
    auto& body = SceneObject::Create("Fast").AddComponent<RigidBody>();
    body.Object().AddComponent<BoxCollider>();
    body.Object().AddComponent<ClampSpeed>().maxVelocityKMH = 36;
    body.SetUsesGravity(false);
    // The length is 50 m/s and the limit of 36 km/h is 10 m/s, so each part is scaled by 0.2,
    // which gives {6, 0, 8}.
    body.SetVelocity({30, 0, 40});
    world.RunFrames(2);
    EXPECT_LT(Distance(body.Velocity(), {6, 0, 8}), 0.01f);
}

TEST(UpgradeParticle, PlaysInTheColourOfTheUpgradeOrTheLastOne)
{
    GameWorld world;
    SceneObject& object = SceneObject::Create("Cheer");
    auto& emitter = object.AddComponent<ParticleEmitter>();
    emitter.repeats = false;
    auto& cheer = object.AddComponent<UpgradeParticle>();
    cheer.particleSystem = emitter;
    cheer.upgradeParticleColors = {{"engine", {1, 0, 0}}};
    // Only the first name has a colour in the list. The second one must play in the red that was
    // used before.
    for (const char* upgrade : {"engine", "health"}) {
        // Longer than the effect lasts, so the object has to have switched itself off before the
        // next upgrade wakes it.
        world.Run(2.5s);
        EXPECT_FALSE(object.IsActive());
        UpgradeController::OnUpgradeIncreased().Raise(upgrade);
        EXPECT_TRUE(object.IsActive() && emitter.IsPlaying());
        EXPECT_EQ(emitter.startColor, (Color{1, 0, 0}));
    }
}

TEST(CarController, PersonWhoIsRunIntoFliesAheadOfTheCar)
{
    CarYard yard;
    yard.GetIn();
    SceneObject& person = yard.Spawn("Characters/Pedestrian", {0, 0, 6});
    // Keeps the person standing in the way instead of running from the car.
    person.GetComponent<PlayerAI>()->ForceIdle();
    yard.SetSpeed(45);
    yard.Run(0.65s);
    const Vector3 hips = person.Find("Hips")->Position();
    EXPECT_GT(hips.y, 1);
    // The car would cover about 8 metres in this time and the person stood at 6. His hips must be
    // well ahead of the car's middle, not on its roof or behind it.
    EXPECT_GT(hips.z - yard.object.Position().z, 2.25f);
}
