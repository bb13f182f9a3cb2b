/*
 * Leads an authenticator to the server and client of the NetworkManager on its own object, and
 * lets a client turn down its server.
 */
#include "Engine/Network/NetworkAuthenticator.h"

#include "Engine/Network/NetworkManager.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Types/Types.h"

namespace Engine {

NetworkServer& NetworkAuthenticator::Server() const
{
    return Ref(Object().GetComponent<NetworkManager>())->Server();
}

NetworkClient& NetworkAuthenticator::Client() const
{
    return Ref(Object().GetComponent<NetworkManager>())->Client();
}

void NetworkAuthenticator::ClientReject() const
{
    // Connection is null while the client is not active, so a late rejection does nothing.
    if (NetworkConnection* connection = Client().Connection())
        connection->Disconnect();
}

void DescribeNetworkAuthenticator(Types& types)
{
    types.Add<NetworkAuthenticator>("NetworkAuthenticator").Base<Component>();
}

} // namespace Engine
