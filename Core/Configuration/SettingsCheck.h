#pragma once

namespace Halvern {

// Logs, with file and line, each member of the built-in configuration that no described settings have, and each text
// that stands in one language only: a misspelt key leaves a default in force without a word.
void CheckSettings();

} // namespace Halvern
