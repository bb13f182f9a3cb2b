#include "Core/Diagnostics/CrashTest.h"

#include "Engine/Bridge/Bridge.h"

namespace Halvern {

void CrashTest()
{
    using Engine::Bridge::Class;
    using Engine::Bridge::ToObject;
    const auto exception = Class("java.lang.Exception")->Call("<init>", "This is a test crash, ignore.");
    const auto thread = ToObject(ToObject(Class("android.os.Looper")->Call("getMainLooper"))->Call("getThread"));
    ToObject(thread->Call("getUncaughtExceptionHandler"))->Call("uncaughtException", thread, exception);
}

} // namespace Halvern
