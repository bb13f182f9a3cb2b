/*
 * Schedules a message when the application is paused and cancels it on the return, by calls over
 * the bridge. OnWake registers the channel; RegisterPush, half a second after the start, sets the
 * flag without which nothing is scheduled or cancelled. Both flags belong to the World, so a later
 * component finds them set.
 */
#include "Game/Front/Monetisation/LocalNotificationBinding.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Engine/Application/Application.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Town/Shell/World/ApplicationPauseHelper.h"

#include <utility>

namespace {

using namespace std::chrono_literals;

constexpr const char* AndroidChannelID = "AndroidChannelID";
constexpr const char* AndroidSmallIcon = "android_icon_small";
constexpr int DefaultImportance = 3;
constexpr int PrivateVisibility = 0; // On the lock screen.

struct Statics {
    bool isChannelInited = false;
    bool isPushRegistered = false; // Before that, nothing is scheduled or cancelled.
};

Statics& TheStatics()
{
    return World::Current().Room<Statics>();
}

// The system's local notifications.
template<class... Args>
void Call(const char* method, Args... arguments)
{
    // The name must be the one under which LocalNotificationStandIn is registered, and the method
    // one of those it lists.
    Engine::Bridge::Class("com.thornlake.notifications.LocalNotifications")->Call(method, arguments...);
}

} // namespace

void LocalNotificationBinding::OnWake()
{
    const Engine::ApplicationOptions& application = Engine::Application::Options();
    if (!std::exchange(TheStatics().isChannelInited, true))
        Call("RegisterChannel", AndroidChannelID, application.title, application.company, DefaultImportance,
            PrivateVisibility);
}

void LocalNotificationBinding::OnStart()
{
    // Does nothing at the first start, when the flag is still unset. With a later component it
    // removes what is shown or scheduled.
    ClearNotifications();
    Listen(ApplicationPauseHelper::ApplicationPausedEvent(),
        [this](bool isPaused) { isPaused ? ScheduleNotifications() : ClearNotifications(); });
    CallLater(&LocalNotificationBinding::RegisterPush, 0.5f);
}

void LocalNotificationBinding::RegisterPush()
{
    // The flag is set even where there is no QuixPluginsBinding, so scheduling works without one,
    // and registering is not tried again.
    if (std::exchange(TheStatics().isPushRegistered, true))
        return;
    if (const auto* binding = QuixPluginsBinding::Instance())
        binding->RegisterPush();
}

void LocalNotificationBinding::ScheduleNotifications() const
{
    // Clearing first leaves one message at most, even if two pauses come without a return between
    // them.
    ClearNotifications();
    // There must be a key to pick and a service to turn it into text; otherwise the pause passes
    // without a message.
    if (TheStatics().isPushRegistered && !notificationKeysText.empty() && Core::Localization())
        ScheduleGameNotification(Core::Localization()->GetString(Random::Pick(notificationKeysText)),
            std::chrono::system_clock::now() + 24h);
}

void LocalNotificationBinding::ScheduleGameNotification(
    const std::string& message, std::chrono::system_clock::time_point fireDate)
{
    const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(fireDate.time_since_epoch());
    // The order of the arguments counts: the receiver reads the title, the message and the time by
    // their positions. The time goes over as whole seconds since the epoch, with fractions cut
    // off.
    Call("Send", AndroidChannelID, Engine::Application::Options().title, message, AndroidSmallIcon, seconds.count());
}

void LocalNotificationBinding::ClearNotifications()
{
    if (!TheStatics().isPushRegistered)
        return;
    Call("CancelAllDisplayed");
    Call("CancelAllScheduled");
}

void DescribeLocalNotificationBinding(Engine::Types& types)
{
    types.Add<LocalNotificationBinding>("LocalNotificationBinding")
        .Base<Component>()
        .Field("notificationKeysText", &LocalNotificationBinding::notificationKeysText);
}
