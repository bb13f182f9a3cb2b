#pragma once

#include <string>

namespace Engine::Bridge {

// How a plug-in treats the game. Its stand-in always answers well; a phone's does not.
enum class Conduct {
    Good,
    Late,     // Answers when nobody waits any more.
    Silent,   // Never answers.
    Failing,  // Tells of a failure each time.
    Nonsense, // Answers with what nobody can read.
    Throwing, // At every call.
};

// From the next call to this class or an object of it, until the world ends.
void SetConduct(const std::string& className, Conduct conduct);

} // namespace Engine::Bridge
