#pragma once

#include "Engine/Network/NetworkConnection.h"
#include "Engine/Objects/SceneObject.h"

// What game code asks of the session of NetworkManager::singleton. All of it may be called when there is none.
namespace Engine::Network {

bool IsServerActive();

// Makes a copy that carries a NetworkIdentity known to all clients, with its present state; the owner gets authority
// over it. False, with a warning, when no server is active or it has no identity. Destroy takes it from all of them.
bool Spawn(SceneObject& object, NetworkConnection* owner = nullptr);

// The player object of the client in this process; none while there is none.
SceneObject* LocalPlayer();

// The object that the person at this device plays. A host without a player template takes it as its local player, and
// goes over to the next one at once.
void SetLocalBody(SceneObject& body);
SceneObject* LocalBody();
Event<>& OnLocalBodyChanged();

} // namespace Engine::Network
