#pragma once

#include "Engine/Network/NetworkAuthenticator.h"
#include "Engine/Network/NetworkManager.h"
#include "GameWorld.h"
#include "TestSupport/LoopbackManager.h"
#include "TestSupport/WaitFor.h"

#include <functional>
#include <string>

// A host, and guests who join it over the loopback address and are all let in. They share the one world.
struct SessionWorld : GameWorld {
    struct OpenDoor : Engine::NetworkAuthenticator {
        void OnServerAuthenticate(Engine::NetworkConnection& connection) override { ServerAccept(connection); }
        void OnClientAuthenticate() override { ClientAccept(); }
    };

    // A player is nothing but an identity and these components, as a template lists them.
    explicit SessionWorld(const std::string& playersComponents)
    {
        TestFolders::Write(folders.content / "Templates/Carrier.json",
            R"({ "name": "Carrier", "components": [ { "type": "NetworkIdentity", "templateId": "Carrier" }, )"
                + playersComponents + "] }");
    }

    static Engine::NetworkManager& MakeManager(int port = 0) { return MakeLoopbackManager<OpenDoor>(port); }

    Engine::NetworkManager& StartHost(bool listens = false)
    {
        Engine::NetworkManager& host = MakeManager();
        host.hostListens = listens;
        host.playerTemplate = Resources::Load<SceneObject>("Carrier");
        host.StartHost();
        RunFrames(2);
        return host;
    }

    bool RunUntil(const std::function<bool()>& condition)
    {
        return WaitFor(condition, [this] { RunFrames(1); });
    }
};
