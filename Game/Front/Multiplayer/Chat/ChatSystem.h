#pragma once

#include "Engine/Canvas/Controls/ScrollArea.h"
#include "Engine/Canvas/Controls/TextField.h"
#include "Game/Base/Names.h"
#include "Game/Front/Multiplayer/TemplateSettings.h"

#include <string>

class Player;

// A panel that T slides in and out. Lines are not delivered to anybody.
class ChatSystem final : public Component {
public:
    static constexpr int CallOrder = 1; // After the field, which must not get the T that opens it.

    Ref<Engine::TextField> chatMessage;
    Ref<Engine::Label> chatHistory;
    Ref<Engine::ScrollArea> scrollbar; // Of the history.

    bool IsChatOpen() const { return isChatOpen; }

    // Clears the field, unless it is blank.
    void OnSend();
    void OnPlayerMessage(Player&, const std::string&) { }
    // Tags are not read.
    void AppendMessage(std::string message);

    void OnUpdate() override;

private:
    void SetOpen(bool isOpen);
    Routine Append(std::string message);

    bool isChatOpen = false;
    Ref<SaltmireStudio::Settings::TemplateSettings> templateSettings;
};
