/*
 * Settles a login with one question and one answer. The client sends its token and instance name,
 * the server puts them to the verifier, answers with a code and accepts or rejects the connection,
 * and the client does the same on its side by that code. Both handlers are allowed before
 * authentication, because that is when these messages travel.
 */
#include "Game/Front/Multiplayer/Host/CustomNetAuthenticator.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

using Engine::Allowed;
using Engine::NetworkConnection;

namespace {

// Reached through the current World, so these values belong to it and not to the process.
struct Statics {
    std::optional<std::string> token;
    std::optional<std::string> instanceName;
    Event<const CustomNetAuthenticator::ResponseMessage&> onResponse;
};

Statics& TheStatics()
{
    return World::Current().Room<Statics>();
}

} // namespace

std::optional<std::string>& CustomNetAuthenticator::local_token()
{
    return TheStatics().token;
}

std::optional<std::string>& CustomNetAuthenticator::local_instanceName()
{
    return TheStatics().instanceName;
}

Event<const CustomNetAuthenticator::ResponseMessage&>& CustomNetAuthenticator::OnResponseMessageAction()
{
    return TheStatics().onResponse;
}

void CustomNetAuthenticator::OnStartServer()
{
    Server().RegisterHandler<RequestMessage>(
        [self = Ref(this)](NetworkConnection& sender, const auto& request) { self->OnRequestMessage(sender, request); },
        Allowed::BeforeAuthentication);
}

void CustomNetAuthenticator::OnStopServer()
{
    Server().UnregisterHandler<RequestMessage>();
}

void CustomNetAuthenticator::OnServerAuthenticate(NetworkConnection& connection)
{
    // A remote connection gets no answer yet; it waits for its request.
    if (connection.IsLocal())
        Answer(connection, true);
}

void CustomNetAuthenticator::OnRequestMessage(NetworkConnection& sender, const RequestMessage& request)
{
    // A repeated request from someone already accepted changes nothing and gets no answer.
    if (sender.IsAuthenticated())
        return;
    // A missing or empty token fails before the verifier is asked, and so does a missing instance
    // name.
    const bool isComplete = request.token && !request.token->empty() && request.instanceName;
    Answer(sender, isComplete && verifier && verifier(*request.token, *request.instanceName));
}

void CustomNetAuthenticator::Answer(NetworkConnection& connection, bool isAccepted)
{
    // Goes out first, so that a rejected client is sent its code before the connection is dealt
    // with.
    connection.Send(ResponseMessage{isAccepted ? Accepted : Rejected});
    if (isAccepted)
        ServerAccept(connection);
    else
        ServerReject(connection);
}

void CustomNetAuthenticator::OnStartClient()
{
    Client().RegisterHandler<ResponseMessage>(
        [self = Ref(this)](NetworkConnection&, const auto& response) { self->OnResponseMessage(response); },
        Allowed::BeforeAuthentication);
}

void CustomNetAuthenticator::OnStopClient()
{
    Client().UnregisterHandler<ResponseMessage>();
}

void CustomNetAuthenticator::OnClientAuthenticate()
{
    // Either value may be unset; the request is sent all the same, and the server rejects it.
    Client().Connection()->Send(RequestMessage{local_token(), local_instanceName()});
}

void CustomNetAuthenticator::OnResponseMessage(const ResponseMessage& msg)
{
    Log::Info("CustomNetAuthenticator->OnResponseMessage->msg.code: " + std::to_string(msg.code));
    OnResponseMessageAction().Raise(msg);
    // Every code but 100 is a rejection, also the 0 of a message that nobody filled in.
    if (msg.code == Accepted)
        ClientAccept();
    else
        ClientReject();
}

void DescribeCustomNetAuthenticator(Engine::Types& types)
{
    types.Add<CustomNetAuthenticator>("CustomNetAuthenticator").Base<Engine::NetworkAuthenticator>();
}
