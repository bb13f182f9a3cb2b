/*
 * Tests how remote values are read and fetched. Most values are handed over directly as texts and
 * read back as whole numbers, numbers, flags or lists; the default's type chooses the reading. The
 * later tests fetch through the services, with a file that breaks, a source that throws, and
 * services that go away, and check that a fetch does not stay open.
 */
#include "Game/Front/Monetisation/RemoteValue.h"

#include "Core/Services/Core.h"
#include "GameWorld.h"
#include "RemoteConfig/Values/IFirebaseRemoteConfig.h"
#include "TestSupport/BrokenFirebase.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(RemoteValue, GivesTheDefaultForWhatDoesNotRead)
{
    struct Case {
        const char* text;
        int whole;
        float number;
        bool flag;
    };
    GameWorld world;
    EXPECT_EQ(RemoteValue::GetParameter("key", 4), 4);
    // Each text is read in four ways. "3.0" is no whole number, so 4 stands in, but reads as 3
    // with a fraction allowed. The comma in "2,5" is skipped as a group mark, giving 25, and
    // 9999999999 is too large for an int. For a flag the word true is needed, in whatever case;
    // "1" is false.
    for (const auto& [text, whole, number, flag] : {Case{" +3 ", 3, 3, false}, {"3.0", 4, 3, false},
             {"2,5", 4, 25, false}, {"1e2", 4, 100, false}, {"9999999999", 4, 1e10f, false}, {"nan", 4, 4, false},
             {"", 4, 4, false}, {" tRuE", 4, 4, true}, {"1", 1, 1, false}}) {
        SCOPED_TRACE(text);
        RemoteValue::RemoteConfigFetchedSuccess({{"key", text}});
        EXPECT_EQ(RemoteValue::GetParameter("key", 4), whole);
        EXPECT_FLOAT_EQ(RemoteValue::GetParameter("key", 4.0f), number);
        EXPECT_EQ(RemoteValue::GetParameter("key", false), flag);
        // An empty text is a value too and does not give way to the default, while a key in other
        // capitals is not found.
        EXPECT_EQ(RemoteValue::GetParameter("key", "default"), text);
        EXPECT_EQ(RemoteValue::GetParameter("Key", "default"), "default");
    }
}

TEST(RemoteValue, SplitsLists)
{
    GameWorld world;
    RemoteValue::RemoteConfigFetchedSuccess(
        {{"texts", ";a;;b;"}, {"numbers", "1, 2,3"}, {"broken", "1,2,x"}, {"none", ";;"}});
    // Separators at the ends are cut off, but an empty part between two others is kept: ";a;;b;"
    // gives three parts.
    EXPECT_EQ(RemoteValue::GetSplitParameters(';', "texts"), (std::vector<std::string>{"a", "", "b"}));
    EXPECT_EQ(RemoteValue::GetSplitParameters(';', "none"), std::vector<std::string>());
    EXPECT_EQ(RemoteValue::GetSplitParametersInt(',', "numbers"), (std::vector<int>{1, 2, 3}));
    EXPECT_EQ(RemoteValue::GetSplitParametersFloat(',', "missing", "0.5"), std::vector<float>{0.5f});
    // One part that does not read empties the whole list.
    EXPECT_EQ(RemoteValue::GetSplitParametersInt(',', "broken"), std::vector<int>());
}

TEST(RemoteValue, AFailedFetchKeepsTheValuesOfTheLast)
{
    GameWorld world;
    TestFolders::Write(world.folders.content / "Core/RemoteValues.json", R"({"CORE_CONFIG_DIFF": "", "key": "3"})");
    world.StartServices();
    std::string told;
    const Subscription succeeded = RemoteValue::RemoteConfigLoadingSucceeded().Subscribe([&] { told += "yes "; });
    const Subscription failed = RemoteValue::RemoteConfigLoadingFailed().Subscribe([&] { told += "no "; });
    RemoteValue::InitializeAndFetch();
    EXPECT_TRUE(RemoteValue::IsFetching());
    world.Run(1s);
    EXPECT_EQ(RemoteValue::GetParameter("key", 0), 3);
    // With the values already there, this call tells its success at once, without a frame in
    // between.
    RemoteValue::InitializeAndFetch();
    EXPECT_EQ(told, "yes yes ");

    TestFolders::Write(world.folders.content / "Core/RemoteValues.json", "{");
    world.ExpectProblem("The remote values are broken");
    world.ExpectProblem("OnFetchFailed");
    // The argument forces a new fetch, which meets the broken file. It fails, and the 3 stays.
    RemoteValue::InitializeAndFetch(true);
    world.Run(1s);
    EXPECT_EQ(told, "yes yes no ");
    EXPECT_EQ(RemoteValue::GetParameter("key", 0), 3);
    EXPECT_FALSE(RemoteValue::IsFetching());
}

TEST(RemoteValue, AFetchThatThrowsHasFailed)
{
    // Starting and stopping work, so the services come up and the fetch itself is what throws.
    struct PhonesRemoteValues final : BrokenRemoteValues<Halvern::Firebase::IFirebaseRemoteConfig> {
        void Initialize() override { }
        void Deinitialize() override { }
    };
    GameWorld world;
    World::Current().Room<std::unique_ptr<Halvern::Firebase::IFirebaseRemoteConfig>>() =
        std::make_unique<PhonesRemoteValues>();
    world.StartServices();
    int failures = 0;
    const Subscription failed = RemoteValue::RemoteConfigLoadingFailed().Subscribe([&] { failures++; });
    // The second round shows that a failure leaves the way free for another try.
    for (int i = 1; i <= 2; i++) {
        RemoteValue::InitializeAndFetch();
        EXPECT_EQ(failures, i);
        EXPECT_FALSE(RemoteValue::IsFetching());
    }
    world.ExpectProblem("The remote values are broken.");
}

TEST(RemoteValue, AFetchEndsWithTheServices)
{
    GameWorld world;
    world.StartServices();
    RemoteValue::InitializeAndFetch();
    EXPECT_TRUE(RemoteValue::IsFetching());
    // The fetch is still open here, and nothing will answer it any more.
    Core::Deinitialize();
    world.RunFrames(2);
    EXPECT_FALSE(RemoteValue::IsFetching());
}
