/*
 * Keeps the newest entries of a log in memory and redraws them on a tester page. AddToHistory
 * works with or without a page; AddTo attaches one and shows what has gathered by then. Both end
 * in Draw, which rebuilds the whole section.
 */
#include "RemoteConfig/BusinessRules/EventHistory.h"

#include "Core/Logging/Format.h"

#include <ctime>
#include <fmt/chrono.h>

namespace Halvern::BusinessLogic {

EventHistory::EventHistory(const std::string& name)
{
    for (const char letter : name) {
        // "AdImpressionTracking" becomes "Ad Impression Tracking": the first capital gets no
        // space, since nothing stands before it.
        if (letter >= 'A' && letter <= 'Z' && !formattedName.empty())
            formattedName += ' ';
        formattedName += letter;
    }
}

void EventHistory::AddToHistory(std::string entry)
{
    eventHistory.push_back({std::move(entry), std::chrono::system_clock::now()});
    totalEvents++;
    if (eventHistory.size() > HistoryLength)
        eventHistory.pop_front();
    Draw();
}

void EventHistory::AddTo(TesterGUI::IElementFactory& page)
{
    contents = &page.AddSubFactory(formattedName);
    contentsFoldout = contents->Foldout();
    Draw();
}

void EventHistory::Draw()
{
    // No page was added yet, or its foldout is gone; contents must not be touched then.
    if (!contentsFoldout)
        return;
    contents->SetText(formattedName + " Event Log" + (totalEvents > 0 ? Format(" ({0})", totalEvents) : ""));
    contents->Clear();
    // After 25 entries 20 are kept, so this says 5.
    if (const std::size_t entriesRemoved = totalEvents - eventHistory.size())
        contents->AddLabel(Format("({0} earlier entries removed)", entriesRemoved));
    if (eventHistory.empty())
        contents->AddLabel("Nothing logged yet.");
    for (const Entry& entry : eventHistory) {
        const std::tm local = fmt::localtime(std::chrono::system_clock::to_time_t(entry.time));
        contents->AddValueLabel(fmt::format("{:%Y-%m-%d  : %H:%M:%S}", local), entry.text);
    }
}

} // namespace Halvern::BusinessLogic
