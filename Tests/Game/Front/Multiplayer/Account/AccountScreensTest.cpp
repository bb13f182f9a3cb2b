/*
 * Drives the account forms, the popup and the server list of the online sample against a local
 * master server. The fixture launches the scene, finds its screens and ties the server to the
 * scene's client. Tests then choose what the server answers, log in or send a packet, let the
 * server run until something has changed, and read the popup and the shown panel. The screens
 * belong to the loaded scene, so they must be looked up again after another load. How an address
 * is read from text is checked without any world.
 */
#include "Engine/Network/NetworkManager.h"
#include "Game/Front/Multiplayer/Account/ServerAddress.h"
#include "Game/Front/Multiplayer/Account/UIAuth.h"
#include "Game/Front/Multiplayer/Account/UIServerList.h"
#include "Game/Front/Multiplayer/Building/UICategory.h"
#include "Game/Front/Multiplayer/Host/CustomNetAuthenticator.h"
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIConfirmation.h"
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIPopup.h"
#include "LocalMasterServer.h"
#include "ScreenWorld.h"

#include <gmock/gmock.h>

using namespace MasterServer;

namespace {

// The sample, without the town behind it.
struct AccountScreens : testing::Test {
    AccountScreens()
    {
        TestFolders::Write(world.folders.content / "Templates/Grounds/Town.json", R"({"name": "Town"})");
        world.Launch("Samples/Online");
        Load();
    }

    // Must follow each load of the scene, as it renews the references into it. The emplace
    // destroys the former server before it makes one for the new client.
    void Load()
    {
        world.RunFrames(2);
        auth = Scenes::FindFirst<UIAuth>();
        list = Scenes::FindFirst<UIServerList>();
        server.emplace(world, *Scenes::FindFirst<MSClient>());
    }

    // Joins the names of the visible panels, so two shown at once would read "LoginWaiting" and
    // none reads as empty.
    std::string ShownPanels() const
    {
        std::string names;
        for (const auto& panel : {auth->_registrationContent, auth->_loginContent, auth->_loadingContent})
            names += panel->IsActiveInTree() ? panel->Name() : "";
        return names;
    }

    // Reads the popup and closes it with the key; empty when it does not show.
    std::string TakePopup()
    {
        // Leaves no popup behind for the next call, so tests also use it just to clear the screen.
        const Engine::Label& message = *UIPopup::instance->_messageText;
        if (!message.IsActiveAndEnabled())
            return "";
        world.RunFrames(1);
        world.Press(Key::Return);
        EXPECT_FALSE(message.IsActiveAndEnabled());
        // Hiding the label does not empty it, so the text can still be read after the key has
        // closed the popup.
        return message.text;
    }

    void Type(std::string_view text)
    {
        Input::Type(text);
        world.RunFrames(1);
    }

    // Returns nothing because ASSERT_TRUE needs a void function; when it fails it leaves only this
    // helper, and the calling test goes on.
    void HandOut(Text address)
    {
        bool hasArrived = false;
        // Subscribed before the packet is sent, so the answer cannot slip by unheard.
        const Subscription arrival = MSClient::OnConnectionInfoAction().Subscribe([&] { hasArrived = true; });
        server->address = std::move(address);
        MSClient::SendPacket(GetConnectionInfoPacket{"North"});
        ASSERT_TRUE(server->RunUntil([&] { return hasArrived; }));
    }

    ScreenWorld world;
    Ref<UIAuth> auth;
    Ref<UIServerList> list;
    // Declared after the world it is given, and so destroyed before it.
    std::optional<LocalMasterServer> server;
};

} // namespace

