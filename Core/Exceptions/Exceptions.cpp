/*
 * Keeps the switch that decides whether Exceptions::Throw throws, and handles what is not thrown
 * by raising WouldThrow first and then writing to the plain log.
 */
#include "Core/Exceptions/Exceptions.h"

#include "Engine/Base/PlainLog.h"

#include <atomic>

namespace Halvern {
namespace {

std::atomic<bool> throwsExceptions = false;

} // namespace

bool Exceptions::ThrowsExceptions()
{
    return throwsExceptions;
}

void Exceptions::SetThrowsExceptions(bool value)
{
    throwsExceptions = value;
}

// Rethrows the exception being handled to learn its type. Outside a catch block the bare throw
// would end the program through std::terminate.
std::string Exceptions::Current()
{
    try {
        throw;
    } catch (const std::exception& exception) {
        return exception.what();
    } catch (...) {
        return "An exception of an unknown type.";
    }
}

Engine::Event<const std::exception&>& Exceptions::WouldThrow()
{
    static auto* event = new Engine::Event<const std::exception&>;
    return *event;
}

void Exceptions::Report(const std::exception& exception)
{
    WouldThrow().Raise(exception);
    // Past the filters of Halvern::Log: this must not stay hidden.
    Engine::PlainLog::Error("Exception has not been thrown! " + std::string(exception.what()));
}

} // namespace Halvern
