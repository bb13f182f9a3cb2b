/*
 * Keeps the account screen in step with the master-server client. Changes of the client's state
 * arrive through FollowState, which picks a panel and lets ChangeContent show it. Refused logins
 * and failed connections go to the shared popup instead and leave the panels alone.
 */
#include "Game/Front/Multiplayer/Account/UIAuth.h"

#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/MasterServer/MSClient.h"
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIPopup.h"

using MasterServer::MSClient;
using MasterServer::NetworkState;

namespace {

// The codes of the master server's answer that have a message for the player.
constexpr std::pair<int, const char*> Refusals[] = {
    {202, "Outdated version."},
    {203, "Wrong credentials."},
    {205, "This account is already in use."},
    {207, "Account email or name is already in use."},
    {212, "Email is not valid."},
    {213, "Password is not valid."},
    {214, "Username is not valid."},
};

// A code that is not in the table shows nothing. The text that comes with the answer is not used.
void ExplainCode(std::uint8_t code, const MasterServer::Text&)
{
    for (const auto& [refusal, message] : Refusals) {
        if (refusal == code)
            UIPopup::instance->Show(message);
    }
}

} // namespace

void UIAuth::OnWake()
{
    // The login stands here until the first change of state, as the state at this moment is not
    // asked for.
    ChangeContent(_loginContent.Get());
    Listen(MSClient::OnStateChanged(), [this] { FollowState(); });
    Listen(MSClient::OnAuthResponse(), ExplainCode);
    Listen(MSClient::OnConnectionFailed(), [] { UIPopup::instance->Show("Failed to connect to the master server."); });
}

// Hides the three panels first, so two of them are never left open together. A panel from outside
// the three would be shown too, but no later call would hide it.
void UIAuth::ChangeContent(SceneObject* panel)
{
    for (const Ref<SceneObject>& content : {_registrationContent, _loginContent, _loadingContent})
        content->SetActive(false);
    if (panel)
        panel->SetActive(true);
}

void UIAuth::FollowState()
{
    switch (MSClient::State()) {
    case NetworkState::Idle:
        return ChangeContent((_lastContent ? _lastContent : _loginContent).Get());
    case NetworkState::Pending:
        return ChangeContent(_loadingContent.Get());
    case NetworkState::Lobby:
        return ChangeContent(nullptr);
    // The panels stay as the state before left them.
    case NetworkState::InGame:
        return;
    }
}

// A free function can name public members only, so FollowState cannot be registered here.
void DescribeUIAuth(Engine::Types& types)
{
    types.Add<UIAuth>("UIAuth")
        .Base<Component>()
        .Field("_registrationContent", &UIAuth::_registrationContent)
        .Field("_loginContent", &UIAuth::_loginContent)
        .Field("_loadingContent", &UIAuth::_loadingContent)
        .Field("_lastContent", &UIAuth::_lastContent)
        .Field("_rUsernameIF", &UIAuth::_rUsernameIF)
        .Field("_rEmailIF", &UIAuth::_rEmailIF)
        .Field("_rPasswordIF", &UIAuth::_rPasswordIF)
        .Field("_rContinueButton", &UIAuth::_rContinueButton)
        .Field("_toLTextButton", &UIAuth::_toLTextButton)
        .Field("_lEmailIF", &UIAuth::_lEmailIF)
        .Field("_lPasswordIF", &UIAuth::_lPasswordIF)
        .Field("_lContinueButton", &UIAuth::_lContinueButton)
        .Field("_toRTextButton", &UIAuth::_toRTextButton)
        .Operation("ChangeContent", &UIAuth::ChangeContent);
}
