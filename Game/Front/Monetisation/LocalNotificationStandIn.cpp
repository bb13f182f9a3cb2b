/*
 * Receives the calls that LocalNotificationBinding makes over the bridge. Send writes the title,
 * the message and the local time to the log; the other three methods are accepted without effect,
 * so a cancelled message has still been logged.
 */
#include "Core/Logging/Log.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Types/Types.h"

#include <fmt/chrono.h>

#include <ctime>
#include <string>

namespace {

using Engine::Bridge::Argument;
using Engine::Bridge::Arguments;
using Engine::Bridge::Object;
using Engine::Bridge::ToInteger;
using Engine::Bridge::ToText;

// In place of the system that shows a phone's notifications: says what would be shown, and when.
struct LocalNotificationStandIn final : Object {
    LocalNotificationStandIn()
        : Object("com.thornlake.notifications.LocalNotifications",
              {{"RegisterChannel", &Ignore}, {"CancelAllDisplayed", &Ignore}, {"CancelAllScheduled", &Ignore},
                  {"Send", &Send}})
    {
    }

private:
    static Engine::Bridge::Value Ignore(Arguments) { return {}; }
    static Engine::Bridge::Value Send(Arguments arguments)
    {
        // Positions count from 0: channel, title, message, icon, then the time in seconds at 4. A
        // change to the order in ScheduleGameNotification must be made here too.
        const auto fireTime = static_cast<std::time_t>(ToInteger(Argument(arguments, 4)));
        Halvern::Log::InfoFormat("[Notifications] A phone would show \"{0}: {1}\" at {2}.",
            ToText(Argument(arguments, 1)), ToText(Argument(arguments, 2)),
            fmt::format("{:%Y-%m-%d %H:%M}", fmt::localtime(fireTime)));
        return {};
    }
};

} // namespace

void DescribeLocalNotificationStandIn(Engine::Types& types)
{
    // Registered under the same name that the constructor gives to Object.
    types.Add<LocalNotificationStandIn>("com.thornlake.notifications.LocalNotifications").Base<Object>();
}
