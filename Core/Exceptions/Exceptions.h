#pragma once

#include "Engine/Base/Event.h"

#include <concepts>
#include <exception>
#include <stdexcept>
#include <string>

namespace Halvern {

// How the framework reports a programming error or a broken configuration: it throws, or, when the configuration wants
// the game to go on, tells of it and returns. So each caller still chooses an answer after Throw.
class Exceptions {
public:
    template<std::derived_from<std::exception> E>
    static void Throw(const E& exception)
    {
        if (ThrowsExceptions())
            throw exception;
        Report(exception);
    }

    // The configuration decides (DiagnosticsConfig). Off before that.
    static bool ThrowsExceptions();
    static void SetThrowsExceptions(bool value);

    // Inside a catch block: what the exception says, whatever its type.
    static std::string Current();

    // Raised for each exception that is not thrown, on the thread that reports it.
    static Engine::Event<const std::exception&>& WouldThrow();

private:
    static void Report(const std::exception& exception);
};

} // namespace Halvern
