/*
 * Supplies the network tests with a world in which server, guests and raw peers run side by side,
 * stepped frame by frame. Kite writes down the calls that reach it, and tests compare those notes.
 * SessionWorld registers the Kite type and writes the template and scene that use it, after which
 * StartHost and Join give a host and guests with players. Stranger goes round the client classes
 * and keeps the raw frames it gets, which lets RecordBeach turn a short session into frames for
 * replay.
 */
#pragma once

#include "Engine/Network/Network.h"
#include "Engine/Network/NetworkAuthenticator.h"
#include "Engine/Network/NetworkManager.h"
#include "Engine/Network/Sync/RemoteCall.h"
#include "Engine/Network/Sync/SyncList.h"
#include "Engine/Network/Sync/SyncMap.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Types/Types.h"
#include "TestSupport/LoopbackManager.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"
#include "TestSupport/WaitFor.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace Engine {

using Frame = NetworkConnection::Frame;

// Has something of everything that can travel, and notes what reaches it.
struct Kite : NetworkBehaviour {
    // Keeps the height at the moment of waking, which tells whether state came first: 7 is the
    // default and 10 the template's.
    void OnWake() override { heightAtWake = height; }
    // Runs on the server for CmdPull. The height goes up before RpcFlutter is sent, so that
    // Flutter notes the new one: 10 pulled by 2 reads 12.
    void Pull(int metres, const std::string& shout, Ref<SceneObject> towards)
    {
        heard.push_back(fmt::format("Pull {} {} {}", metres, shout, towards ? towards->Name() : "none"));
        height = height + metres;
        RpcFlutter(this, Vector3{1, 2, 3});
    }
    // The reference resolves on each peer to that peer's own object, so the server and the copies
    // alike note "self".
    void Flutter(Ref<Kite> which, Vector3 wind)
    {
        heard.push_back(fmt::format("Flutter {} {} at {}", which == this ? "self" : "other", wind.z, height.Get()));
    }

    SyncVar<int> height{*this, 7};
    SyncVar<std::optional<std::string>> motto{*this};
    SyncList<bool> ribbons{*this};
    SyncMap<int, double> records{*this};
    SyncVar<Ref<SceneObject>> tiedTo{*this};
    // The string is the call's name on the wire. PullFrame makes its id from the same text, so
    // both must change together.
    Command<int, std::string, Ref<SceneObject>> CmdPull{*this, "CmdPull", &Kite::Pull};
    ClientCall<Ref<Kite>, Vector3> RpcFlutter{*this, "RpcFlutter", &Kite::Flutter};

    int heightAtWake = 0;
    std::vector<std::string> heard;
};

struct Whistle {
    static constexpr std::string_view Name = "Whistle";
    int pitch = 0;
    static constexpr auto WireFields() { return std::tuple(&Whistle::pitch); }
};

struct Doorman : NetworkAuthenticator {
    // letsIn is read at the moment of asking, so a test can turn it off once the host's own player
    // is in.
    void OnServerAuthenticate(NetworkConnection& connection) override
    {
        if (letsIn)
            ServerAccept(connection);
    }
    void OnClientAuthenticate() override
    {
        if (letsIn)
            ClientAccept();
    }

    bool letsIn = true; // Otherwise he never answers.
};

// Several peers in one world: a remote client makes its copies beside the server's objects.
struct SessionWorld : TestWorld {
    SessionWorld()
    {
        Types& types = Types::Registry();
        types.Add<Kite>("TestKite").Base<NetworkBehaviour>().Field("height", Authored(&Kite::height));
        TestFolders::Write(folders.content / "Templates/Kite.json", R"({ "name": "Kite", "components": [
            { "type": "NetworkIdentity", "templateId": "Kite" }, { "type": "TestKite", "height": 10 },
            { "type": "NetworkTransform" } ] })");
        TestFolders::Write(folders.content / "Scenes/Beach.json", R"({ "objects": [
            { "name": "Red", "template": "Kite" }, { "name": "Blue", "template": "Kite" },
            { "name": "Spare", "template": "Kite", "active": false } ] })");
    }
    // The world ends here and not in the base destructor, because folders, being a member, is
    // already destroyed when that one runs.
    ~SessionWorld() { End(); }

    static NetworkManager& MakeManager()
    {
        NetworkManager& manager = MakeLoopbackManager<Doorman>();
        // Keeps the manager alive when a test loads another scene.
        manager.Object().Persist();
        return manager;
    }
    NetworkManager& StartHost(bool listens)
    {
        NetworkManager& host = MakeManager();
        host.hostListens = listens;
        host.playerTemplate = Resources::Load<SceneObject>("Kite");
        host.StartHost();
        RunFrames(1);
        return host;
    }
    static NetworkManager& Knock(int port)
    {
        NetworkManager& guest = MakeManager();
        guest.port = port;
        guest.StartClient();
        return guest;
    }
    NetworkManager& Join(NetworkManager& host)
    {
        NetworkManager& guest = Knock(host.Server().Port());
        const NetworkClient& client = guest.Client();
        // An active player means that its state has arrived. If WaitFor gives up, the throw ends
        // the test before it can use a missing player.
        if (!RunUntil([&] { return client.LocalPlayer() && client.LocalPlayer()->Object().IsActive(); }))
            throw std::runtime_error("The guest got no player.");
        return guest;
    }
    Kite& SpawnKite(NetworkConnection* owner = nullptr)
    {
        SceneObject& kite = Spawn("Kite");
        Network::Spawn(kite, owner);
        return *kite.GetComponent<Kite>();
    }
    [[nodiscard]] bool RunUntil(const std::function<bool()>& condition)
    {
        return WaitFor(condition, [this] { RunFrames(1); });
    }

    TestFolders folders;
};

