/*
 * Turns one message of the current buffer into the text and colour of a list line. BindItem
 * fetches the message by its index, TextOf cuts it to the zoomed part or to the length limit, and
 * ColorOf chooses between the colour filters and the log type. The configuration is read at each
 * call, so a changed switch shows as soon as the lines are bound again.
 */
#include "TesterGUI/Console/ConsoleLineHandler.h"

#include "Core/Logging/Log.h"
#include "Core/Text/TextUtility.h"
#include "TesterGUI/Document/UIStyles.h"

#include <algorithm>

namespace Halvern::TesterGUI {

using Utility::TextUtility::Truncate;

std::string ToLowerCase(const std::string& text)
{
    return Utility::TextUtility::ToCase(text, Utility::TextCaseFormat::LowerCase);
}

std::string ConsoleLineHandler::TextOf(const ConsoleMessage& message) const
{
    const std::string& text = message.message;
    if (settings.useMessageZoom) {
        // The settings count UTF-16 units but substr counts bytes, so the skipped part is cut off
        // first and its size in bytes is used. With start 20 and length 200, plain ASCII shows
        // characters 20 to 219.
        const std::string before = Truncate(text, std::max(settings.zoomStart, 0));
        return "〖  " + Truncate(text.substr(before.size()), std::max(settings.zoomLength, 0)) + " 〗";
    }
    // A negative limit means no limit.
    const int limit = settings.maxMessageLen;
    // A text has no more units than bytes.
    if (limit < 0 || text.size() <= static_cast<std::size_t>(limit) || Utility::TextUtility::Length(text) <= limit)
        return text;
    return Truncate(text, limit) + " (log trimmed)";
}

Engine::Color ConsoleLineHandler::ColorOf(const ConsoleMessage& message) const
{
    if (settings.enableColorFiltering) {
        const auto lower = [this](
                               const std::string& text) { return settings.caseInsensitive ? ToLowerCase(text) : text; };
        const std::string text = lower(message.message);
        // The first enabled match wins, so the configured order decides.
        for (const ColorFilterConfiguration& filter : settings.settings.colorFilters) {
            if (filter.enabled && text.find(lower(filter.filterString)) != std::string::npos)
                return filter.color;
        }
        // Errors without a match are dimmed too.
        return UIStyles::dimColor;
    }
    switch (message.type) {
    case LogType::Exception:
        return UIStyles::exceptionColor;
    case LogType::Error:
        return UIStyles::errorColor;
    case LogType::Warning:
        return UIStyles::warningColor;
    default:
        return UIStyles::normalColor;
    }
}

void ConsoleLineHandler::BindItem(Label& line, std::size_t index) const
{
    if (index >= buffer->Count())
        return Log::Error(Format("requested index {0} is larger than {1}", index, buffer->Count()));
    const ConsoleMessage& message = *buffer->List()[index];
    line.text = settings.lineNumbers ? Format("{0} {1}", message.sequenceNumber, TextOf(message)) : TextOf(message);
    line.color = ColorOf(message);
    if (line.styleClasses.empty())
        line.SetStyle(UIStyles::consoleLine);
}

} // namespace Halvern::TesterGUI
