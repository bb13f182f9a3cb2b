#pragma once

#include "Engine/Network/NetworkManager.h"
#include "Engine/Objects/SceneObject.h"

// A network manager on an object of its own that talks only to this machine. Port 0 listens on any free one.
template<class Authenticator, class Manager = Engine::NetworkManager>
Manager& MakeLoopbackManager(int port = 0)
{
    Engine::SceneObject& object = Engine::SceneObject::Create("Manager");
    object.AddComponent<Authenticator>();
    auto& manager = object.AddComponent<Manager>();
    manager.networkAddress = manager.listenAddress = "127.0.0.1";
    manager.port = port;
    manager.authenticationTimeout = 1e9f; // Frames pass much faster than a socket's time.
    return manager;
}
