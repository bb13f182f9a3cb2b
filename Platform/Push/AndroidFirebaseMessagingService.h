#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IFirebaseMessagingService.h"
#include "Engine/Objects/Component.h"

#include <string>

namespace Halvern::Firebase {

// Messages that the phone's plug-in receives while the game runs, and the one that has opened it.
class AndroidFirebaseMessagingService final : public CoreService<IFirebaseMessagingService>, public Engine::Tracked {
public:
    static constexpr const char* JavaClassName = "com.thornlake.plugins.firebase.messaging.TLFirebaseMessagingService";
    static constexpr const char* IntentExtrasMessageID = "google.message_id";

    Engine::Event<const Data*>& MessageReceived() override { return messageReceived; }
    Engine::Event<const std::string&>& TokenReceived() override { return tokenReceived; }
    const Data& LastMessageData() const override { return lastMessageData; }
    void ClearMessages() override;
    const std::string& PushToken() const override { return pushToken; }
    void FetchMessages() override { } // They come by themselves.
    void ManualRegisterNotification() override;

    // For the component that hears of the plug-in.
    void OnTokenReceived(const std::string& token);
    void OnMessageReceived(const std::string& messageJson);

private:
    void Initialize() override;
    void Deinitialize() override;
    void ProcessIntentExtras();

    std::string proxyObjectName;
    std::string pushToken;
    Data lastMessageData;
    Engine::Event<const Data*> messageReceived;
    Engine::Event<const std::string&> tokenReceived;
};

// The plug-in calls its operations by name.
struct AndroidFirebaseMessagingComponent final : Engine::Component {
    Engine::Ref<AndroidFirebaseMessagingService> Service;

    void OnMessageReceived(std::string messageJson);
    void OnTokenFetchSucceeded(std::string token);
    void OnTokenFetchFailed(std::string message);
};

} // namespace Halvern::Firebase
