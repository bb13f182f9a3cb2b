/*
 * Lets game code reach the current session: these functions forward to the server or client of
 * NetworkManager::singleton, and give false or null when it is not set. The local body is separate
 * state, kept in the current World next to the event that announces its change.
 */
#include "Engine/Network/Network.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Network/NetworkManager.h"
#include "Engine/Objects/World.h"

namespace Engine::Network {
namespace {

struct Statics {
    Ref<SceneObject> localBody;
    Event<> onLocalBodyChanged;
};

Statics& TheStatics()
{
    return World::Current().Room<Statics>();
}

} // namespace

bool IsServerActive()
{
    return NetworkManager::singleton && NetworkManager::singleton->Server().IsActive();
}

bool Spawn(SceneObject& object, NetworkConnection* owner)
{
    if (NetworkManager::singleton)
        return NetworkManager::singleton->Server().Spawn(object, owner);
    PlainLog::Warning("\"" + object.Path() + "\" cannot be spawned: no server is active.");
    return false;
}

SceneObject* LocalPlayer()
{
    const auto* identity = NetworkManager::singleton ? NetworkManager::singleton->Client().LocalPlayer() : nullptr;
    return identity ? &identity->Object() : nullptr;
}

void SetLocalBody(SceneObject& body)
{
    // Setting the same body again raises nothing, so listeners hear only of real changes.
    if (TheStatics().localBody == &body)
        return;
    TheStatics().localBody = body;
    TheStatics().onLocalBodyChanged.Raise();
}

SceneObject* LocalBody()
{
    return TheStatics().localBody.Get();
}

Event<>& OnLocalBodyChanged()
{
    return TheStatics().onLocalBodyChanged;
}

} // namespace Engine::Network
