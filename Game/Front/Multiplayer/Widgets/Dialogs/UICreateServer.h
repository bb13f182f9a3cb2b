#pragma once

#include "Engine/Canvas/Controls/TextField.h"
#include "Game/Base/Names.h"
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIBaseDialog.h"

// Asks for the name of a new server.
class UICreateServer final : public UIBaseDialog {
public:
    static inline Ref<UICreateServer> instance; // The first one that woke.

    Ref<Engine::TextField> _serverNameIF;

    void OnWake() override;
};
