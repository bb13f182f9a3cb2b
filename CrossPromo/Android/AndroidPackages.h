#pragma once

#include <string>

// What the device's package manager knows. Throws Engine::Bridge::Error when it cannot be asked.
namespace Halvern::CrossPromo::AndroidPackages {

bool IsInstalled(const std::string& bundleId);
// The store that this application came from; empty when it came from none.
std::string InstallerOfThisApplication();

} // namespace Halvern::CrossPromo::AndroidPackages
