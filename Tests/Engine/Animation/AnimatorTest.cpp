/*
 * Drives the animator of a sample puppet by parameters, direct plays and calls by name, then reads
 * the result from two joints and from the events its clips send. Puppet spawns the body, adds an
 * EventRecorder and registers the operations through which the clips reach it. The Pole shows the
 * base layer and its Tip the second one. Tests set parameters first and then run frames, as poses
 * and events follow from the time that passes.
 */
#include "Engine/Animation/Animator.h"

#include "Engine/Names.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using Engine::Animator;

namespace {

struct EventRecorder : Component {
    int steps = 0;
    float weight = 0;
    std::vector<std::string> told;
    int breaths = 0;
    void Step() { steps++; }
    void Breathe() { breaths++; }
    bool destroysItself = false;
    void Tell(std::string text)
    {
        // Destroying the object destroys this component with it, so nothing of it may be touched
        // afterwards.
        if (destroysItself)
            return DestroyNow(&Object());
        told.push_back(text);
        weight = Object().GetComponent<Animator>()->EventWeight();
    }
};

struct Puppet {
    explicit Puppet(TestWorld& world, Vector3 position = {})
        : object(world.Spawn("Samples/Puppet", position))
        , animator(*object.GetComponent<Animator>())
        , events(object.AddComponent<EventRecorder>())
    {
        // Has to happen before the first frame, since the clips find these operations by name.
        Engine::Types::Registry()
            .Add<EventRecorder>("EventRecorder")
            .Operation("Step", &EventRecorder::Step)
            .Operation("Breathe", &EventRecorder::Breathe)
            .Operation("Tell", &EventRecorder::Tell);
    }

    // Degrees.
    float Lean() const { return Engine::DeltaAngle(0, object.Find("Pole")->LocalEulerAngles().x); }
    // DeltaAngle gives a signed angle: 280 degrees become the -80 that a test can compare.
    float TipTurn() const { return Engine::DeltaAngle(0, object.Find("Pole/Tip")->LocalEulerAngles().y); }

    // Keep this order: members are initialised as declared, and the other two are taken from
    // object.
    SceneObject& object;
    Animator& animator;
    EventRecorder& events;
};

} // namespace

// The lean grows by 10 degrees for each metre per second up to 60, so a speed of 4 gives 40 and 9
// still gives 60. Off the ground Fall wins, even with a punch set.
TEST(Animator, ParametersChooseStatesAndPoses)
{
    struct Case {
        float speed;
        int punch;
        bool grounded;
        const char* state;
        float lean;
    };
    for (const auto& [speed, punch, grounded, state, lean] : {Case{0, -1, true, "Move", 0}, {1, -1, true, "Move", 10},
             {2, -1, true, "Move", 20}, {4, -1, true, "Move", 40}, {9, -1, true, "Move", 60}, {2, 0, true, "Blow", -80},
             {2, 3, false, "Fall", 0}, {2, -1, false, "Fall", 0}}) {
        TestWorld world;
        Puppet puppet(world);
        puppet.animator.SetFloat("Speed", speed);
        puppet.animator.SetInteger("Punch", punch);
        puppet.animator.SetBool("Grounded", grounded);
        world.RunFrames(10); // The blow is at its farthest.
        EXPECT_TRUE(puppet.animator.IsPlaying(state)) << state;
        EXPECT_NEAR(puppet.Lean(), lean, 0.1f) << state << " at " << speed;
    }
}

// At 4 m/s ten seconds are 40 m; with 2.5 m a pass that makes 16 passes of two steps, so 32. At
// 0.5 m/s the walk keeps its 10 passes and 20 steps.
TEST(Animator, StepsKeepPaceWithTheGround)
{
    // Metres a pass: 2 for a walk of 2 m/s, 3 for a run of 6 m/s; half of each between them.
    for (const auto [speed, steps] : {std::pair(0.5f, 20), {2, 20}, {4, 32}, {6, 40}, {9, 60}}) {
        TestWorld world;
        Puppet puppet(world);
        puppet.animator.SetFloat("Speed", speed);
        world.Run(std::chrono::seconds(10));
        // Where two clips are blended both make their calls.
        const int clips = speed == 0.5f || speed == 2 || speed >= 6 ? 1 : 2;
        // Each clip may have one step just before or after the end of the run.
        EXPECT_NEAR(puppet.events.steps, steps * clips, clips + 0.1f) << speed;
    }
}

TEST(Animator, EventsComeOncePerPassHoweverLongTheFrame)
{
    for (const double frame : {0.001, 1.0 / 144, 0.02, 0.07, 0.3}) {
        TestWorld world;
        world.SetFrameSeconds(frame);
        Puppet puppet(world);
        puppet.animator.Play("Point"); // Every 0.1 s, on a layer that does not show.
        puppet.animator.SetInteger("Punch", 0);
        world.Run(std::chrono::milliseconds(2100));
        const auto count = [&](const char* text) {
            return std::count(puppet.events.told.begin(), puppet.events.told.end(), text);
        };
        EXPECT_EQ(count("Hit"), 1) << frame;
        EXPECT_EQ(count("End"), 1) << frame;
        // The event lies in the middle of each pass: at 2.1 s, 2.15 / 0.1 gives 21. The clock is
        // asked because the frames need not add up to exactly 2.1 s.
        EXPECT_EQ(count("Point"), static_cast<int>((Clock::Time() + 0.05) / 0.1)) << frame;
    }
}