TEST_F(AccountScreens, TheFormsTakeTypingAndStartNothing)
{
    EXPECT_EQ(ShownPanels(), "Login");
    world.Click(auth->_toRTextButton->Object());
    EXPECT_EQ(ShownPanels(), "Registration");
    world.Click(auth->_rUsernameIF->Object());
    // Tab leads from the name to the email and on to the password, which is why "secret" ends up
    // in the third field and shows as six dots.
    for (const char* text : {"Ada", "ada@mail.org"}) {
        Type(text);
        world.Press(Key::Tab);
    }
    Type("secret");
    world.Press(Key::Return);
    // Sending the form only opens this explanation. The fields keep what was typed and the client
    // stays Idle.
    const SceneObject& explanation = *Scenes::FindObject("NoMaster")->Find("Shown");
    EXPECT_TRUE(explanation.IsActive());
    world.RunFrames(1);
    world.Press(Key::Return);
    EXPECT_FALSE(explanation.IsActive());
    EXPECT_EQ(auth->_rEmailIF->Text(), "ada@mail.org");
    EXPECT_EQ(auth->_rPasswordIF->label->text, "••••••");
    EXPECT_EQ(MSClient::State(), NetworkState::Idle);

    world.Click(auth->_toLTextButton->Object());
    EXPECT_EQ(ShownPanels(), "Login");
}

TEST_F(AccountScreens, EscapeCancelsAQuestion)
{
    SceneObject& question = *UIConfirmation::Instance->Object().Find("Shown");
    // The callback is for a yes, so the test fails if Escape confirms the question.
    UIConfirmation::Instance->Show("Really?", [] { ADD_FAILURE(); });
    question.SetActive(true);
    world.RunFrames(1);
    world.Press(Key::Escape);
    EXPECT_FALSE(question.IsActive());
}

TEST_F(AccountScreens, ThePanelsFollowTheState)
{
    using enum NetworkState;
    for (const auto& [state, shown] :
        {std::pair{Pending, "Waiting"}, {InGame, "Waiting"}, {Lobby, ""}, {Idle, "Login"}}) {
        // No frame runs between the change and the check: the panels have to follow within the
        // call.
        MSClient::SetState(state);
        EXPECT_EQ(ShownPanels(), shown);
    }
    // Idle returns to the form that was last in use, not always to the login.
    auth->_lastContent = auth->_registrationContent;
    MSClient::SetState(Idle);
    EXPECT_EQ(ShownPanels(), "Registration");
}

TEST_F(AccountScreens, RefusalsAreExplained)
{
    // Code 204 is refused without a word and leaves the login form, while 101 lets the player in,
    // so neither a popup nor a panel remains.
    for (const auto& [code, message] : {std::pair{202, "Outdated version."}, {203, "Wrong credentials."}, {204, ""},
             {205, "This account is already in use."}, {207, "Account email or name is already in use."},
             {212, "Email is not valid."}, {213, "Password is not valid."}, {214, "Username is not valid."},
             {101, ""}}) {
        server->code = code;
        server->LogIn();
        EXPECT_EQ(TakePopup(), message);
        EXPECT_EQ(ShownPanels(), code == 101 ? "" : "Login");
    }
}

TEST_F(AccountScreens, AFailureIsToldAlsoAfterTheSceneWasLoadedAnew)
{
    Scenes::Load("Samples/Online");
    // Without this the fixture would go on asking the screens and the client of the scene that is
    // gone.
    Load();
    Scenes::FindFirst<MSClient>()->_address = "";
    EXPECT_FALSE(server->LogIn());
    EXPECT_EQ(TakePopup(), "Failed to connect to the master server.");
}

