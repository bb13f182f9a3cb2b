/*
 * Builds the page that starts and stops recording the log, and lists the log files below the
 * persistent data folder so that they can be opened in the console. The page holds no state of its
 * own: its buttons act on the shared OutputPanel, and the panel's recording event decides which of
 * them can be pressed. An opened file takes the place of the live log until one of the buttons
 * switches back.
 */
#include "Core/Application/Application.h"
#include "Core/Logging/Format.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Types/Types.h"
#include "TesterGUI/Document/UIStyles.h"
#include "TesterGUI/Service/TesterGUIService.h"

#include <ctime>
#include <filesystem>
#include <system_error>
#include <vector>

namespace Halvern::TesterGUI {
namespace {

constexpr const char* RecordAllButtonLabel = "Save current and record";
constexpr const char* RecordButtonLabel = "Record from now on";
constexpr const char* StopButtonLabel = "Stop and back to live";
constexpr const char* LogMarkerButtonLabel = "Log a marker";
constexpr const char* StartedWritingLog = "Started writing log";

// Searches subfolders too. Errors go into the code instead of being thrown: a missing folder gives
// an empty list, and a failed step ends the walk with what was found so far. The extension must
// match exactly, so "a.LOG" is passed over.
std::vector<std::filesystem::path> FindLogs(const std::filesystem::path& folder)
{
    std::vector<std::filesystem::path> found;
    std::error_code error;
    std::filesystem::recursive_directory_iterator entry(
        folder, std::filesystem::directory_options::skip_permission_denied, error);
    for (; !error && entry != std::filesystem::recursive_directory_iterator(); entry.increment(error)) {
        if (entry->path().extension() == ".log" && entry->is_regular_file(error))
            found.push_back(entry->path());
    }
    return found;
}

// Goes through the plain log, which the panel listens to, so the marker reaches a running
// recording like any other line. The time takes 19 characters and a closing zero, which fits the
// 32 bytes.
void LogMarker()
{
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    char time[32];
    std::strftime(time, sizeof time, "%Y-%m-%d %H:%M:%S", &local);
    Engine::PlainLog::Info(Format("[Manual log marker placed] {0}", std::string(time)));
}

} // namespace

// Records the log to files, and shows them again.
class ConsoleLogReplayFoldout final : public ITesterGUIFoldout {
public:
    std::string Name() const override { return "Console Log Files"; }

    void FillContent(IElementFactory& factory) override
    {
        OutputPanel& panel = Core::GetService<TesterGUIService>()->Console();
        factory.AddLabel("Record control");
        Button& recordAll = factory.AddButton(RecordAllButtonLabel, {});
        Button& record = factory.AddButton(RecordButtonLabel, {});
        Button& stop = factory.AddButton(StopButtonLabel, {});
        Button& marker = factory.AddButton(LogMarkerButtonLabel, LogMarker);
        Button& live = factory.AddButton("Switch to live console", [&panel] { panel.StartLiveFeed(); });
        recordAll.SetStyle(UIStyles::confirmButton);
        record.SetStyle(UIStyles::confirmButton);
        live.SetStyle(UIStyles::cancelButton);
        live.isEnabled = !panel.IsLive();

        const auto show = [&recordAll, &record, &stop, &marker](bool isRecording) {
            recordAll.isEnabled = record.isEnabled = !isRecording;
            stop.isEnabled = marker.isEnabled = isRecording;
        };
        // Called once by hand, as a recording may already be running when the page is filled.
        // Later changes come by the event, also when a failed write ends the recording.
        show(panel.IsRecording());
        stop.Listen(panel.RecordingChanged(), show);
        for (Button* button : {&recordAll, &record}) {
            button->Listen(button->Clicked(), [&panel, withPrevious = button == &recordAll] {
                panel.StartRecordingLog(withPrevious);
                // The start fails if the file cannot be opened. Logged after the start, this line
                // becomes part of the new file.
                if (panel.IsRecording())
                    Engine::PlainLog::Info(StartedWritingLog);
            });
        }
        stop.Listen(stop.Clicked(), [&panel] {
            panel.StopRecordingLog();
            panel.StartLiveFeed();
        });

        const std::filesystem::path& folder = Vantor::Application::PersistentDataPath();
        const auto files = FindLogs(folder);
        IElementFactory& list = factory.AddSubFactory("Log files");
        for (const std::filesystem::path& file : files) {
            // The path is captured by value, since the list of files is gone once the page is
            // filled.
            Button& button = list.AddButton(file.filename().string(), [&panel, &live, file] {
                panel.DisplayStatusViaService(Format("Loading {0}", file.string()));
                panel.OpenFile(file);
                live.isEnabled = true;
            });
            // A recorded name such as "Log " with its time and ".log" has 25 characters and so
            // gets the smaller font.
            button.fontSize = button.text.size() > 20 ? 12 : 14;
        }
        list.AddLabel(Format("Found {0} *.log files in {1}", files.size(), folder.string()));
        // Nine files are shown at once; ten or more start folded.
        list.SetIsExpanded(files.size() < 10);
    }
};

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeConsoleLogReplayFoldout(Engine::Types& types)
{
    types.Add<TesterGUI::ConsoleLogReplayFoldout>("Halvern.TesterGUI.ConsoleLogReplayFoldout")
        .Base<TesterGUI::ITesterGUIFoldout>()
        .With(TesterGUI::DefaultVisibilityAttribute(false));
}

} // namespace Halvern
