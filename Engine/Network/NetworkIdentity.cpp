/*
 * Gives objects and behaviours names that peers can agree on. PlacedIn derives an id for each
 * placed object from scene name, path and order, and a behaviour is addressed by its index among
 * the NetworkBehaviours of its object, so their order must be the same on all peers.
 */
#include "Engine/Network/NetworkIdentity.h"

#include "Engine/Network/NetworkBehaviour.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

namespace Engine {

std::vector<NetworkIdentity*> NetworkIdentity::PlacedIn(const Scene& scene)
{
    std::vector<NetworkIdentity*> all;
    for (const SceneObject* root : scene.Roots())
        root->CollectBelow(all, true);
    std::erase_if(
        all, [](const auto* identity) { return identity->server || identity->client || identity->isSpawned; });
    std::map<std::string, int> namesakes;
    for (NetworkIdentity* identity : all) {
        const std::string path = identity->Object().Path();
        // Objects may share a path, so a counter tells them apart: two at the path Lamp in the
        // scene Town give Town/Lamp#0 and Town/Lamp#1.
        const int number = namesakes[path]++;
        // An id once given is kept, even if the object is renamed or a namesake goes.
        if (identity->sceneId == 0)
            identity->sceneId = WireId(fmt::format("{}/{}#{}", scene.Name(), path, number));
    }
    return all;
}

std::vector<NetworkBehaviour*> NetworkIdentity::Behaviours() const
{
    return Object().GetComponents<NetworkBehaviour>();
}

std::uint8_t NetworkIdentity::PlaceOf(const NetworkBehaviour& behaviour) const
{
    const auto behaviours = Behaviours();
    // A behaviour that is not found gives the number of behaviours, for which BehaviourAt returns
    // null.
    return static_cast<std::uint8_t>(std::ranges::find(behaviours, &behaviour) - behaviours.begin());
}

NetworkBehaviour* NetworkIdentity::BehaviourAt(std::uint8_t place) const
{
    const auto behaviours = Behaviours();
    return place < behaviours.size() ? behaviours[place] : nullptr;
}

void NetworkIdentity::ReceiveCall(
    CallDirection direction, const SessionMessages::Call& call, ByteReader& arguments) const
{
    if (NetworkBehaviour* behaviour = BehaviourAt(call.behaviour))
        behaviour->Receive(direction, call.callId, arguments);
    else
        arguments.Fail();
}

void DescribeNetworkIdentity(Types& types)
{
    types.Add<NetworkIdentity>("NetworkIdentity").Base<Component>().Field("templateId", &NetworkIdentity::templateId);
}

} // namespace Engine
