#pragma once

#include "Core/Services/Interfaces/TesterGUI/Element.h"

#include <string>

namespace Halvern::TesterGUI {

// Shows short answers in the document's status line: bright at first, then dimmed.
class StatusDisplayer : public Engine::Tracked {
public:
    // Ends with the document. None when that has no status line.
    static StatusDisplayer* AddTo(Element& document);

    void DisplayStatus(const std::string& text);

private:
    explicit StatusDisplayer(Label& label);
    void Fade();

    Label& statusLabel; // Keeps this.
    float fadePhase = 1;
};

} // namespace Halvern::TesterGUI
