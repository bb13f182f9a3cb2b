#pragma once

#include "Engine/Base/Event.h"

#include <functional>
#include <string_view>
#include <vector>

namespace Engine {

// Does what a text says to the input devices, each line at its time.
class InputPlayback {
public:
    // How such a text is written, for people.
    static const char* const Help;

    // Begins now. Throws std::runtime_error that names the first line it cannot read.
    explicit InputPlayback(std::string_view text);

private:
    struct Step {
        double time = 0; // Real time, as the frames count it.
        std::function<void()> act;
    };
    void Advance();

    std::vector<Step> steps;
    std::size_t next = 0;
    Subscription frameEnded;
};

} // namespace Engine
