#pragma once

#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"

#include <optional>
#include <string>
#include <string_view>

namespace Halvern::Firebase {

// For switches, which are "true" or "false" in any letter case, with any white space. None when there is no such value.
std::optional<std::string> FindInUpperCase(const RemoteValues& values, std::string_view key);

} // namespace Halvern::Firebase
