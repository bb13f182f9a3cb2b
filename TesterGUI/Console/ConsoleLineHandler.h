#pragma once

#include "Core/Services/Interfaces/TesterGUI/Element.h"
#include "TesterGUI/Console/MessageList.h"
#include "TesterGUI/Service/TesterGUIConfigNode.h"

#include <cstddef>
#include <string>

namespace Halvern::TesterGUI {

// How the log is shown; the page "Console" has a switch for each.
struct ConsoleLineHandlerConfiguration {
    ConsoleConfiguration& settings;
    bool enableColorFiltering = false;
    bool lineNumbers = false;
    bool caseInsensitive = false; // Of all filters.
    bool invertFilter = false;
    int maxMessageLen = settings.maxMessageLen; // Lengths in UTF-16 units.
    bool useMessageZoom = false;                // Shows a part of each message instead of its beginning.
    int zoomStart = 20;
    int zoomLength = 200;
};

// Turns messages into lines.
class ConsoleLineHandler {
public:
    explicit ConsoleLineHandler(const ConsoleLineHandlerConfiguration& settings)
        : settings(settings)
    {
    }
    void SetBuffer(const MessageList& shown) { buffer = &shown; }
    const MessageList& Buffer() const { return *buffer; }
    void BindItem(Label& line, std::size_t index) const;

private:
    std::string TextOf(const ConsoleMessage& message) const;
    Engine::Color ColorOf(const ConsoleMessage& message) const;

    const ConsoleLineHandlerConfiguration& settings;
    const MessageList* buffer = nullptr;
};

std::string ToLowerCase(const std::string& text);

} // namespace Halvern::TesterGUI
