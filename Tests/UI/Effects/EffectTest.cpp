/*
 * Plays effects frame by frame and compares the pose, opacity or particles they leave behind with
 * numbers worked out by hand. The fixture owns a world, an object and an effect on it; tests add
 * effector settings, start the effect, run frames and read the object. Finished plays are noted in
 * the world's journal. Later tests let windows drive transition effects, and use an effector that
 * throws on demand to check that its neighbours carry on.
 */
#include "../Windows/WindowWorld.h"

#include "Engine/Canvas/CanvasGroup.h"
#include "Engine/Names.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Render/Renderer.h"
#include "UI/Effects/Effect.h"
#include "UI/Effects/Effectors/AlphaEffector.h"
#include "UI/Effects/Effectors/PlayParticleEffector.h"
#include "UI/Effects/Effectors/RotateEffector.h"
#include "UI/Effects/Effectors/ScaleEffector.h"
#include "UI/Effects/Effectors/ShakeEffector.h"
#include "UI/Effects/Effectors/SlideEffector.h"
#include "UI/Windows/FreeWindow.h"

using namespace Halvern::Effects;

namespace {

// At an even pace, in ten frames.
Effect& AddEffect(SceneObject& object, ControlMode mode = ControlMode::Independent)
{
    auto& effect = object.AddComponent<Effect>();
    effect.controlMode = mode;
    // A shade under ten frames of about 0.02 s, so rounding in the summed frame times doesn't ask
    // for an eleventh. A frame is a tenth of the way, 10 units of a slide by 100.
    effect.durationTime = 0.1999f;
    effect.data.mainEffectCurve = Curve::Linear(0, 0, 1, 1);
    return effect;
}

template<class Data>
Data& Add(Effect& effect)
{
    // The cast holds because the element was just made as Data. The list shares ownership, so the
    // reference stays good while the entry is there, even if the list grows.
    return static_cast<Data&>(*effect.data.effectorData.emplace_back(std::make_shared<Data>()));
}

// Throws in the named call.
struct TornEffector;
struct TornEffectorData final : EffectorDataFor<TornEffectorData, TornEffector> {
    std::string call;
    void Reach(std::string_view reached) const
    {
        if (reached == call)
            throw std::runtime_error("Torn.");
    }
};
struct TornEffector final : EffectorWith<TornEffectorData> {
    TornEffector(const TornEffectorData& settings, SceneObject& target)
        : EffectorWith(settings, target)
    {
        data.Reach("constructor");
    }
    void Reset() override { data.Reach("Reset"); }
    void SetArmed(bool) override { data.Reach("SetArmed"); }
    void Apply(EffectorStep) override { data.Reach("Apply"); }
};

struct EffectTest : testing::Test {
    EffectTest()
    {
        effect.Listen(effect.PlayFinished, world.Note("forward"));
        effect.Listen(effect.PlayReverseFinished, world.Note("reverse"));
    }
    float After(int frames)
    {
        world.RunFrames(frames);
        return std::round(object.LocalPosition().x);
    }

    // The members depend on this order: the world exists before the object is created in it, and
    // the object before its effect.
    WindowWorld world;
    SceneObject& object = SceneObject::Create("Thing");
    Effect& effect = AddEffect(object);
};

} // namespace

TEST_F(EffectTest, PlaysForwardBackAndTurnsRoundWhereItStands)
{
    Add<SlideEffectorData>(effect).offset = {100, 0, 0};
    effect.reverseDurationTimeEqual = false;
    effect.reverseDurationTime = 0.3999f;
    effect.Play();
    // Play takes its first step at once, so three more frames make four steps of 10.
    EXPECT_EQ(After(3), 40);
    effect.PlayReverse();
    // Backwards takes twice as long, 5 units a frame. Turning round in mid-play adds no immediate
    // step, so two frames lead from 40 to 30.
    EXPECT_EQ(After(2), 30);
    EXPECT_EQ(After(20), 0);
    effect.Restart();
    EXPECT_EQ(After(20), 100);
    effect.PlayReverse();
    // From rest, PlayReverse does step at once: two steps of 5 down from 100.
    EXPECT_EQ(After(1), 90);
    effect.Stop();
    EXPECT_EQ(After(30), 90);
    effect.ResetEffect();
    EXPECT_EQ(After(1), 0);
    effect.Skip();
    EXPECT_EQ(After(1), 100);
    // Stop, ResetEffect and Skip leave no note; the two words come from the full run back and the
    // restarted run.
    EXPECT_EQ(world.journal, "reverse forward");
}

TEST_F(EffectTest, RestsWhilePausedOrSwitchedOff)
{
    Add<SlideEffectorData>(effect).offset = {100, 0, 0};
    effect.Play();
    effect.Pause();
    EXPECT_EQ(After(5), 10);
    effect.Play();
    object.SetActive(false);
    world.RunFrames(30);
    object.SetActive(true);
    // Thirty frames would have finished the effect, so 40 shows that the time spent inactive isn't
    // counted.
    EXPECT_EQ(After(1), 40);

    Engine::Clock::SetTimeScale(0);
    effect.data.ignoreTimeScale = false;
    effect.durationTime = 0;
    EXPECT_EQ(After(2), 100);
    EXPECT_EQ(world.journal, "forward");
}

