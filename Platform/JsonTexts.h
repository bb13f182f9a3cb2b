#pragma once

#include <map>
#include <string>

namespace Halvern {

class PropertyTree;

// The members of a JSON object as texts; what lies deeper stays JSON, and null is empty.
std::map<std::string, std::string> TextsOf(const PropertyTree& tree);

} // namespace Halvern
