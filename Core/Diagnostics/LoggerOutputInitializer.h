#pragma once

// Gives the logger the configurations of all described loaders, and their changes, until the world ends. Main thread
// only.
namespace Halvern::FilteredLogger::LoggerOutputInitializer {

// Makes the loaders anew, in place of those of an earlier call. One that throws is logged, and the others serve. Throws
// like ConfigTools::LoadConfig, and nothing changes then.
void Load();

} // namespace Halvern::FilteredLogger::LoggerOutputInitializer
