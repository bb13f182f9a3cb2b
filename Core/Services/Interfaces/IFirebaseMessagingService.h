#pragma once

#include "Core/Services/ICoreService.h"

#include <map>
#include <string>

namespace Halvern::Firebase {

// Messages that a server pushes to the device. Main thread only.
class IFirebaseMessagingService : public ICoreService {
public:
    // The entries of a message whose keys begin with "thornlake."; none for a message that cannot be read.
    using Data = std::map<std::string, std::string>;

    virtual Engine::Event<const Data*>& MessageReceived() = 0;
    virtual Engine::Event<const std::string&>& TokenReceived() = 0;

    virtual const Data& LastMessageData() const = 0;
    virtual void ClearMessages() = 0;
    virtual const std::string& PushToken() const = 0; // Of this device; empty until it is known.
    virtual void FetchMessages() = 0;
    // For a game that asks the user at a moment of its own choice.
    virtual void ManualRegisterNotification() = 0;
};

} // namespace Halvern::Firebase
