/*
 * Checks what the analytics service passes on to its plug-in, which TakeAnalytics gives as text,
 * one line for each call, since it was last taken. One test covers events and properties once
 * consent is granted; the other follows the consent from unknown through granted and denied to
 * unavailable.
 */
#include "RemoteRun.h"

#include "RemoteConfig/Analytics/FirebaseService.h"

using namespace Halvern;
using Firebase::FirebaseService;

namespace {

struct AnalyticsTest : RemoteRun { };

} // namespace

TEST_F(AnalyticsTest, SendsEventsAndProperties)
{
    Start();
    EXPECT_EQ(Analytics().AppInstanceId(), "desktop");
    Consents().Answer(ConsentStatus::Granted);
    EXPECT_EQ(TakeAnalytics(), "consent: True\nproperty: allow_personalized_ads true\n");

    Analytics().LogEvent("plain");
    // Has one parameter of each kind: 1 shifted by 40 has to arrive as 1099511627776, uncut by 32
    // bits, and the empty value as null.
    Analytics().LogEvent("typed",
        {{"a", true}, {"b", 15}, {"c", std::int64_t(1) << 40}, {"d", 0.5f}, {"e", 0.1}, {"f", "text"}, {"g", {}}});
    Analytics().SetUserId("me");
    // The 30 given here reaches the plug-in as 30000, a thousand times as much.
    Core::GetService<FirebaseService>()->SetSessionTimeoutDuration(30);
    EXPECT_EQ(TakeAnalytics(),
        "event: plain\nevent: typed {a=True, b=15, c=1099511627776, d=0.5, e=0.1, f=text, g=null}\n"
        "user: (known)\nsession timeout: 30000\n");

    Analytics().LogEventOnce("first");
    Analytics().LogEventOnce("first");
    EXPECT_EQ(TakeAnalytics(), "event: first\n");
    // What was sent once is remembered in the preferences, so deleting them lets the same event
    // through again.
    Preferences::DeleteAll();
    Analytics().LogEventOnce("first");
    EXPECT_EQ(TakeAnalytics(), "event: first\n");

    const std::string longest(FirebaseService::UserPropertyValueMaxLength, 'x');
    Analytics().SetUserPropertyString("p", longest);
    // One character over the limit: the "y" is cut off, and both calls send the same text.
    Analytics().SetUserPropertyString("p", longest + "y");
    EXPECT_EQ(TakeAnalytics(), "property: p " + longest + "\nproperty: p " + longest + "\n");
    Analytics().SetUserPropertyString("p", std::nullopt);
    EXPECT_TRUE(world.HasLogged("User-property 'p' received a null value"));
    EXPECT_EQ(TakeAnalytics(), "property: p null\n");
}

TEST_F(AnalyticsTest, FollowsTheUsersConsent)
{
    // Set before Start, so the service already fails to get the consent while it starts and its
    // status stays unknown.
    broken = "consents"; // At first it cannot be asked for.
    Start();
    std::vector<bool> changes;
    const auto changed = Analytics().HasConsentChanged().Subscribe([&](bool has) { changes.push_back(has); });

    Analytics().LogEvent("early");
    EXPECT_TRUE(world.HasLogged("Firebase Consent Status is 'Unknown'. Won't log Firebase events."));
    EXPECT_EQ(TakeAnalytics(), "event: early\n"); // The plug-in decides.
    EXPECT_TRUE(world.HasLogged("An exception left Halvern::Privacy::IConsentService: It is broken."));
    broken.clear();

    // A change of another kind of consent must send nothing.
    Consents().ConsentChanged().Raise(Privacy::ConsentType::AdvertisingIdentifier);
    EXPECT_EQ(TakeAnalytics(), "");
    Consents().Answer(ConsentStatus::Granted);
    // Granting again is sent to the plug-in again but is no change for subscribers: three answers
    // give three sendings and two notices, true and false.
    Consents().Answer(ConsentStatus::Granted);
    Consents().Answer(ConsentStatus::Denied);
    EXPECT_EQ(changes, (std::vector{true, false}));
    EXPECT_EQ(TakeAnalytics(),
        "consent: True\nproperty: allow_personalized_ads true\n"
        "consent: True\nproperty: allow_personalized_ads true\n"
        "consent: False\nproperty: allow_personalized_ads false\n");
    Analytics().LogEvent("late");
    EXPECT_TRUE(world.HasLogged("Firebase Consent Status is 'Denied'. Won't log Firebase events."));
    // Here the event is really held back, unlike the one logged while the status was unknown.
    EXPECT_EQ(TakeAnalytics(), "");
    Consents().Answer(ConsentStatus::Unavailable);
    EXPECT_TRUE(world.HasLogged("Google Analytics for Firebase consent status is unavailable."));
    // An unavailable status switches consent off but, unlike a refusal, sends no property for
    // personalized ads.
    EXPECT_EQ(TakeAnalytics(), "consent: False\n");
}
