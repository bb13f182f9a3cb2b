#pragma once

#include "Engine/Canvas/Label.h"
#include "Game/Base/Names.h"

#include <string>

// A toast: made from its template for one message, and gone four seconds later.
class UIMessage final : public Component {
public:
    Ref<Engine::Label> messageText;

    void ShowMessage(std::string text);
};