TEST_F(EffectTest, LoopsThereAndBackAsOftenAsItSays)
{
    Add<SlideEffectorData>(effect).offset = {100, 0, 0};
    // Three passes of ten frames, the first half of a pass going out at double pace and the second
    // half coming back. Four steps are 0.4 of a pass, and 0.4 / 0.5 gives 80; seven are 0.7, which
    // is 60 on the way back; 22 are 0.2 of the third pass, so 40.
    effect.data.behaviour = {
        {BehaviourType::Loop, 0, 1, 3}, {BehaviourType::Play, 0, 0.5f}, {BehaviourType::PlayReverse, 0.5f, 1}};
    for (int play = 0; play < 2; play++) {
        world.journal.clear();
        effect.Play();
        EXPECT_EQ(After(3), 80);
        EXPECT_EQ(After(3), 60);
        EXPECT_EQ(After(15), 40);
        EXPECT_EQ(After(8), 0);
        EXPECT_EQ(world.journal, "");
        // The thirtieth step reaches the end, but the finish is told one frame later.
        world.RunFrames(1);
        EXPECT_EQ(world.journal, "forward");
    }
    effect.Play();
    effect.StopLoop();
    world.RunFrames(10);
    EXPECT_FALSE(effect.IsPlaying());
}

TEST_F(EffectTest, SeveralAddUpOnTheRestPose)
{
    object.SetLocalPosition({10, 20, 0});
    object.SetLocalScale({2, 2, 2});
    Effect& other = AddEffect(object);
    Add<SlideEffectorData>(effect).offset = {0, -300, 0};
    Add<SlideEffectorData>(other).offset = {3, 1, 0};
    for (const auto& [owner, factor] : {std::pair{&effect, 1.2f}, {&other, 0.5f}}) {
        auto& scale = Add<ScaleEffectorData>(*owner);
        scale.useRelativeScale = true;
        scale.unifiedTo = factor;
    }
    Add<RotateEffectorData>(effect).targetRotation = {0, 0, 400};
    other.Skip();
    effect.SetProgress(0.5f);
    world.RunFrames(1);
    // Half of 400 degrees; taking the short way to 40 would give 20.
    EXPECT_NEAR(object.LocalEulerAngles().z, 200, 0.1f);
    effect.Skip();
    world.RunFrames(1);
    // Both offsets go on top of the rest pose: 10 + 0 + 3 = 13 and 20 - 300 + 1 = -279. Scales
    // multiply instead: 2 * 1.2 * 0.5 = 1.2.
    EXPECT_EQ(object.LocalPosition(), (Vector3{13, -279, 0}));
    EXPECT_FLOAT_EQ(object.LocalScale().x, 1.2f);

    object.SetLocalPosition({500, 0, 0});
    EXPECT_EQ(After(1), 500);
    // A position set from outside stands: taking back the other slide's 3 units must not shift it
    // to 497.
    other.SetProgress(0);
    EXPECT_EQ(After(1), 500);
}

TEST_F(EffectTest, AShakeDiesAwayAndEndsAtRest)
{
    auto& shake = Add<ShakeEffectorData>(effect);
    shake.positionAmplitude = {100, 0, 0};
    shake.rotationAmplitude = {0, 0, 10};
    effect.durationTime = 1.6f;
    effect.Play();
    float widest[2] = {};
    // At 0.02 s a frame the 80 frames span the duration; slot 0 keeps the widest swing of the
    // first 60, slot 1 that of the last 20.
    for (int frame = 0; frame < 80; frame++)
        widest[frame >= 60] = std::max(widest[frame >= 60], std::abs(After(1)));
    EXPECT_GT(widest[0], 30);
    EXPECT_LE(widest[1], 38);
    EXPECT_EQ(After(2), 0);
    EXPECT_EQ(object.LocalRotation(), Quaternion::Identity());
}

TEST_F(EffectTest, ParticlesStartInEveryPlayAndACopyStartsItsOwn)
{
    auto& emitter = SceneObject::Create("Sparks", &object).AddComponent<Engine::ParticleEmitter>();
    emitter.playsAtOnce = false;
    Add<PlayParticleEffectorData>(effect).particleSystemObject = emitter.Object();
    for (int play = 0; play < 2; play++) {
        emitter.Clear();
        effect.Play();
        EXPECT_TRUE(emitter.IsPlaying());
        emitter.Clear();
        world.RunFrames(20);
        EXPECT_FALSE(emitter.IsPlaying());
    }
    SceneObject& copy = Engine::Clone(object);
    // The copy must drive the emitter among its own children, not the one under the original.
    copy.GetComponent<Effect>()->Play();
    EXPECT_TRUE(copy.GetComponentInChildren<Engine::ParticleEmitter>()->IsPlaying());
    EXPECT_FALSE(emitter.IsPlaying());
    copy.GetComponent<Effect>()->ResetEffect();
    EXPECT_FALSE(copy.GetComponentInChildren<Engine::ParticleEmitter>()->IsPlaying());
}

