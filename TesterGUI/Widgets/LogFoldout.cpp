/*
 * Writes messages as lines into a foldout and lets it light up briefly when one arrives. Log adds
 * the line, drops the oldest ones beyond the capacity and sets the brightness that Fade then uses
 * up. The title counts what was logged, removed lines included.
 */
#include "TesterGUI/Widgets/LogFoldout.h"

#include "Core/Logging/Format.h"
#include "Engine/Base/Clock.h"
#include "TesterGUI/Document/UIStyles.h"

#include <algorithm>

namespace Halvern::TesterGUI {

LogFoldout::LogFoldout(IElementFactory& parent, const std::string& name, bool startOpen)
    : parent(parent)
    , title(name.empty() ? "Logs" : name)
    , root(parent.GetSubFoldout(title))
{
    root.SetStyle(UIStyles::logContent);
    root.SetValueWithoutNotify(startOpen);
    root.opacity = MinimumLogOpacity;
    root.ExecuteEvery([this] { Fade(); }, 0);
    Button& clear = root.Make<Button>("Clear");
    clear.SetStyle(UIStyles::valueCopyClass);
    clear.height = 22;
    clear.Listen(clear.Clicked(), [this] { Clear(); });
    // Log counts the children of root as lines, so the button goes into the header instead.
    root.Header().Add(clear);
    ShowCount();
}

void LogFoldout::Clear()
{
    root.Clear();
    logCount = removedCount = 0;
    // The label went with the other children, so the next removal makes a new one.
    statusLabel = nullptr;
    ShowCount();
}

void LogFoldout::Log(const std::string& message)
{
    logCount++;
    auto& text = root.Make<Label>(message);
    text.SetStyle(UIStyles::logLabel);
    if (logTimes) {
        auto& line = root.Make<Element>();
        line.SetStyle(UIStyles::logRow);
        line.isRow = true;
        auto& time = line.Make<Label>(fmt::format("{:.2f}s", Engine::Clock::RealTime()));
        time.SetStyle("logTime");
        line.Add(time);
        line.Add(text);
        root.Add(line);
    } else {
        text.SetStyle(UIStyles::logRow);
        root.Add(text);
    }

    // The note about removed lines stands first and is no line. With a capacity of 10, the
    // eleventh line removes child 0 and puts the note there; the twelfth removes child 1.
    const std::size_t firstLine = statusLabel ? 1 : 0;
    while (root.Children().size() > firstLine + static_cast<std::size_t>(std::max(capacity, 0))) {
        root.Remove(*root.Children()[firstLine]);
        removedCount++;
    }
    if (removedCount > 0) {
        if (!statusLabel) {
            statusLabel = &root.Make<Label>("");
            statusLabel->SetStyle("logNote");
            root.Add(*statusLabel, 0);
        }
        statusLabel->text = Format("<color=#888888>{0} lines removed</color>", removedCount);
    }
    ShowCount();
    // Starts at 0.3 and is used up in half a second; no glow if the parent is gone or closed.
    brightness = parent && parent->IsBranchExpanded() ? 1 - MinimumLogOpacity : 0;
}

void LogFoldout::ShowCount()
{
    root.text = Format("{0} ({1})", title, logCount);
}

void LogFoldout::Fade()
{
    constexpr float fadeSpeed = 0.6f; // Opacity a second.
    if (brightness <= 0)
        return;
    root.opacity = MinimumLogOpacity + brightness;
    brightness -= fadeSpeed * Engine::Clock::FrameTime();
}

} // namespace Halvern::TesterGUI