inline Kite* KiteOf(const NetworkIdentity* identity)
{
    return identity ? identity->Object().GetComponent<Kite>() : nullptr;
}

// None until its state has come.
inline Kite* CopyOf(const Kite& kite, NetworkManager& guest)
{
    // The server's id finds the guest's copy. An inactive copy counts as none, so objects that the
    // server keeps inactive are not found this way either.
    Kite* copy = KiteOf(guest.Client().Find(kite.Identity()->NetId()));
    return copy && copy->Object().IsActive() ? copy : nullptr;
}

// A client that says whatever it is told to, and keeps what it hears.
struct Stranger {
    // The handlers are in place before the endpoint starts, and they capture this, so the object
    // must stay where it was built. Polling hangs on FrameEnded, so nothing arrives unless the
    // world runs frames.
    Stranger(SessionWorld& world, NetworkManager& host)
    {
        endpoint.onConnected.Subscribe(subscriptions, [this](PeerId) { isConnected = true; });
        endpoint.onDisconnected.Subscribe(subscriptions, [this](PeerId, DisconnectReason) { wasDropped = true; });
        endpoint.onReceived.Subscribe(subscriptions,
            [this](PeerId, UdpEndpoint::Packet packet) { heard.emplace_back(packet.begin(), packet.end()); });
        World::Current().FrameEnded.Subscribe(subscriptions, [this] { endpoint.Poll(); });
        endpoint.Start();
        server = endpoint.Connect("127.0.0.1", host.Server().Port(), SessionMessages::ConnectionKey);
        EXPECT_TRUE(world.RunUntil([this] { return isConnected; }));
    }
    void Say(const Frame& frame) { endpoint.Send(server, frame); }
    template<class Message>
    auto CountOf() const
    {
        // A frame starts with the 64-bit id of its message type, so its first eight bytes are
        // enough to tell.
        return std::ranges::count_if(
            heard, [](const Frame& frame) { return ByteReader(frame).Read<std::uint64_t>() == WireId(Message::Name); });
    }
    template<class Message>
    bool HasHeard() const
    {
        return CountOf<Message>() > 0;
    }

    UdpEndpoint endpoint;
    Subscriptions subscriptions;
    PeerId server = PeerId::None;
    bool isConnected = false;
    bool wasDropped = false;
    std::vector<Frame> heard;
};

inline ByteWriter PullFrame(const Kite& kite)
{
    ByteWriter frame = FrameOf(SessionMessages::Call{kite.Identity()->NetId(), 0, WireId("CmdPull")});
    frame.Write(5, std::string("mine"), Ref(kite.Object()));
    return frame;
}

// What a server on the beach tells a client: every kind of its messages. Of the two kites that fly there, the second
// rises to 33 metres and the first is destroyed.
inline std::vector<Frame> RecordBeach()
{
    SessionWorld world;
    Scenes::Load("Beach");
    // Taken before the host starts, so no player is among them. Spare is inactive and left out,
    // which leaves Red and Blue.
    const std::vector<Kite*> placed = Scenes::FindAll<Kite>();
    NetworkManager& host = world.StartHost(true);
    Stranger listener(world, host);
    listener.Say(FrameOf(SessionMessages::Ready{}).Bytes());
    listener.Say(FrameOf(SessionMessages::AddPlayer{}).Bytes());
    // The listener must have joined first: earlier changes would reach it within the first state
    // and not as messages of their own.
    EXPECT_TRUE(world.RunUntil([&] { return listener.HasHeard<SessionMessages::Role>(); }));
    placed[1]->height = 33;
    placed[1]->ribbons.Add(true);
    placed[1]->records.Set(1, 2);
    placed[1]->RpcFlutter(placed[1], {});
    Destroy(&placed[0]->Object());
    EXPECT_TRUE(world.RunUntil([&] { return listener.HasHeard<SessionMessages::Despawn>(); }));
    return listener.heard;
}

} // namespace Engine
