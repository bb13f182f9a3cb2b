/*
 * Checks who is let in by the network authenticator, from both ends of the connection. The first
 * test hands a client response codes directly, without a server, and watches whether its
 * connection counts as authenticated. The second runs a listening host and a guest in one process
 * and varies the verifier and the guest's static credentials. Both read the answers through the
 * response subscription, and both look at the log.
 */
#include "Engine/Network/Network.h"
#include "Game/Front/Multiplayer/Host/CustomNetAuthenticator.h"
#include "Game/Front/Multiplayer/Host/CustomNetworkManager.h"
#include "GameWorld.h"
#include "TestSupport/LoopbackManager.h"
#include "TestSupport/WaitFor.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using Authenticator = CustomNetAuthenticator;
using testing::ElementsAre;

namespace {

Engine::NetworkManager& MakeManager()
{
    return MakeLoopbackManager<Authenticator, CustomNetworkManager>();
}

bool IsIn(Engine::NetworkManager& manager)
{
    // There may be no connection, before a start or after a refusal, so the pointer is tested
    // first and its absence counts as not being in.
    return manager.Client().Connection() && manager.Client().Connection()->IsAuthenticated();
}

} // namespace

TEST(CustomNetAuthenticator, OnlyCode100AcceptsAndSubscribersHearItFirst)
{
    GameWorld world;
    Engine::NetworkManager& manager = MakeManager();
    manager.port = 9;
    std::vector<int> heard;
    const Subscription subscription = Authenticator::OnResponseMessageAction().Subscribe([&](const auto& response) {
        // Holds for code 100 too: subscribers run before the connection is marked as
        // authenticated, so a handler can't rely on that mark.
        EXPECT_FALSE(IsIn(manager));
        heard.push_back(response.code);
    });
    // Both neighbours of 100 and both ends of the byte's range, so a comparison such as "at least
    // 100" would fail.
    for (const std::uint8_t code : {0, 99, 100, 101, 255}) {
        manager.StartClient();
        manager.Client().Connection()->Deliver(Engine::FrameOf(Authenticator::ResponseMessage{code}).Bytes());
        world.RunFrames(1);
        EXPECT_EQ(IsIn(manager), code == 100);
        EXPECT_EQ(manager.Client().IsActive(), code == 100);
        // After code 100 the client is still running; stopping it gives the next code a fresh
        // connection that isn't yet authenticated.
        manager.StopClient();
    }
    EXPECT_THAT(heard, ElementsAre(0, 99, 100, 101, 255));
    EXPECT_TRUE(world.HasLogged("CustomNetAuthenticator->OnResponseMessage->msg.code: 100"));
}

TEST(CustomNetAuthenticator, HostLetsInItsOwnPlayerAndThoseWhomTheVerifierKnows)
{
    GameWorld world("FlatGround");
    SceneObject& body = world.Spawn("Characters/Player");
    Engine::NetworkManager& host = MakeManager();
    // Set before the start, because the guest needs the port of a listening server.
    host.hostListens = true;
    host.StartHost();
    world.RunFrames(2);
    EXPECT_EQ(Engine::Network::LocalPlayer(), &body);

    Engine::NetworkManager& guest = MakeManager();
    guest.port = host.Server().Port();
    std::optional<int> answer;
    const Subscription subscription =
        Authenticator::OnResponseMessageAction().Subscribe([&](const auto& response) { answer = response.code; });
    const auto runUntil = [&](auto condition) { return WaitFor(condition, [&] { world.RunFrames(1); }); };

    using Verifier = decltype(Authenticator::verifier);
    const Verifier anybody = [](const auto&, const auto&) { return true; };
    const Verifier strict = [](const auto& token, const auto& name) { return token == "K7Q2" && name == "Harbour"; };
    struct Case {
        Verifier verifier;
        std::optional<std::string> token;
        std::optional<std::string> instanceName;
        bool getsIn;
    };
    // The first six cases each fail for one reason: no verifier, no token, an empty token, no
    // name, a wrong token, a wrong name. With the anybody verifier the missing values are refused
    // although it would agree. The case that gets in comes last, since its guest stays connected.
    for (const auto& [verifier, token, instanceName, getsIn] :
        {Case{nullptr, "K7Q2", "Harbour", false}, {anybody, std::nullopt, "Harbour", false},
            {anybody, "", "Harbour", false}, {anybody, "K7Q2", std::nullopt, false}, {strict, "K7Q3", "Harbour", false},
            {strict, "K7Q2", "Hills", false}, {strict, "K7Q2", "Harbour", true}}) {
        host.Object().GetComponent<Authenticator>()->verifier = verifier;
        Authenticator::local_token() = token;
        Authenticator::local_instanceName() = instanceName;
        // Without this the answer of the previous case would end the wait at once.
        answer.reset();
        guest.StartClient();
        ASSERT_TRUE(runUntil([&] { return answer.has_value(); }));
        EXPECT_EQ(answer == 100, getsIn);
        EXPECT_EQ(IsIn(guest), getsIn);
        // One connection is the host's own player, who is there throughout; a guest who was
        // refused must leave no second one behind.
        EXPECT_EQ(host.Server().Connections().size(), getsIn ? 2u : 1u);
    }
    EXPECT_FALSE(world.HasLogged("K7Q2"));
}