TEST(Animator, PeopleWhoStandSideBySideBreatheInTheirOwnTime)
{
    TestWorld world;
    Puppet one(world);
    Puppet other(world, {1, 0, 0}); // 7.3 s ahead.
    // These are 0.8 s, and the 60 frames below make it 2 s. Each puppet's first breath falls
    // between the two.
    world.RunFrames(40);
    EXPECT_EQ(one.events.breaths, 0);
    EXPECT_EQ(other.events.breaths, 0);
    world.RunFrames(60);
    EXPECT_EQ(one.events.breaths, 1);
    EXPECT_EQ(other.events.breaths, 1);
}

// Punch stays 0 after the blow is over. Without the rule the puppet would strike again and again,
// and more than the two events of one blow would be told.
TEST(Animator, ATransitionFromEverywhereWaitsUntilItsConditionWasFalse)
{
    TestWorld world;
    Puppet puppet(world);
    puppet.animator.SetInteger("Punch", 0);
    world.RunFrames(60);
    EXPECT_TRUE(puppet.animator.IsPlaying("Move"));
    EXPECT_EQ(puppet.events.told.size(), 2u);

    puppet.animator.SetInteger("Punch", -1);
    // This frame lets the animator see the condition false, which makes the transition ready for
    // the next punch.
    world.RunFrames(1);
    puppet.animator.SetInteger("Punch", 2);
    world.RunFrames(1);
    EXPECT_TRUE(puppet.animator.IsPlaying("Blow"));
}

TEST(Animator, LayersMoveOnlyTheirJointsByTheirWeight)
{
    TestWorld world;
    Puppet puppet(world);
    puppet.animator.SetFloat("Speed", 2);
    puppet.animator.SetTrigger("Point");
    world.RunFrames(20);
    EXPECT_TRUE(puppet.animator.IsPlaying("Point", 1));
    // Taking the transition has used up the trigger.
    EXPECT_FALSE(puppet.animator.GetBool("Point"));
    EXPECT_NEAR(puppet.TipTurn(), 0, 0.1f);
    // A layer without weight still sends its events, and they carry that weight of 0.
    EXPECT_EQ(puppet.events.weight, 0);

    puppet.animator.SetLayerWeight(1, 0.5f);
    world.RunFrames(20);
    // Half the weight gives half of the 90 degree turn. The Pole belongs to the base layer and
    // keeps its lean of 20.
    EXPECT_NEAR(puppet.TipTurn(), 45, 0.1f);
    EXPECT_NEAR(puppet.Lean(), 20, 0.1f);
    EXPECT_EQ(puppet.events.weight, 0.5f);

    puppet.animator.Play("Nothing");
    world.RunFrames(20);
    EXPECT_NEAR(puppet.TipTurn(), 0, 0.1f);
}

TEST(Animator, NeverJumpsFromOnePoseToAnother)
{
    TestWorld world;
    Puppet puppet(world);
    puppet.animator.SetFloat("Speed", 6);
    world.RunFrames(10);
    float last = puppet.Lean();
    const auto run = [&](int frames) {
        for (int i = 0; i < frames; i++) {
            world.RunFrames(1);
            // A hard switch from the run to the fall would change the lean by 60 degrees in one
            // frame.
            EXPECT_LT(std::abs(puppet.Lean() - last), 18);
            last = puppet.Lean();
        }
    };
    puppet.animator.Play("Fall");
    run(3);
    // The new fade has to start from the half-blended pose, not from that of either state.
    puppet.animator.CrossFade("Move", 0.2f); // In the midst of the other change.
    run(20);
    EXPECT_NEAR(last, 60, 0.1f);

    // Others move the joints while it is off, as a falling body does.
    puppet.animator.SetEnabled(false);
    puppet.object.Find("Pole")->SetLocalEulerAngles({-70, 0, 0});
    last = -70;
    run(5);
    EXPECT_NEAR(last, -70, 0.01f);
    // The way back from -70 to 60 is 130 degrees, so the animator must start from the pose it
    // finds, not from its own last one.
    puppet.animator.SetEnabled(true);
    run(30);
    EXPECT_NEAR(last, 60, 0.1f);
}

TEST(Animator, AnswersCallsByName)
{
    TestWorld world;
    Puppet puppet(world);
    puppet.object.Send("Set", "Speed = 2.5");
    // A name without a value sets the trigger.
    puppet.object.Send("Set", "Point");
    EXPECT_EQ(puppet.animator.GetFloat("Speed"), 2.5f);
    world.RunFrames(1);
    EXPECT_TRUE(puppet.animator.IsPlaying("Point", 1));
    puppet.object.Send("Play", "Blow");
    // True without a frame in between: Play takes effect at once.
    EXPECT_TRUE(puppet.animator.IsPlaying("Blow"));
}

TEST(Animator, ACallOfItsClipMayDestroyIt)
{
    TestWorld world;
    Puppet puppet(world);
    // The reference in puppet dangles once the object is destroyed; a Ref can still be asked and
    // turns false.
    const Ref<SceneObject> object = puppet.object;
    puppet.events.destroysItself = true;
    puppet.animator.Play("Blow");
    // The first event destroys the object, so the second one, due in the same update, must not be
    // sent.
    world.SetFrameSeconds(1); // Both calls come due at once.
    world.RunFrames(2);
    EXPECT_FALSE(object);
    EXPECT_TRUE(world.log.empty());
}

TEST(Animator, UnknownNamesAreToldOnce)
{
    TestWorld world;
    world.ExpectProblem("has no state");
    Puppet puppet(world);
    for (int i = 0; i < 3; i++) {
        puppet.animator.SetFloat("Sped", 1);
        puppet.animator.Play("Dance");
    }
    // Six calls with two wrong names leave two messages, one for each name.
    EXPECT_EQ(world.log.size(), 2u);
    EXPECT_TRUE(world.HasLogged("has no parameter \"Sped\""));
}
