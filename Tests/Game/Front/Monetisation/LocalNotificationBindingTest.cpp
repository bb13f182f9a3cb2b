/*
 * Puts a recording object in place of the phone's notification plugin, then pauses and resumes the
 * game. The journal keeps the order of the calls, while the text and time of the sent notification
 * are kept for a closer look.
 */
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Engine/Bridge/Bridge.h"
#include "Game/Town/Shell/World/ApplicationPauseHelper.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

#include <chrono>

using namespace std::chrono_literals;
namespace Bridge = Engine::Bridge;

TEST(LocalNotificationBinding, CallsThePlayerBackADayLater)
{
    ScreenWorld world;
    std::string journal;
    std::string text;
    std::int64_t fireTime = 0;
    const auto note = [&journal](const char* entry) {
        return [&journal, entry](Bridge::Arguments) -> Bridge::Value {
            journal += entry;
            return {};
        };
    };
    // It has to be provided before the start, because the channel is registered while the game
    // comes up.
    Bridge::Provide(std::make_shared<Bridge::Object>("com.thornlake.notifications.LocalNotifications",
        std::map<std::string, Bridge::Object::Method>{{"RegisterChannel", note("channel ")},
            {"CancelAllDisplayed", note("clear ")}, {"CancelAllScheduled", note("cancel ")},
            {"Send", [&](Bridge::Arguments arguments) -> Bridge::Value {
                 journal += "send ";
                 text = Bridge::ToText(arguments[2]);
                 fireTime = Bridge::ToInteger(arguments[4]);
                 return {};
             }}}));
    world.Start();
    world.Run(1s);
    EXPECT_EQ(journal, "channel ");

    journal.clear();
    ApplicationPauseHelper::ApplicationPausedEvent().Raise(true);
    // The order matters: cancelling after the sending would take the new notification away too.
    EXPECT_EQ(journal, "clear cancel send ");
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    // The time is in whole seconds since the epoch, and a minute of tolerance covers the run of
    // the test.
    EXPECT_NEAR(fireTime, std::chrono::duration_cast<std::chrono::seconds>(now + 24h).count(), 60);
    EXPECT_TRUE(text == Core::Localization()->GetString("notification.jobs")
        || text == Core::Localization()->GetString("notification.rubble")
        || text == Core::Localization()->GetString("notification.keys"))
        << text;

    journal.clear();
    // Coming back removes what is pending and sends nothing new.
    ApplicationPauseHelper::ApplicationPausedEvent().Raise(false);
    EXPECT_EQ(journal, "clear cancel ");
}
