#pragma once

#include <string>

namespace Halvern::CrossPromo {

// Opens an address that came with an ad: a web page or, by its scheme, one of the publisher's games by the system,
// anything that belongs to a store by the store's plug-in. False for every other address, and for none.
bool OpenLink(const std::string& address, const std::string& vendorBundleId);

} // namespace Halvern::CrossPromo
