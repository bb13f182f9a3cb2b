#pragma once

#include "Game/Base/Names.h"

#include <chrono>
#include <string>
#include <vector>

// Calls the player back: a day after he has left the game, the system shows him one message. Coming back takes it back.
// One in the game scene.
class LocalNotificationBinding final : public Component {
public:
    std::vector<std::string> notificationKeysText; // The texts, of which each message has one.

    void OnWake() override;
    void OnStart() override;

private:
    void RegisterPush();
    void ScheduleNotifications() const;
    static void ScheduleGameNotification(const std::string& message, std::chrono::system_clock::time_point fireDate);
    static void ClearNotifications();
};