// Whoever waits is told once, and the next good answer counts.
TEST_F(AccountScreens, ExplainWhatABadServerDoes)
{
    using Engine::Bridge::Conduct;
    constexpr auto NoConnection = "Failed to connect to the master server.";
    // The field login is the popup after a failed login, and join the one after asking for a game
    // under the same conduct; empty text means no popup. The problems are counted over both
    // halves.
    struct Case {
        Conduct conduct;
        const char* login;
        const char* join;
        std::size_t problems;
    };
    for (const auto& [conduct, login, join, problems] :
        {Case{Conduct::Late, NoConnection, "No servers available", 0}, {Conduct::Silent, NoConnection, "", 0},
            {Conduct::Failing, "Wrong credentials.", "No servers available", 1},
            {Conduct::Nonsense, NoConnection, "", 3}, {Conduct::Throwing, NoConnection, "", 0}}) {
        SCOPED_TRACE(int(conduct));
        int popups = 0;
        const Subscription count = UIPopup::instance->shown.Subscribe([&] { popups++; });
        // Half the lateness, so the client gives up before a late answer can arrive.
        MSClient::NetManager()->handshakeTime = LocalMasterServer::Lateness / 2;
        server->SetConduct(conduct);
        EXPECT_FALSE(server->LogIn());
        EXPECT_EQ(TakePopup(), login);
        EXPECT_EQ(ShownPanels(), "Login");

        // An hour keeps this limit out of the second half, where the login itself must succeed.
        MSClient::NetManager()->handshakeTime = std::chrono::hours(1);
        server->SetConduct(Conduct::Good);
        ASSERT_TRUE(server->LogIn());
        // The conduct turns bad again only after a good login, so these two requests are the first
        // to meet it.
        server->SetConduct(conduct);
        MSClient::SendPacket(GetInstancesPacket{});
        MSClient::SendPacket(GetConnectionInfoPacket{"North"});
        // A late answer needs the full lateness and a little more; the others have done their
        // worst well before a fifth of it. The whole time is waited out, so that a popup too many
        // would be counted.
        const auto end =
            std::chrono::steady_clock::now() + LocalMasterServer::Lateness * (conduct == Conduct::Late ? 1.1 : 0.2);
        EXPECT_TRUE(server->RunUntil([&] { return std::chrono::steady_clock::now() > end; }));
        EXPECT_EQ(TakePopup(), join);
        EXPECT_EQ(ShownPanels(), conduct == Conduct::Throwing ? "Login" : "");
        // Looks at the first character: empty text has none, so only the login was told, which
        // makes one popup. Otherwise it is two.
        EXPECT_EQ(popups, *join ? 2 : 1);
        EXPECT_EQ(world.TakeProblems().size(), problems);

        server->SetConduct(Conduct::Good);
        // Throwing costs the player the login, as the panel above shows, so that case has to log
        // in again.
        ASSERT_TRUE(MSClient::isAuthenticated() || server->LogIn());
        // The list grows by one in each round, so the answer of an earlier round cannot pass for
        // the new one.
        server->instances.emplace_back("North");
        MSClient::SendPacket(GetInstancesPacket{});
        EXPECT_TRUE(server->RunUntil([&] { return MSClient::last_instances() == server->instances; }));
        // Ends the connection from the server's side, so the next case starts from Idle.
        server->endpoint.Disconnect(server->endpoint.Peers().at(0));
        ASSERT_TRUE(server->RunUntil([] { return MSClient::State() == NetworkState::Idle; }));
    }
}

TEST_F(AccountScreens, TheListIsCountedAndAChoiceIsRemembered)
{
    ASSERT_TRUE(server->LogIn());
    server->instances = {{"North"}, {"East"}, {"South"}};
    MSClient::SendPacket(GetInstancesPacket{});
    ASSERT_TRUE(server->RunUntil([] { return !MSClient::last_instances().empty(); }));
    list->_content->SetActive(true);
    EXPECT_EQ(list->_headerText->Text(),
        "Global Server List <color=#aaa>(Debug UI)</color>" + std::string(32, ' ')
            + "<color=#aaa>Server Count:</color> 3");

    list->_uICategory->onOptionSelect.Raise("North");
    EXPECT_EQ(list->_serverNameText->text, "<color=#aaa>Server:</color> North");
    // The name is kept as it came, since it is needed to join, but its tags must not take effect
    // in the label.
    list->_uICategory->onOptionSelect.Raise("<size=900>North");
    EXPECT_EQ(CustomNetAuthenticator::local_instanceName(), "<size=900>North");
    EXPECT_THAT(list->_serverNameText->text, testing::Not(testing::HasSubstr("<size")));
}

