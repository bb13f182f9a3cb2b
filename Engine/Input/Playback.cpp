/*
 * Turns a text of timed events into a list of closures and runs each one when its time has come.
 * The constructor reads the whole text at once: Words splits a line, ReadAction picks the Input
 * call by device, and the arguments are captured right then, so a mistake shows before anything is
 * played. Advance walks the sorted list, first from the constructor and then whenever the world
 * reports the end of a frame.
 */
#include "Engine/Input/Playback.h"

#include "Engine/Base/Clock.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/TypeOf.h"

#include <fmt/format.h>

#include <algorithm>
#include <locale>
#include <sstream>
#include <stdexcept>
#include <string>

namespace Engine {
namespace {

// The words of one line. A word that is missing or does not fit throws.
class Words {
public:
    explicit Words(const std::string& line)
        : stream(line)
    {
        // Numbers are written with a point; a global locale with decimal commas would misread 0.5.
        stream.imbue(std::locale::classic());
    }

    template<class T>
    T Next()
    {
        T word{};
        if (!(stream >> word))
            throw std::invalid_argument("");
        return word;
    }
    Vector2 NextVector()
    {
        const float x = Next<float>();
        return {x, Next<float>()};
    }
    template<class T>
    T NextNamed()
    {
        const EnumerationMember* member = TypeOf<T>().MemberNamed(Next<std::string>());
        if (!member)
            throw std::invalid_argument("");
        return static_cast<T>(member->value);
    }
    // Empty at the end of the line, which is how the constructor tells that nothing is left over.
    std::string Rest()
    {
        std::string rest;
        std::getline(stream >> std::ws, rest);
        return rest;
    }

private:
    std::istringstream stream;
};

template<class Name>
std::function<void()> ReadSwitch(const std::string& what, Words& words)
{
    const auto name = words.NextNamed<Name>();
    if (what == "press")
        return [name] { Input::Press(name); };
    if (what == "release")
        return [name] { Input::Release(name); };
    throw std::invalid_argument("");
}

std::function<void()> ReadAction(Words& words)
{
    const auto device = words.Next<std::string>();
    if (device == "key")
        return ReadSwitch<Key>(words.Next<std::string>(), words);
    if (device == "text")
        return [text = words.Rest()] { Input::Type(text); };
    if (device == "wheel")
        return [steps = words.NextVector()] { Input::TurnWheel(steps); };
    if (device == "touch") {
        const int id = words.Next<int>();
        const auto phase = words.NextNamed<TouchPhase>();
        return [id, phase, position = words.NextVector()] { Input::SetTouch(id, phase, position); };
    }
    if (device != "mouse")
        throw std::invalid_argument("");
    const auto what = words.Next<std::string>();
    if (what == "to")
        return [position = words.NextVector()] { Input::MoveMouse(position); };
    if (what == "by")
        return [movement = words.NextVector()] { Input::MoveMouseBy(movement); };
    return ReadSwitch<MouseButton>(what, words);
}

} // namespace

const char* const InputPlayback::Help =
    R"(Input to play back is a text with one event a line: seconds since the start, device, what it does.

  0.5 key press W              keys by their English names: A, Digit1, F1, Space, Return, LeftShift ...
  2   key release W
  2   mouse to 480 270         pixels from the lower left corner
  2.1 mouse press Left         Left, Right or Middle
  2.2 mouse release Left
  3   mouse by 20 -5           pixels to the right and up
  3   wheel 0 -1
  4   touch 1 Began 100 200    then Moved, and Ended or Cancelled, with the same number
  5   text Good morning        typed text
  # Lines like this one and empty ones are left out.
)";

InputPlayback::InputPlayback(std::string_view text)
{
    std::istringstream lines{std::string(text)};
    std::string line;
    // Skipped lines are counted too, so the number in the error fits the text as an editor shows
    // it.
    for (int number = 1; std::getline(lines, line); number++) {
        if (const auto first = line.find_first_not_of(" \t\r"); first == std::string::npos || line[first] == '#')
            continue;
        try {
            Words words(line);
            const double time = Clock::RealTime() + words.Next<double>();
            steps.push_back({time, ReadAction(words)});
            // Leftover words spoil a line: "2 key press W now" is refused. A text event has
            // already taken the rest of its line.
            if (!words.Rest().empty())
                throw std::invalid_argument("");
        } catch (const std::invalid_argument&) {
            throw std::runtime_error(
                fmt::format("Line {} of the input to play back cannot be read: \"{}\".", number, line));
        }
    }
    // Lines may come in any order; those with equal times keep the order of the text.
    std::stable_sort(steps.begin(), steps.end(), [](const Step& a, const Step& b) { return a.time < b.time; });
    frameEnded = World::Current().FrameEnded.Subscribe([this] { Advance(); });
    // Steps at 0 seconds go in now instead of waiting for this frame to end.
    Advance();
}

void InputPlayback::Advance()
{
    // next only grows, so a step runs once. The small allowance makes a step due even if rounding
    // has put its time a hair after the frame's.
    for (; next < steps.size() && steps[next].time <= Clock::RealTime() + 1e-6; next++)
        steps[next].act();
}

} // namespace Engine
