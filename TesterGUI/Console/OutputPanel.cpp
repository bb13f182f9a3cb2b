/*
 * Collects log messages in bounded lists, shows them in a list view, and can record them to a file
 * or show a file instead. HandleLog numbers each message, stores it in the full list and, if it
 * passes, in the filtered one, and writes it to a running recording. It only sets flags for the
 * view; OnUpdate does the redraw. GetList picks the list to show from liveFeed and filtersEnabled,
 * so these must be set, and the filtered list filled, before SetListView is called with its
 * result.
 */
#include "TesterGUI/Console/OutputPanel.h"

#include "Core/Application/Application.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Input/Input.h"
#include "TesterGUI/Document/TesterGUIDocumentHandler.h"
#include "TesterGUI/Document/UIStyles.h"
#include "TesterGUI/Service/TesterGUIService.h"

#include <algorithm>
#include <ctime>
#include <sstream>

namespace Halvern::TesterGUI {
namespace {

LogType TypeOf(Engine::PlainLog::Level level)
{
    switch (level) {
    case Engine::PlainLog::Level::Error:
        return LogType::Error;
    case Engine::PlainLog::Level::Warning:
        return LogType::Warning;
    default:
        return LogType::Log;
    }
}

} // namespace

OutputPanel::OutputPanel(TesterGUIService& service)
    : lineConfig{service.ConfigNode().console}
    , service(service)
    , allMessages(lineConfig.settings.bufferLength, lineConfig.settings.bufferRemoveChunk)
    , filteredMessages(lineConfig.settings.bufferLength, lineConfig.settings.bufferRemoveChunk)
{
    lineHandler.SetBuffer(allMessages);
}

OutputPanel::~OutputPanel() = default;

void OutputPanel::Setup()
{
    // When disabled, nothing is collected until AddTo starts the listening.
    if (!service.ConfigNode().generalConfiguration.disableTesterGUI)
        Listen();
}

void OutputPanel::Listen()
{
    // Both Setup and AddTo come here; a second listener would enter each message twice.
    if (listening)
        return;
    listening = Engine::PlainLog::Listen([this, known = std::weak_ptr(isAlive)](auto level, std::string_view message) {
        if (Engine::MainThread::IsCurrent())
            return HandleLog(std::string(message), {}, TypeOf(level));
        // The lists and the view have no locks, so messages of other threads are handled on the
        // main thread. The text is copied because the string_view may not outlive this call, and
        // the weak pointer lets a late task notice that the panel is gone without touching it.
        Engine::MainThread::Post([this, known, level, text = std::string(message)] {
            if (!known.expired())
                HandleLog(text, {}, TypeOf(level));
        });
    });
    if (auto* stagehand = Core::GetService<Vantor::IStagehandHostService>())
        stagehand->Update().Subscribe(subscriptions, [this] { OnUpdate(); });
}

void OutputPanel::Teardown()
{
    listening.reset();
    subscriptions.Clear();
}

void OutputPanel::HandleLog(const std::string& text, const std::string& stackTrace, LogType type)
{
    const auto message = std::make_shared<ConsoleMessage>(text, stackTrace, type);
    // Clear does not reset the count, so numbers keep rising and stay distinct.
    message->sequenceNumber = ++messageSequenceNumber;
    allMessages.Add(message);
    if (filtersEnabled && filter.ShouldDisplayMessage(*message))
        filteredMessages.Add(message);
    // A file on view is not disturbed by new messages. However many arrive between two updates,
    // they cost one redraw.
    refreshRequested = refreshRequested || liveFeed;
    scrollNeeded = scrollNeeded || (liveFeed && autoScroll);
    if (IsRecording())
        Record(text);
}

void OutputPanel::AddTo(Element& outputView)
{
    Listen(); // A remote value may have enabled the console since the start.
    container = outputView;
    Element& header = outputView.Make<Element>();
    header.SetStyle("consoleHeader");
    const auto addButton = [&](const char* text, std::function<void()> callback) {
        auto& button = header.Make<Button>(text);
        button.SetStyle(UIStyles::valueCopyClass);
        button.Listen(button.Clicked(), std::move(callback));
        header.Add(button);
    };
    if (service.ConfigNode().displayConfiguration.showAutoScrollOnMain) {
        auto& toggle = header.Make<Toggle>("Auto Scroll", autoScroll);
        toggle.Listen(toggle.Changed(), [this](bool value) { autoScroll = value; });
        header.Add(toggle);
    }
    addButton("More", [this] { ToggleConsolePage(); });
    addButton("Clear", [this] { Clear(); });
    outputView.Add(header);

    auto& list = outputView.Make<ListView>();
    list.SetStyle(UIStyles::outputPanel);
    outputView.Add(list);
    listView = list;
    // Messages collected before the view existed appear now, as the current list is bound to it.
    SetFrameVisible(filtersEnabled);
    SetListView(GetList());
}

void OutputPanel::ToggleConsolePage()
{
    if (!consoleFoldout)
        return Log::Error("[TesterGUI:GetConsoleTop] Console Foldout not enabled? Exception The page is hidden.");
    consoleFoldout->SetValue(!consoleFoldout->Value());
    if (auto* pages = dynamic_cast<ScrollArea*>(consoleFoldout->Parent()))
        pages->ScrollTo(*consoleFoldout);
    listView->ScrollToItem(0);
}

void OutputPanel::SetVisible(bool visible)
{
    if (container)
        container->isVisible = visible;
}

void OutputPanel::OnUpdate()
{
    // The flags stay set while hidden, so the first update after showing catches up.
    if (!service.IsVisible() || !IsVisible() || !listView)
        return;
    if (scrollNeeded && autoScroll && refreshRequested && listView->Count() > 0)
        listView->ScrollToItem(listView->Count() - 1);
    scrollNeeded = false;
    // The flag is cleared before the redraw, so that a message logged during it asks for another
    // one instead of being lost.
    if (std::exchange(refreshRequested, false))
        listView->RefreshItems();
}

void OutputPanel::RefreshItems()
{
    if (listView)
        listView->RefreshItems();
}

const MessageList& OutputPanel::GetList() const
{
    if (liveFeed)
        return filtersEnabled ? filteredMessages : allMessages;
    return filtersEnabled ? filteredFileMessages : fileMessages;
}

void OutputPanel::SetListView(const MessageList& list)
{
    // Set first, since the view's callbacks read the count and the messages through the line
    // handler.
    lineHandler.SetBuffer(list);
    if (listView)
        listView->SetItems({[this] { return lineHandler.Buffer().Count(); },
            [this](Label& line, std::size_t index) { lineHandler.BindItem(line, index); }});
    scrollNeeded = liveFeed && autoScroll;
    Refresh();
}

// Empties the live lists only; the messages of an opened file stay.
void OutputPanel::Clear()
{
    allMessages.Clear();
    filteredMessages.Clear();
    Refresh();
}

bool OutputPanel::ClearHalf()
{
    // With 30 messages the oldest 15 go; with 31 also 15, and 16 stay.
    if (allMessages.Count() < 30)
        return false;
    allMessages.DropFirst(allMessages.Count() / 2);
    Refresh();
    return true;
}

// Takes the whole live log, whatever filter or file is on view. The note is logged after the loop,
// because logging adds to the very list that is being walked, and so it is not in the copied text
// either.
void OutputPanel::CopyToClipboard() const
{
    std::string text;
    for (const auto& message : allMessages.List())
        text += message->message + "\n\n";
    Engine::PlainLog::Info(Format("copied {0}", allMessages.Count()));
    Engine::Input::SetClipboard(text);
}

void OutputPanel::DisplayStatusViaService(const std::string& text) const
{
    service.DisplayStatus(text);
}

void OutputPanel::SetFrameVisible(bool isVisible)
{
    if (listView)
        listView->SetStyle("filteredList", isVisible);
}

void OutputPanel::SetFilters(std::vector<std::string> filters, bool inverted)
{
    // The filter puts only the message in small letters, so its texts must be so already: "Error"
    // becomes "error" and then finds "ERROR".
    if (lineConfig.caseInsensitive) {
        std::erase(filters, "");
        std::ranges::transform(filters, filters.begin(), ToLowerCase);
    }
    // Asked before the move, which may leave the vector empty.
    const bool isFiltering = !filters.empty();
    filter.SetFilters(std::move(filters), inverted);
    SetFilterEnabled(isFiltering);
}

void OutputPanel::SetFilterEnabled(bool value)
{
    filtersEnabled = value;
    // Must come before FilterInto, which already tests messages with it.
    filter.ignoreCase = lineConfig.caseInsensitive;
    if (value) {
        // Only the list on view is filled anew; OpenFile and StartLiveFeed do the same for theirs
        // when they switch.
        liveFeed ? FilterInto(filteredMessages, allMessages) : FilterInto(filteredFileMessages, fileMessages);
        DisplayStatusViaService(Format("Filtered {0} vs {1} ({2})", filteredMessages.Count(), allMessages.Count(),
            fmt::format("{}", fmt::join(filter.FilterStrings(), ", "))));
    } else {
        DisplayStatusViaService("Filters disabled. ");
    }
    SetListView(GetList());
}

// The messages are shared and keep their numbers, so line numbers in a filtered list can have
// gaps.
void OutputPanel::FilterInto(MessageList& filtered, const MessageList& source) const
{
    filtered.Clear();
    for (const auto& message : source.List()) {
        if (filter.ShouldDisplayMessage(*message))
            filtered.Add(message);
    }
}

void OutputPanel::StartRecordingLog(bool previous)
{
    if (IsRecording())
        return DisplayStatusViaService("Already in record");
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    char time[32];
    std::strftime(time, sizeof time, "%y-%m-%d %H-%M-%S", &local);
    const std::string start = (previous ? "Log " : "Partial ") + std::string(time);
    const std::filesystem::path& folder = Vantor::Application::PersistentDataPath();
    std::error_code ignored; // The file tells it too.
    std::filesystem::create_directories(folder, ignored);
    std::string name = start + ".log";
    // Recordings begun within the same second would share a name. The second gets " (2)" and the
    // next " (3)", so no earlier file is overwritten.
    for (int number = 2; std::filesystem::exists(folder / name, ignored); number++)
        name = Format("{0} ({1}).log", start, number);
    logWriter.open(folder / name, std::ios::binary);
    // Returns before the event, so the page's buttons stay as they were.
    if (!IsRecording())
        return Log::Error(Format("The file \"{0}\" cannot be written.", name));
    TesterGUIDocumentHandler::Instance().OnApplicationQuitEvent().Subscribe(subscriptions, [this] { Finish(); });
    recordingChanged.Raise(true);

    // A copy, because a failed write logs an error, which adds to allMessages and could move its
    // items during the loop. For the same reason each step asks whether the recording still runs.
    const std::vector messages = previous ? allMessages.List() : std::vector<std::shared_ptr<const ConsoleMessage>>();
    for (const auto& message : messages) {
        if (IsRecording())
            Record(message->message);
    }
    if (IsRecording())
        DisplayStatusViaService(Format("Wrote {0} messages to {1}, will carry on writing", messages.size(), name));
}

void OutputPanel::Record(std::string_view line)
{
    // endl flushes each line, so the file is current even if the program ends abruptly, and a
    // failed write shows at once.
    logWriter << line << std::endl;
    if (logWriter)
        return;
    // Closed before the error is logged: that message comes back through HandleLog, which would
    // otherwise try to record it and fail again, without end.
    CloseRecording();
    Log::Error("The recording of the log has ended: its file cannot be written.");
}

void OutputPanel::CloseRecording()
{
    logWriter.close();
    logWriter.clear();
    // Raised last, so that listeners already find the recording ended.
    recordingChanged.Raise(false);
}

void OutputPanel::StopRecordingLog()
{
    if (!IsRecording())
        return DisplayStatusViaService("Was stopped already.");
    CloseRecording();
    DisplayStatusViaService("Stopped recording log.");
}

// Each start subscribes this anew, so it can run several times at quit; the first call closes the
// file and the others find nothing to do. The second test is needed because Record closes the file
// itself when writing fails.
void OutputPanel::Finish()
{
    if (IsRecording())
        Record("Log closed normally");
    if (IsRecording())
        CloseRecording();
}

void OutputPanel::OpenFile(const std::filesystem::path& path)
{
    std::ifstream file(path, std::ios::binary);
    // Tested before anything is changed, so a wrong path leaves the current view as it is.
    if (!file || !std::filesystem::is_regular_file(path))
        return Log::Error("File not found: " + path.string());
    Log::Info("Opening file: " + path.string());
    fileMessages.Clear();
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    int number = 0;
    // Splits at "\r\n", "\r" or "\n". In "a\r\nb" the first end is 1 and the next start 3, which
    // gives "a" and "b". Blank lines become empty messages, while a break at the very end adds
    // none. Without a further break, end is the text's size and the loop stops.
    for (std::size_t start = 0; start < text.size();) {
        const std::size_t end = std::min(text.find_first_of("\r\n", start), text.size());
        const auto message = std::make_shared<ConsoleMessage>(text.substr(start, end - start), "", LogType::Log);
        message->sequenceNumber = ++number;
        fileMessages.Add(message);
        start = end + (text.compare(end, 2, "\r\n") == 0 ? 2 : 1);
    }
    liveFeed = false;
    if (filtersEnabled)
        FilterInto(filteredFileMessages, fileMessages);
    SetListView(GetList());
    // A file is read from its top, whereas the live log follows its end.
    if (listView)
        listView->ScrollToItem(0);
}

void OutputPanel::StartLiveFeed()
{
    // Set first, as both GetList and SetListView go by it.
    liveFeed = true;
    if (filtersEnabled) // It may have changed while a file was shown.
        FilterInto(filteredMessages, allMessages);
    SetListView(GetList());
    DisplayStatusViaService("Live feed started");
}

} // namespace Halvern::TesterGUI
