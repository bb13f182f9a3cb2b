#pragma once

#include <string>

// Something in the world that a player can act on.
template<class T>
class INetInteractable {
public:
    // On the host, which decides what comes of it.
    virtual void OnServerInteract(T& player) = 0;
    // On the player's own device.
    virtual void OnClientInteract(T& player) = 0;
    virtual std::string GetInfoText() const = 0;

protected:
    ~INetInteractable() = default;
};
