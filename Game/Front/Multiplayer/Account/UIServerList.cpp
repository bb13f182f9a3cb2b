/*
 * Turns the master server's events into text on the screen and into joins. Connection info runs
 * through FollowConnectionInfo to Connect, which checks the address and restarts the network
 * manager's client. From then until the authenticator accepts the client, failedJoin watches for a
 * stop and reports it as a failed join.
 */
#include "Game/Front/Multiplayer/Account/UIServerList.h"

#include "Engine/Network/NetworkManager.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Account/ServerAddress.h"
#include "Game/Front/Multiplayer/Building/UICategory.h"
#include "Game/Front/Multiplayer/Host/CustomNetAuthenticator.h"
#include "Game/Front/Multiplayer/MasterServer/MSClient.h"
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIPopup.h"
#include "Game/Front/Multiplayer/Widgets/EscapeTags.h"

using MasterServer::MSClient;

namespace {

// One text for all refusals: no address, a full server, an unreadable address, a host of one's
// own, and a join that ended too early.
constexpr auto NoServers = "No servers available";

} // namespace

void UIServerList::OnWake()
{
    Listen(_uICategory->onOptionSelect, [this](const std::string& uniqueName) { Choose(uniqueName); });
    Listen(MSClient::OnInstancesAction(), [this] { ShowInstances(); });
    Listen(MSClient::OnConnectionInfoAction(), [this] { FollowConnectionInfo(); });
    // Once the client is accepted, a later stop is no failed join and must not bring up the popup.
    Listen(CustomNetAuthenticator::OnResponseMessageAction(), [this](const auto& response) {
        if (response.code == CustomNetAuthenticator::Accepted)
            failedJoin.End();
    });
}

// The authenticator gets the name as it is. The label reads tags, so there the name is escaped, or
// it could change the look of the text.
void UIServerList::Choose(const std::string& uniqueName)
{
    CustomNetAuthenticator::local_instanceName() = uniqueName;
    _serverNameText->text = "<color=#aaa>Server:</color> " + EscapeTags(uniqueName);
}

void UIServerList::ShowInstances()
{
    constexpr int Gap = 32;
    _headerText->SetTextDirectly(
        Format("Global Server List <color=#aaa>(Debug UI)</color>{0}<color=#aaa>Server Count:</color> {1}",
            UICategory::EmptySpace(Gap), MSClient::last_instances().size()));
    _uICategory->ClearOptions();
}

void UIServerList::FollowConnectionInfo()
{
    // The address may be absent, which counts as empty, and the word "full" can stand in its
    // place.
    const std::string address = MSClient::lastConnectionInfoPacket().Address.value_or("");
    if (address.empty() || address == "full")
        UIPopup::instance->Show(NoServers);
    else
        Connect(address);
}

void UIServerList::Connect(const std::string& address)
{
    const auto server = ServerAddress::Read(address);
    if (!server)
        Log::Warning("The address of the server is no host name or IP address.");
    const Ref<Engine::NetworkManager> manager = Engine::NetworkManager::singleton;
    // To leave one's own would destroy all that it has spawned.
    if (!server || manager->Server().IsActive())
        return UIPopup::instance->Show(NoServers);
    // The old watch ends before the client is stopped, or leaving one server for another could be
    // reported as a failure.
    failedJoin.End();
    manager->StopClient();
    // Kept from the first join on, because the next lines overwrite the manager's port. With a
    // usual port of 7000, joining "a.example:25600" and then "b.example" goes to 7000 the second
    // time, not to 25600.
    usualPort = usualPort.value_or(manager->port);
    manager->networkAddress = server->host;
    manager->port = server->port.value_or(*usualPort);
    // Subscribed after StopClient, so that stop does not count, and before StartClient, so an
    // early failure is not missed. The handler ends its own subscription first and so reports a
    // join once.
    failedJoin = manager->Client().onStopped.Subscribe([this] {
        failedJoin.End();
        if (UIPopup::instance) // Otherwise the scene ends.
            UIPopup::instance->Show(NoServers);
    });
    manager->StartClient();
}

void DescribeUIServerList(Engine::Types& types)
{
    types.Add<UIServerList>("UIServerList")
        .Base<Component>()
        .Field("_content", &UIServerList::_content)
        .Field("_headerText", &UIServerList::_headerText)
        .Field("_refreshButton", &UIServerList::_refreshButton)
        .Field("_createServerButton", &UIServerList::_createServerButton)
        .Field("_quickJoinButton", &UIServerList::_quickJoinButton)
        .Field("_connectButton", &UIServerList::_connectButton)
        .Field("_uICategory", &UIServerList::_uICategory)
        .Field("_serverNameText", &UIServerList::_serverNameText);
}
