/*
 * Checks how many particles an emitter has over time, when it counts as playing, and how its
 * particles fade near the viewer. Lifetime, speed and rate are set to fixed values in the first
 * test, so the counts follow from simple sums.
 */
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Names.h"
#include "Engine/Render/Frame/FlatList.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using Engine::ParticleEmitter;

TEST(ParticleEmitter, RunsItsCourse)
{
    TestWorld world;
    auto& object = SceneObject::Create("Dust");
    // Switched off while the fields are set, so that the emitter does not start with its default
    // values.
    object.SetActive(false);
    auto& emitter = object.AddComponent<ParticleEmitter>();
    emitter.playsAtOnce = false;
    emitter.repeats = false;
    emitter.rate = 50;
    emitter.burst = 10;
    emitter.lifetime = {0.5f, 0.5f};
    emitter.speed = {2, 2};
    emitter.spread = 0;
    object.SetActive(true);
    world.RunFrames(1);
    EXPECT_FALSE(emitter.IsPlaying());

    object.Send("Play");
    // The burst is there at once, before a frame has run.
    EXPECT_EQ(emitter.Particles().size(), 10u);
    world.Run(0.4s);
    // The burst of 10 and 0.4 s at 50 a second make 30; at a speed of 2 the oldest has come 0.8
    // along z.
    EXPECT_NEAR(emitter.Particles().size(), 30, 1);
    EXPECT_NEAR(emitter.Particles().front().position.z, 0.8f, 0.001f);
    world.Run(0.5s);
    // At 0.9 s the burst has outlived its 0.5 s, and only the last 0.5 s of the stream remain: 25.
    EXPECT_NEAR(emitter.Particles().size(), 25, 1);

    emitter.Stop();
    // Stop ends the emission, but the emitter plays on until its last particle is gone.
    EXPECT_TRUE(emitter.IsPlaying());
    world.Run(0.6s);
    EXPECT_FALSE(emitter.IsPlaying());
}

TEST(ParticleEmitter, KeepsToItsLimitsAndEndsWithItsObject)
{
    TestWorld world;
    auto& object = SceneObject::Create("Sparks");
    auto& emitter = object.AddComponent<ParticleEmitter>();
    emitter.rate = 1000;
    emitter.mostParticles = 50;
    world.Run(0.5s);
    // Half a second at this rate would make 500 without the limit.
    EXPECT_EQ(emitter.Particles().size(), 50u);
    emitter.emits = false;
    world.Run(1.1s);
    EXPECT_EQ(emitter.Particles().size(), 0u);

    emitter.emits = true;
    // New particles are needed here, so that switching the object off has something to end.
    world.Run(0.1s);
    object.SetActive(false);
    EXPECT_FALSE(emitter.IsPlaying());
}

TEST(ParticleEmitter, HidesNothingRightBeforeTheLens)
{
    struct Case {
        const char* what;
        float size;
        float metres;
        int opacity; // Of 255.
    };
    // The same distance of 1 m hides the large dust and leaves the small spark whole, so size
    // counts as well as distance.
    for (const auto& [what, size, metres, opacity] :
        {Case{"dust", 1.2f, 7, 255}, {"dust", 1.2f, 3.75f, 128}, {"dust", 1.2f, 1, 0}, {"a spark", 0.1f, 1, 255}}) {
        TestWorld world;
        auto& emitter = SceneObject::Create("Cloud").AddComponent<ParticleEmitter>();
        emitter.burst = 1;
        emitter.rate = 0;
        // Without speed the particle stays at the origin, and the viewer's distance is exactly the
        // one in the table.
        emitter.speed = {};
        emitter.size = {size, size};
        // Equal colours keep the particle's age out of the opacity.
        emitter.endColor = emitter.startColor;
        emitter.Play();
        SceneObject& viewer = SceneObject::Create("Viewer");
        viewer.SetPosition({0, 0, -metres});
        Engine::FlatList list;
        list.Add(emitter, viewer);
        ASSERT_EQ(list.vertices.size(), 4u);
        // The top byte of the colour is its opacity.
        EXPECT_NEAR(list.vertices.front().color >> 24, opacity, 1) << what << " at " << metres;
    }
}
