/*
 * Checks footsteps, splashes and the experience bar by the things that they leave in the scene.
 * CountSounds() runs the world itself and counts the audio sources that turn up, so its calls
 * follow each other in world time. The splash tests walk the player into water by input and look
 * for an object named "Splash". The experience test needs a frame after each gain before levels
 * are read.
 */
#include "Engine/Canvas/Label.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Store/Preferences.h"
#include "Game/Town/Shell/Character/ExperienceManager.h"
#include "Game/Town/Shell/Character/Footsteps.h"
#include "Game/Town/Shell/Weapons/DecalDestroyer.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// How many new sounds begin in this time.
int CountSounds(GameWorld& world, std::chrono::duration<double> time)
{
    int count = 0;
    std::vector<Ref<Engine::AudioSource>> known;
    // Looks after each single frame, so that a short sound is not missed between two looks. The
    // list starts empty with each call, so a source that is already there in the first frame
    // counts as well.
    for (const double end = Clock::Time() + time.count(); Clock::Time() < end;) {
        world.RunFrames(1);
        for (Engine::AudioSource* source : Engine::Scenes::FindAll<Engine::AudioSource>()) {
            if (std::ranges::find(known, source) != known.end())
                continue;
            known.emplace_back(source);
            count++;
        }
    }
    return count;
}

} // namespace

TEST(Footsteps, SoundWithEveryStepOfAWalkAndOnLanding)
{
    GameWorld world("FlatGround");
    SceneObject& player = world.Spawn("Characters/Player");
    EXPECT_EQ(CountSounds(world, 1s), 0) << "He stands.";
    player.SetPosition({0, 4, 0});
    // The fall from four metres ends within this second, and landing makes exactly one sound.
    EXPECT_EQ(CountSounds(world, 1s), 1);
    GameInput::Ins->ChangelMoveInput({0, 1});
    world.Run(1s);
    const int steps = CountSounds(world, 3s);
    // 7 to 12 sounds in three seconds are about 2.3 to 4 steps a second. The range leaves room for
    // where in a step the counting begins.
    EXPECT_GE(steps, 7);
    EXPECT_LE(steps, 12);
    Engine::Preferences::SetInt("AudioEnabled", 0);
    // Lets the sounds from before the switch run out. He goes on walking, so the silence counted
    // next comes from the setting.
    world.Run(1s);
    EXPECT_EQ(CountSounds(world, 2s), 0);
}

TEST(Footsteps, SplashAtTheSurfaceOfWaterOnly)
{
    GameWorld world("FlatGround");
    SceneObject& player = world.Spawn("Characters/Player");
    SceneObject& water = SceneObject::Create("Water");
    water.SetTag("Water");
    water.SetLayer(Engine::Layers::IgnoreRaycast);
    // The box reaches from z = 5 to z = 25, and its top is at 0.5 m. After 0.8 s of walking from
    // the origin he is still before it; at z = 9 he is four metres in, and the splash has to lie
    // at the top, not at his feet.
    water.SetPosition({0, 0, 15});
    auto& volume = water.AddComponent<Engine::BoxCollider>();
    volume.SetTrigger(true);
    volume.SetSize({10, 1, 20});
    world.Run(0.5s);
    GameInput::Ins->ChangelMoveInput({0, 1});
    world.Run(0.8s);
    EXPECT_FALSE(Engine::Scenes::FindObject("Splash"));
    // Waits for a place and not for a time, so the test does not depend on his walking speed. It
    // does depend on nothing stopping him.
    while (player.Position().z < 9)
        world.RunFrames(1);
    const SceneObject* splash = Engine::Scenes::FindObject("Splash");
    ASSERT_TRUE(splash);
    EXPECT_NEAR(splash->Position().y, 0.5f, 0.01f);
}

TEST(Footsteps, SplashInThePondThePuddlesAndTheMudPit)
{
    for (const auto& [land, place] :
        {std::pair{"Grounds/Quarry", Vector3(-61, 0, 34)}, {"Town/Patches/Mud", {-1, 0, -0.5f}},
            {"Town/Patches/Mud", {2, 0, 1.3f}}, {"Sites/BoulderPit", {10, 0, 0}}}) {
        GameWorld world("FlatGround");
        world.Spawn(land);
        // He starts 1.2 m before the wet place and walks slowly into it.
        world.Spawn("Characters/Player", place - Vector3(0, 0, 1.2f));
        world.Run(0.5s);
        GameInput::Ins->ChangelMoveInput({0, 0.5f});
        world.Run(0.8s);
        EXPECT_TRUE(std::ranges::any_of(Engine::Scenes::FindAll<DecalDestroyer>(), [](const DecalDestroyer* effect) {
            return effect->Object().Name() == "Splash";
        })) << land;
    }
}

TEST(ExperienceManager, FullBarsAreLevels)
{
    GameWorld world;
    auto& experience = SceneObject::Create("Bar").AddComponent<ExperienceManager>();
    experience.nextLevelText = SceneObject::Create("Next").AddComponent<Engine::Label>();
    world.RunFrames(1);
    experience.GainExperienceFlatRate(10);
    world.RunFrames(1);
    EXPECT_EQ(experience.currentLevel, 1);
    EXPECT_EQ(experience.targetXP, 83);
    EXPECT_EQ(experience.nextLevelText->text, "2");
    experience.GainExperienceScalable(100, 0);
    // 10 from before plus 110: the scalable gain turns 100 into 110 here. The sum may stand above
    // the target of 83 until the next frame, which makes a level of it and keeps the rest, 120 -
    // 83 = 37.
    EXPECT_FLOAT_EQ(experience.currentXP, 120);
    world.RunFrames(1);
    EXPECT_EQ(experience.currentLevel, 2);
    EXPECT_EQ(experience.currentXP, 37);
}
