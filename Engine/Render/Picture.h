#pragma once

#include <string>

namespace Engine {

// Writes the last frame as PNG. False, after logging why, when there is none or the file cannot be written.
bool SavePicture(const std::string& file);

} // namespace Engine
