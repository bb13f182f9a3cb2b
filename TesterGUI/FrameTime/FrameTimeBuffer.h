#pragma once

#include <algorithm>
#include <vector>

namespace Halvern::TesterGUI {

// Keeps the latest items, and reads them with the oldest first. Places without an item yet hold the default value.
template<class T>
class Buffer {
public:
    explicit Buffer(int length)
        : buffer(static_cast<std::size_t>(std::max(length, 1)))
    {
    }

    void Add(T value)
    {
        buffer[writeIndex] = lastAddedValue = value;
        writeIndex = (writeIndex + 1) % buffer.size();
        totalSamples++;
    }
    // From any whole number: below 0 it counts back from the end.
    T operator[](int position) const
    {
        const int length = Length();
        const int start = totalSamples > buffer.size() ? static_cast<int>(writeIndex) : 0;
        return buffer[static_cast<std::size_t>(((start + position) % length + length) % length)];
    }
    int Length() const { return static_cast<int>(buffer.size()); }
    int Count() const { return static_cast<int>(std::min(totalSamples, buffer.size())); }
    T LastAddedValue() const { return lastAddedValue; }
    void Clear()
    {
        writeIndex = totalSamples = 0;
        std::ranges::fill(buffer, T());
    }

private:
    std::vector<T> buffer;
    std::size_t writeIndex = 0;
    std::size_t totalSamples = 0;
    T lastAddedValue{};
};

// Seconds; -1 stands for a marker.
using FrameTimeBuffer = Buffer<float>;

} // namespace Halvern::TesterGUI
