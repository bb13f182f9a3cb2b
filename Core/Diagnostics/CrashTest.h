#pragma once

namespace Halvern {

// Ends the program as an exception that nobody catches would, to see whether that is reported.
void CrashTest();

} // namespace Halvern
