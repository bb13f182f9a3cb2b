#pragma once

#include "Core/Services/Interfaces/TesterGUI/Element.h"
#include "Engine/Base/LogListener.h"
#include "TesterGUI/Console/ConsoleLineHandler.h"
#include "TesterGUI/Console/ConsoleMessageFilter.h"
#include "TesterGUI/Console/MessageList.h"
#include "TesterGUI/Document/Containers.h"

#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>
#include <vector>

namespace Halvern::TesterGUI {

class TesterGUIService;

// The log: everything that was written since the service has started, whether the console is open or not. It can be
// filtered, recorded to a file, and shows such a file again.
class OutputPanel {
public:
    explicit OutputPanel(TesterGUIService& service);
    OutputPanel(const OutputPanel&) = delete;
    OutputPanel& operator=(const OutputPanel&) = delete;
    ~OutputPanel();

    // Between these it hears the engine's log. While the console is disabled, not before it is shown.
    void Setup();
    void Teardown();
    void HandleLog(const std::string& text, const std::string& stackTrace, LogType type);

    // Builds its elements in the container that the document has for the log.
    void AddTo(Element& outputView);
    void SetConsoleFoldout(Foldout& foldout) { consoleFoldout = foldout; }
    bool IsVisible() const { return !container || container->isVisible; }
    void SetVisible(bool visible);

    // Draws the lines anew, in the next frame or at once.
    void Refresh() { refreshRequested = true; }
    void RefreshItems();
    void Clear();
    bool ClearHalf(); // The older one. False when there are few messages.
    void CopyToClipboard() const;

    // Without strings everything is shown.
    void SetFilters(std::vector<std::string> filters, bool inverted);
    void SetFrameVisible(bool isVisible); // Red, as a sign that something is left out.

    // With the previous messages, or only from now on.
    void StartRecordingLog(bool previous);
    void StopRecordingLog();
    void OpenFile(const std::filesystem::path& path);
    void StartLiveFeed();
    bool IsRecording() const { return logWriter.is_open(); }
    Engine::Event<bool>& RecordingChanged() { return recordingChanged; }
    bool IsLive() const { return liveFeed; }

    const MessageList& AllMessages() const { return allMessages; }
    const MessageList& GetList() const; // What is on the screen.
    void DisplayStatusViaService(const std::string& text) const;

    ConsoleLineHandlerConfiguration lineConfig;
    bool autoScroll = true;

private:
    void Listen();
    void OnUpdate();
    void ToggleConsolePage();
    void SetListView(const MessageList& list);
    void SetFilterEnabled(bool value);
    void FilterInto(MessageList& filtered, const MessageList& source) const;
    void Record(std::string_view line); // Ends the recording when there is no room for it.
    void CloseRecording();
    void Finish(); // The program ends.

    TesterGUIService& service;
    ConsoleLineHandler lineHandler{lineConfig};
    ConsoleMessageFilter filter;
    MessageList allMessages;
    MessageList filteredMessages;
    MessageList fileMessages;
    MessageList filteredFileMessages;
    int messageSequenceNumber = 0;

    Engine::Ref<Element> container;
    Engine::Ref<ListView> listView;
    Engine::Ref<Foldout> consoleFoldout;
    bool scrollNeeded = false;
    bool refreshRequested = false;
    bool filtersEnabled = false;
    bool liveFeed = true; // Otherwise a file is shown.

    std::ofstream logWriter;
    Engine::Event<bool> recordingChanged;
    std::shared_ptr<const Engine::PlainLog::Sink> listening;
    std::shared_ptr<bool> isAlive = std::make_shared<bool>(true); // For messages of other threads.
    Engine::Subscriptions subscriptions;
};

} // namespace Halvern::TesterGUI
