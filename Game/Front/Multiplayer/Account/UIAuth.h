#pragma once

#include "Engine/Canvas/Controls/TextField.h"
#include "Game/Base/Names.h"
#include "Game/Front/Screens/Kit/UIButton.h"

// The account screen. It shows the panel that fits the master-server client's state, and tells in the popup why a login
// failed. Its fields and buttons start no login.
class UIAuth final : public Component {
public:
    Ref<SceneObject> _registrationContent;
    Ref<SceneObject> _loginContent;
    Ref<SceneObject> _loadingContent;
    Ref<SceneObject> _lastContent; // Shown in place of the login when the client falls idle. May be none.

    Ref<Engine::TextField> _rUsernameIF;
    Ref<Engine::TextField> _rEmailIF;
    Ref<Engine::TextField> _rPasswordIF;
    Ref<UIButton> _rContinueButton;
    Ref<UIButton> _toLTextButton;

    Ref<Engine::TextField> _lEmailIF;
    Ref<Engine::TextField> _lPasswordIF;
    Ref<UIButton> _lContinueButton;
    Ref<UIButton> _toRTextButton;

    // None hides all three.
    void ChangeContent(SceneObject* panel);

    void OnWake() override;

private:
    void FollowState();
};