TEST_F(EffectTest, AFadingMeshLeavesTheSharedMaterialAlone)
{
    const auto shared = Engine::Material::Make("Red", {1, 0, 0, 1});
    auto& renderer = object.AddComponent<Engine::MeshRenderer>();
    renderer.materials = {shared.get()};
    Add<AlphaEffectorData>(effect);
    effect.SetProgress(0.25f);
    EXPECT_EQ(renderer.materials[0]->GetColor("_Color"), (Color{1, 0, 0, 0.25f}));
    EXPECT_GE(renderer.materials[0]->RenderQueue(), 3000);
    EXPECT_EQ(shared->GetColor("_Color").a, 1);
}

TEST_F(EffectTest, TransitionsPlayInTheirDirectionAndEndWhole)
{
    auto& window = world.Add<Halvern::UI::FreeWindow>("Window");
    window.showTransitionTime = 0.1999f;
    const auto addFading = [&](ControlMode mode) -> float& {
        SceneObject& part = SceneObject::Create("Part", &window.Object());
        Add<AlphaEffectorData>(AddEffect(part, mode));
        return part.AddComponent<Engine::CanvasGroup>().opacity;
    };
    const float& coming = addFading(ControlMode::TransitionShow);
    window.Show();
    world.RunFrames(4);
    EXPECT_NEAR(coming, 0.5f, 0.01f);
    world.Settle();

    const float& going = addFading(ControlMode::TransitionHide);
    window.Hide();
    world.RunFrames(2);
    // Hiding leaves the show effect alone at 1. The other has taken three steps, one at once and
    // two in the frames: 1 - 3 * 0.1 = 0.7.
    EXPECT_EQ(coming, 1);
    EXPECT_NEAR(going, 0.7f, 0.01f);
    window.Show();
    world.Settle();
    EXPECT_EQ(going, 1);
    window.HideWithoutTransition();
    window.ShowWithoutTransition();
    EXPECT_EQ(going, 1);

    window.Object().GetComponent<Effect>()->Play();
    EXPECT_TRUE(world.HasLogged("because it's a transition effect instance"));
}

TEST_F(EffectTest, ASlideFromOffTheScreenBeginsAtItsEdge)
{
    auto& window = world.Add<Halvern::UI::FreeWindow>("Window");
    SceneObject& card = SceneObject::Create("Card", &window.Object());
    card.AddComponent<Engine::LayoutRect>().SetAnchoredPosition({300, 100});
    Effect& slide = AddEffect(card);
    Add<SlideEffectorData>(slide).offScreen = true;
    window.ShowWithoutTransition();
    // The way is 565 - 320 = 245 units, so halfway is 320 + 122.5 = 442.5; x keeps its rest value.
    for (const auto& [progress, y] : {std::pair{0.0f, 565.0f}, {0.5f, 442.5f}, {1.0f, 320.0f}}) {
        slide.SetProgress(progress);
        world.RunFrames(1);
        EXPECT_NEAR(card.Position().y, y, 0.1f);
        EXPECT_NEAR(card.Position().x, 630, 0.1f);
    }
}

TEST_F(EffectTest, GoesBackWithoutTheEffectorThatThrows)
{
    world.ExpectProblem("Torn.");
    // Placed ahead of the slide, so its exception would keep the slide from resetting if the
    // effect let it through.
    Add<TornEffectorData>(effect).call = "Reset";
    Add<SlideEffectorData>(effect).offset = {100, 0, 0};
    effect.Skip();
    EXPECT_EQ(After(1), 100);
    effect.ResetEffect();
    EXPECT_EQ(After(1), 0);
}

TEST_F(EffectTest, AWindowComesAndGoesWithoutTheEffectorThatThrows)
{
    world.ExpectProblem("Torn.");
    world.ExpectProblem("Can't instantiate effector");
    // A failure while being built, armed or stepped must neither stop the fade beside it nor hold
    // back the window's callbacks.
    for (const char* call : {"constructor", "SetArmed", "Apply"}) {
        auto& window = world.Add<Halvern::UI::FreeWindow>(call);
        SceneObject& part = SceneObject::Create("Part", &window.Object());
        Effect& fade = AddEffect(part, ControlMode::Transition);
        Add<TornEffectorData>(fade).call = call;
        Add<AlphaEffectorData>(fade);
        const float& opacity = part.AddComponent<Engine::CanvasGroup>().opacity;
        window.Show(world.Note("shown"));
        world.Settle();
        EXPECT_EQ(opacity, 1) << call;
        window.Hide(world.Note("hidden"));
        world.Settle();
        EXPECT_EQ(opacity, 0) << call;
        EXPECT_EQ(std::exchange(world.journal, {}), "shown hidden") << call;
    }
}
