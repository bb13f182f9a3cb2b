/*
 * Exercises the audio service from the outside: single sounds, groups, loops, fades, streamed
 * clips and the handles they give. A test puts sounds and groups into Settings(), starts them
 * through Audio(), moves simulated time on with world, and compares what was heard, logged or
 * called back. Volume() is a handle's own setting, while Heard() also carries fades and mutes, so
 * the two may differ. Many tests close with ExpectNothingInUse(), because a sound that has ended
 * must not hold on to anything.
 */
#include "Audio/AudioCommands.h"
#include "Audio/SoundParameter.h"
#include "AudioRun.h"
#include "Engine/Objects/SceneObject.h"

#include <set>

namespace Halvern::Audio {

using Engine::SceneObject;
using Playback = AudioRun;

TEST_F(Playback, AGroupGoesBeforeASoundAndLeavesItsMembersAsTheyAre)
{
    // The group shares the key "a" with a single sound. Hearing "b" and "c" instead of "a" shows
    // that groups are looked up first.
    SoundGroupData& group = AddGroup("a", {"b", "c"});
    group.loop = group.overridePlaybackDataForSounds = true;
    group.soundPlaybackData.defaultVolume = 0.25f;

    const auto grouped = Audio().Play("a");
    EXPECT_EQ(Listen(grouped, 5), "bcbcb");
    EXPECT_EQ(grouped->Volume(), 0.25f);
    // The 0.25 counts only for playback through the group. Played by its own key, "b" is at 1
    // again, so the override must not be written into the member's settings. The 5 is an upper
    // limit: the loop fills it, the single sound yields one letter.
    const auto alone = Audio().Play("b");
    EXPECT_EQ(alone->Volume(), 1);
    EXPECT_EQ(Listen(alone, 5), "b");
}

TEST_F(Playback, EachSequenceChoosesItsOwnWay)
{
    struct Case {
        SequenceOfPlay sequence;
        std::set<std::string> heard;
    };
    // Case is spelled out once because the braced list takes its element type from that entry; the
    // others convert to it.
    for (const auto& [sequence, expected] :
        {Case{SequenceOfPlay::PlayAllSoundsOneByOne, {"abc"}}, {SequenceOfPlay::PlayOneRandomSound, {"a", "b", "c"}},
            {SequenceOfPlay::PlayAllSoundsRandomlyOneByOne, {"abc", "acb", "bac", "bca", "cab", "cba"}}}) {
        // Without this, the group "all" of the previous pass would still be in the settings.
        Settings().soundGroupsData.clear();
        AddGroup("all", {"a", "b", "c"}, sequence);
        std::set<std::string> heard;
        // Enough plays to see every possible outcome. If the six orders are equally likely, the
        // chance of missing one is about 6 * (5/6)^60, or one in ten thousand.
        for (int i = 0; i < 60; i++)
            heard.insert(Listen(Audio().Play("all"), 5));
        EXPECT_EQ(heard, expected);
    }
}

TEST_F(Playback, SoundsTakeTurnsAcrossARestart)
{
    std::string heard;
    for (int run = 0; run < 2; run++) {
        // Each Play takes one member and passes the turn on. The first run hears "a" and "b", the
        // second goes on with "c" and wraps round to "a", so the turn has to outlive Restart().
        AddGroup("turns", {"a", "b", "c"}, SequenceOfPlay::PlayOneSound);
        for (int i = 0; i < 2; i++)
            heard += Listen(Audio().Play("turns"), 5);
        Restart();
    }
    EXPECT_EQ(heard, "abca");
}

TEST_F(Playback, TheEndIsToldOnceAfterTheLastClip)
{
    AddGroup("both", {"a", "b"});
    std::string told;
    // The clip "a" lasts 0.2 s, so a start at 0.1 leaves half of it. After 0.2 s "b" is on, and
    // the change of clips must not have told anybody of an end.
    const auto handle = Audio().Play("both", {.startTime = 0.1f, .playbackEnded = [&] { told += "callback "; }});
    const auto subscription = handle->SoundPlaybackStopped().Subscribe([&] { told += "event "; });
    world.Run(0.2s);
    EXPECT_EQ(handle->Key() + told, "b");
    world.Run(0.16s);
    // Subscribers of the event come before the callback of the request. Both are told once for the
    // whole group, not once for each clip.
    EXPECT_EQ(told, "event callback ");

    // This handle came from Play and is finished, so it cannot be started again. The error names
    // the clip it ended with.
    handle->Play();
    EXPECT_TRUE(world.HasLogged("Error while trying to start playing sound with a key: 'b'."));
}

TEST_F(Playback, StopSkipsAClipButEndsALoopAndAFadeOutEndsEverything)
{
    AddGroup("row", {"a", "b"});
    AddGroup("loop", {"a", "b"}).loop = true;
    const auto row = Audio().Play("row");
    const auto loop = Audio().Play("loop");
    // In a row, Stop() ends the current clip and the next one follows. A loop would never run out
    // of next clips, so there it ends the whole playback.
    row->Stop();
    loop->Stop();
    world.RunFrames(1);
    EXPECT_EQ(Listen(row, 5), "b");
    ExpectNothingInUse();

    const auto fading = Audio().Play("loop");
    fading->FadeOut(1);
    // A frame lasts 0.02 s, and FadeOut(1) takes its first step at once: 0.98 is heard before a
    // frame has run, and 0.02 is left after 48 of them.
    for (int frame = 1; frame < 50; frame++) {
        EXPECT_NEAR(Heard(fading), 1 - 0.02 * frame, 1e-4);
        world.RunFrames(1);
    }
    // A fade-out ends the row as a whole, even when it takes no time. Had it only skipped "a", the
    // row would go on with "b" and still be in use.
    Audio().Play("row")->FadeOut(0);
    world.RunFrames(4);
    ExpectNothingInUse();
    // The fade is a factor of its own and leaves the handle's volume setting alone.
    EXPECT_EQ(fading->Volume(), 1);
}

TEST_F(Playback, ALoopThatWasStoppedLoopsAgain)
{
    AddGroup("loop", {"a", "b"}).loop = true;
    const auto handle = Audio().GetAudioSource("loop");
    // Stopping a handle that has not played yet must not keep the next Play() from looping.
    handle->Stop();
    // The first pass ends with Stop(), the second with a fade-out, so the second also shows that
    // the loop goes round again after a stop.
    for (const bool fades : {false, true}) {
        handle->Play();
        EXPECT_EQ(Listen(handle, 6).size(), 6u);
        fades ? handle->FadeOut(0) : handle->Stop();
        world.RunFrames(2);
        EXPECT_FALSE(handle->IsPlaying());
    }
    const auto managed = Audio().Play("loop");
    // No frame passes between Stop() and Play() here. The pending stop must not end the new
    // playback, which starts over at "a".
    managed->Stop();
    managed->Play();
    EXPECT_EQ(Listen(managed, 6), "ababab");
}

TEST_F(Playback, FadesInToItsOwnVolume)
{
    EXPECT_EQ(Audio().FadeIn("long", 0)->Volume(), 0.8f);
    const auto handle = Audio().FadeIn("long", 2);
    // The fade has to go on while the time scale is 0. Fifty frames of 0.02 s are half of its two
    // seconds, so 0.8 * 0.5 = 0.4 is heard. One step is 0.008, which the tolerance covers.
    Engine::Clock::SetTimeScale(0);
    world.RunFrames(50);
    EXPECT_NEAR(Heard(handle), 0.4, 0.01);
    world.RunFrames(60);
    EXPECT_EQ(Heard(handle), 0.8f);
}

TEST_F(Playback, PausesDoNotEndAClipAndALostFocusDoesNotHoldItUp)
{
    const auto handle = Audio().Play("a");
    // The pause is five times as long as the clip, so an end reckoned from the start time alone
    // would have passed long ago.
    handle->Pause();
    world.Run(1s);
    handle->Play();
    EXPECT_TRUE(handle->IsPlaying());
    // 0.3 s outlasts the clip. Its end has to be noticed although the focus is gone.
    Engine::World::Current().Focus(false);
    world.Run(0.3s);
    ExpectNothingInUse();
}

TEST_F(Playback, AThousandSoundsLeaveThePoolsAsTheyWere)
{
    SceneObject& place = SceneObject::Create("Place");
    // A sound with a negative pitch has to end and go back to the pool like the others.
    Settings().soundsData[1].soundPlaybackData.defaultPitch = -1;
    for (int i = 0; i < 250; i++) {
        for (const char* key : {"a", "b"}) {
            Audio().Play(key);
            Audio().Play(key, place);
        }
        // Twelve frames are 0.24 s, more than the 0.2 s of a clip, so the four sounds of a round
        // are over before the next four start. After 250 * 4 = 1000 sounds the pools still hold
        // five.
        world.RunFrames(12);
    }
    ExpectNothingInUse();
    EXPECT_EQ(Service().SourcePool().Count(), 5);
    EXPECT_EQ(Service().StagePropPool().StageProp()->ChildCount(), 5);
}

TEST_F(Playback, AnAbsurdPoolSizeDoesNotStallTheFirstSound)
{
    // The setting is capped: however large it is, the first Play may not create more than 256
    // sources.
    Settings().audioSourcePoolSize = 5000;
    Audio().Play("a");
    EXPECT_EQ(Service().SourcePool().Count(), 256);
}

TEST_F(Playback, ASoundFollowsItsObjectAndEndsWithIt)
{
    SceneObject& car = SceneObject::Create("Car");
    bool hasEnded = false;
    const auto handle = Audio().Play("long", {.stageProp = &car, .playbackEnded = [&] { hasEnded = true; }});
    car.SetPosition({3, 0, 0});
    EXPECT_EQ(handle->StageProp()->Position().x, 3);
    EXPECT_EQ(Inside(handle).EngineSource()->nearDistance, 1);

    // Engine::Destroy takes effect with the frames that follow, not at once. The sound ends with
    // its object, and playbackEnded is still called.
    Engine::Destroy(&car);
    world.RunFrames(2);
    EXPECT_TRUE(hasEnded);
    ExpectNothingInUse();
}

TEST_F(Playback, WhatCannotBePlayedIsReportedAndHoldsNothing)
{
    EXPECT_FALSE(Audio().Play("unknown"));
    EXPECT_TRUE(world.HasLogged("There is no sound with a key: 'unknown' in the Audio Config Node."));
    // An unknown key only gives an empty handle and a log entry, but an explicit null object
    // throws. Leaving stageProp out is the way to play without a place.
    EXPECT_THROW(Audio().Play("a", {.stageProp = nullptr}), std::invalid_argument);

    world.ExpectProblem("Nowhere");
    std::string told;
    // The text is captured by copy because the parameter is gone by the time the callback runs.
    const auto note = [&told](const char* what) { return PlayRequest{.playbackEnded = [&, what] { told += what; }}; };
    EXPECT_FALSE(Audio().Play("lost", note("play "))->IsPlaying());
    Audio().FadeIn("lost", 1, note("fade "));
    SoundHandle free = Audio().GetAudioSource("lost");
    free->Play(note("again ").playbackEnded);
    Audio().DeleteCoreAudioSource(free);
    EXPECT_TRUE(world.HasLogged("Error while trying to start playing sound with a key: 'lost'."));
    // A failed start is told on the next frame and not from inside Play(), so the caller has its
    // handle first. The notices keep the order of the calls, and deleting the handle does not lose
    // its own.
    EXPECT_EQ(told, "");
    world.RunFrames(1);
    EXPECT_EQ(told, "play fade again ");
    // None of the members can play, so the loop has to give up instead of going round without end.
    AddGroup("lost for ever", {"lost", "lost"}).loop = true;
    Audio().Play("lost for ever");
    ExpectNothingInUse();

    world.ExpectProblem("'unlisted'");
    // Members that cannot be played are passed over at the start, in the middle and at the end.
    AddGroup("gaps", {"lost", "a", "unlisted", "lost", "b", "lost"});
    EXPECT_EQ(Listen(Audio().Play("gaps"), 5), "ab");
    ExpectNothingInUse();
}

TEST_F(Playback, MutedEffectsAreSkippedButMusicWaitsInSilence)
{
    AddGroup("loop", {"a", "b"}).loop = true;
    Audio().SetMute(true);
    // An effect started under a mute never begins, so its end is not told either. The looped group
    // is dropped in the same way.
    Audio().Play("a", {.playbackEnded = [] { ADD_FAILURE(); }});
    Audio().Play("loop");
    ExpectNothingInUse();

    // Music does start, in silence, so that unmuting brings it back at 0.8 without another Play().
    const auto music = Audio().Play("long");
    EXPECT_TRUE(music->IsPlaying());
    EXPECT_EQ(Heard(music), 0);
    Audio().SetMute(false);
    EXPECT_EQ(Heard(music), 0.8f);
}

TEST_F(Playback, AStreamedClipStartsWhenItHasArrived)
{
    TestFolders::Write(folders.streamingAssets / "news.wav", WaveOf(0.2));
    Settings().soundsData = {
        {"news", "news.wav", SoundSource::StreamingAssets}, {"gone", "gone.wav", SoundSource::StreamingAssets}};
    const auto news = Audio().Play("news");
    const auto stopped = Audio().Play("news");
    // Stopped while it waits for its clip, this sound must stay silent when the clip arrives.
    stopped->Stop();
    Audio().Play("gone");
    int arrivals = 0;
    const auto subscription = news->ClipLoaded().Subscribe([&] { arrivals++; });
    EXPECT_FALSE(news->IsPlaying());

    world.RunFrames(2);
    EXPECT_TRUE(news->IsPlaying());
    EXPECT_FALSE(stopped->IsPlaying());
    EXPECT_EQ(arrivals, 1);
    EXPECT_TRUE(world.HasLogged("\"gone.wav\" cannot be read"));
    world.Run(0.3s);
    ExpectNothingInUse();
}

TEST_F(Playback, WhoeverWaitsForAStreamedClipIsToldOfItsEndOnce)
{
    world.ExpectProblem("\"gone.wav\" cannot be read");
    TestFolders::Write(folders.streamingAssets / "news.wav", WaveOf(0.2));
    Settings().soundsData = {
        {"news", "news.wav", SoundSource::StreamingAssets}, {"gone", "gone.wav", SoundSource::StreamingAssets}};
    SceneObject& radio = SceneObject::Create("Radio");
    std::map<std::string, int> told;
    const auto play = [&](const std::string& who, const char* key, SceneObject* place = nullptr) {
        PlayRequest request{.playbackEnded = [&told, who] { told[who]++; }};
        // Set only for a real object, since an explicit null makes Play throw.
        if (place)
            request.stageProp = place;
        return Audio().Play(key, request);
    };
    play("stopped", "news")->Stop();
    play("missing", "gone");
    play("without a place", "news", &radio);
    Engine::Destroy(&radio);
    const auto twice = play("played twice", "news");
    // A second Play() during the wait must not start a second playback, and the callback given
    // with it is not used.
    twice->Play([] { ADD_FAILURE(); });
    const auto again = play("played after all", "news");
    // Play() takes back a Stop() made during the wait. The end is then told after the clip, not at
    // the stop.
    again->Stop();
    again->Play();

    world.RunFrames(3);
    EXPECT_TRUE(twice->IsPlaying() && again->IsPlaying());
    // An entry appears only when a callback runs, so the two sounds still playing are absent. The
    // map is sorted by key, which fixes the order of the names.
    EXPECT_THAT(told,
        testing::ElementsAre(
            testing::Pair("missing", 1), testing::Pair("stopped", 1), testing::Pair("without a place", 1)));
    world.Run(0.3s);
    EXPECT_EQ(told["played twice"] + told["played after all"], 2);
    ExpectNothingInUse();
}

TEST_F(Playback, AnUnmanagedHandlePlaysAgainUntilItIsDeleted)
{
    SceneObject& radio = SceneObject::Create("Radio");
    SoundHandle placed = Audio().GetAudioSource("a", &radio);
    SoundHandle free = Audio().GetAudioSource("b");
    // This reference turns empty once the object is destroyed, which the check below relies on.
    const Engine::Ref<SceneObject> own = free->StageProp();
    EXPECT_FALSE(placed->IsPlaying());
    for (int i = 0; i < 2; i++) {
        placed->Play();
        EXPECT_EQ(Listen(placed, 5), "a");
    }
    placed->SetTime(5);
    EXPECT_TRUE(world.HasLogged("(5) is greater than the Audio Clip's length (0.2)."));

    // Deleting empties the handle passed in. The object made for the free handle goes too, while
    // radio stays and loses only its AudioSource; the frame lets the destruction take effect.
    Audio().DeleteCoreAudioSource(placed);
    Audio().DeleteCoreAudioSource(free);
    world.RunFrames(1);
    EXPECT_FALSE(placed || own || radio.GetComponent<Engine::AudioSource>());
    ExpectNothingInUse();
}

TEST_F(Playback, AnOwnMixerGroupWinsEvenWhenItIsNone)
{
    const auto global = std::make_shared<AudioMixerGroup>();
    const auto usual = Audio().Play("a");
    // Null given on purpose means no group at all, unlike a field left out. This handle ignores
    // the global group until it is reset, while the usual one follows it even when it is set after
    // the start.
    const auto own = Audio().Play("a", {.mixerGroup = nullptr});
    Audio().SetGlobalAudioMixerGroup(global);
    // Null is refused as the global group: it is logged, and the group set before stays.
    Audio().SetGlobalAudioMixerGroup(nullptr);
    EXPECT_TRUE(world.HasLogged("Unable to find specified AudioMixerGroup."));
    EXPECT_EQ(Inside(usual).MixerGroup(), global);
    EXPECT_FALSE(Inside(own).MixerGroup());
    own->ResetAudioMixerGroup();
    EXPECT_EQ(Inside(own).MixerGroup(), global);
}

TEST_F(Playback, SoundsEndWithTheServiceWithoutAWord)
{
    const auto handle = Audio().FadeIn("long", 5, {.playbackEnded = [] { ADD_FAILURE(); }});
    Audio().Play("long", SceneObject::Create("Place"));
    SoundHandle own = Audio().GetAudioSource("long");
    // The callback holds the handle that holds the callback. After the exchange nothing else in
    // the test keeps the handle alive, so it expires only if the ending service lets go of the
    // callback, and without calling it.
    own->Play([own] { ADD_FAILURE() << own->Key(); });
    const std::weak_ptr holdingItself = std::exchange(own, nullptr);
    Restart();
    EXPECT_TRUE(holdingItself.expired());
    EXPECT_THAT(Engine::Scenes::FindAll<Engine::AudioSource>(), testing::IsEmpty());
    // A handle kept beyond its service still takes calls; they have no effect, and it reports that
    // nothing is playing.
    handle->FadeOut(1);
    handle->SetVolume(1);
    EXPECT_FALSE(handle->IsPlaying());
}

TEST_F(Playback, CommandsPlayAKeyOrTheButtonClick)
{
    AudioCommands::PlayPredefinedButtonSound();
    EXPECT_TRUE(world.HasLogged("PredefinedSound you're trying to play is undefined"));
    Settings().predefinedSounds.buttonClick.key = "a";
    AudioCommands::PlayPredefinedButtonSound();

    AudioConfigNodeExtension{.soundGroupsData = {{"added", {{"b"}}}}}.MergeTo(Settings());
    auto& parameter = SceneObject::Create("Button").AddComponent<SoundParameter>();
    parameter.soundKey = "added";
    AudioCommands::Play(&parameter);
    // An assertion that ends the test, because the next line indexes both entries. They stand in
    // the order in which they were started.
    ASSERT_EQ(Service().Registry().size(), 2);
    EXPECT_EQ(Service().Registry()[0]->Key() + Service().Registry()[1]->Key(), "ab");
}

} // namespace Halvern::Audio
