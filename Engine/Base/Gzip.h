#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// The content of a gzip file, none when it is damaged or cut off.
std::optional<std::string> Gunzip(std::string_view compressed);

} // namespace Engine
