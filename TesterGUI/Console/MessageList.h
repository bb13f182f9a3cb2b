#pragma once

#include <algorithm>
#include <cstddef>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::TesterGUI {

// What the engine's log tells apart.
enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

struct ConsoleMessage {
    ConsoleMessage(std::string text, const std::string& stackTrace, LogType type)
        : message(std::move(text))
        , type(type)
    {
        if (type == LogType::Exception && !stackTrace.empty())
            message += "\n" + stackTrace;
    }
    std::string message;
    LogType type;
    int sequenceNumber = 0; // From 1.
};

// Drops its oldest items, many at once, when it has grown too long.
template<class T>
class LimitedList {
public:
    // A capacity of 0: no limit. A chunk below 1 counts as 1.
    explicit LimitedList(int capacity = 0, int removeOverlap = 1)
        : capacity(static_cast<std::size_t>(std::max(capacity, 0)))
        , removeOverlap(static_cast<std::size_t>(std::max(removeOverlap, 1)))
    {
    }

    void Add(T item)
    {
        list.push_back(std::move(item));
        if (capacity > 0 && Count() > capacity + removeOverlap)
            DropFirst(removeOverlap);
    }
    void DropFirst(std::size_t count) { list.erase(list.begin(), list.begin() + static_cast<std::ptrdiff_t>(count)); }
    std::size_t Count() const { return list.size(); }
    void Clear() { list.clear(); }
    const std::vector<T>& List() const { return list; }

private:
    std::size_t capacity;
    std::size_t removeOverlap;
    std::vector<T> list; // The oldest first.
};

// Lists share their messages.
using MessageList = LimitedList<std::shared_ptr<const ConsoleMessage>>;

} // namespace Halvern::TesterGUI
