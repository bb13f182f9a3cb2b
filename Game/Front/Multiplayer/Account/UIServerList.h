#pragma once

#include "Engine/Canvas/Label.h"
#include "Game/Base/Names.h"
#include "Game/Front/Screens/Kit/UIButton.h"
#include "UI/Controls/Label.h"

#include <optional>
#include <string>

class UICategory;

// The server browser. It counts the instances that the master server lists, remembers a chosen one for the
// authenticator, and joins the server that the master server names. It lists no instance, and its buttons ask for
// nothing.
class UIServerList final : public Component {
public:
    Ref<SceneObject> _content;
    Ref<Halvern::UI::Label> _headerText;
    Ref<UIButton> _refreshButton;
    Ref<UIButton> _createServerButton;
    Ref<UIButton> _quickJoinButton;
    Ref<UIButton> _connectButton;
    Ref<UICategory> _uICategory;
    Ref<Engine::Label> _serverNameText;

    // Leaves the server that the network manager's client is at, and joins this one. A popup refuses what is no
    // ServerAddress, and all beside a host of one's own; it also tells when nobody lets the client in.
    void Connect(const std::string& address);

    void OnWake() override;

private:
    void Choose(const std::string& uniqueName);
    void ShowInstances();
    void FollowConnectionInfo();

    std::optional<int> usualPort; // The manager's, before an address brought its own.
    Subscription failedJoin;      // Until somebody has let the client in.
};