TEST_F(AccountScreens, OnlyARealAddressIsJoined)
{
    Engine::NetworkManager& manager = *Engine::NetworkManager::singleton;
    // Read before any join, because an address with a port of its own changes the manager's port.
    const int usualPort = manager.port;
    ASSERT_TRUE(server->LogIn());
    world.ExpectProblem("no host name");
    // "full" has the form of a host name, much like "localhost", and yet must not be joined.
    for (const Text& address : {Text(), Text(""), Text("full"), Text("udp://somewhere")}) {
        HandOut(address);
        EXPECT_EQ(TakePopup(), "No servers available");
        EXPECT_FALSE(manager.Client().IsActive());
    }

    Engine::UdpEndpoint gameServer;
    bool hasKnocked = false;
    const Subscription knock = gameServer.onConnectionRequest.Subscribe([&](const std::string&) { hasKnocked = true; });
    // Port 0 lets the system pick a free one, which is asked for afterwards.
    ASSERT_TRUE(gameServer.Listen(0, "", 1, "127.0.0.1"));
    // So long that the attempt ends by a refusal and not by the timeout.
    manager.authenticationTimeout = 1e6f;
    HandOut("127.0.0.1:" + std::to_string(gameServer.Port()));
    // Nobody else polls this endpoint, so it has to be done in the condition.
    EXPECT_TRUE(server->RunUntil([&] {
        gameServer.Poll();
        return hasKnocked;
    }));
    EXPECT_EQ(TakePopup(), "");
    EXPECT_TRUE(server->RunUntil([&] {
        gameServer.Poll();
        return !manager.Client().IsActive();
    }));
    EXPECT_EQ(TakePopup(), "No servers available"); // It has another key.

    // An address without a port goes back to the usual one, though the last join used another. The
    // second comes without stopping the first, and must replace it.
    for (const char* next : {"127.0.0.2", "127.0.0.3"}) {
        list->Connect(next);
        EXPECT_EQ(manager.networkAddress, next);
        EXPECT_EQ(manager.port, usualPort);
        EXPECT_EQ(TakePopup(), "");
    }
    manager.StopClient();
    // Clears whatever stopping has brought up, so the next popup belongs to the next attempt.
    TakePopup();
    manager.StartHost();
    list->Connect("127.0.0.4");
    EXPECT_EQ(TakePopup(), "No servers available") << "His own host runs.";
    EXPECT_EQ(manager.networkAddress, "127.0.0.3");
    EXPECT_TRUE(manager.Server().IsActive());
}

TEST(ServerAddress, IsAHostWithOrWithoutAPort)
{
    const auto address = ServerAddress::Read("eu-1.example.org:65535");
    ASSERT_TRUE(address);
    EXPECT_EQ(address->host, "eu-1.example.org");
    EXPECT_EQ(address->port, 65535);
    for (const char* good : {"localhost", "10.0.0.255", "10.0.0.7:1"})
        EXPECT_TRUE(ServerAddress::Read(good)) << good;
    // The length of 6 keeps the zero byte in the text, which would otherwise end as the good name
    // "host". Names made of numbers need four parts up to 255 without leading zeros, and 64
    // letters are one more than a part of a host name may have.
    for (const std::string& bad : std::vector<std::string>{"", ":80", "host:", "host:0", "host:65536", "host:-1",
             "host:80:80", "host:8 ", "a b", "a..b", "-a", "a/b", "me@host", "host\n", {"host\0x", 6}, "10.0.0",
             "10.0.0.256", "010.0.0.1", std::string(64, 'a')})
        EXPECT_FALSE(ServerAddress::Read(bad)) << bad;
}
