#pragma once

#include "Core/Services/Interfaces/TesterGUI/IElementFactory.h"

#include <chrono>
#include <deque>
#include <string>

namespace Halvern::BusinessLogic {

// The latest of what a tracker has sent, for testers.
class EventHistory {
public:
    static constexpr std::size_t HistoryLength = 20;

    // "AdImpressionTracking"; shown in separate words.
    explicit EventHistory(const std::string& name);

    void AddToHistory(std::string entry);
    // Shows it in a section of its own, which follows every new entry.
    void AddTo(TesterGUI::IElementFactory& page);

private:
    struct Entry {
        std::string text;
        std::chrono::system_clock::time_point time;
    };
    void Draw();

    std::string formattedName;
    std::deque<Entry> eventHistory;
    std::size_t totalEvents = 0;
    TesterGUI::IElementFactory* contents = nullptr;
    Engine::Ref<TesterGUI::Foldout> contentsFoldout; // While this is there, the factory is.
};

} // namespace Halvern::BusinessLogic
