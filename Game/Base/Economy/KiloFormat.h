#pragma once

#include <string>

// In the player's language; here in English. A count in few characters: "9,999", "12.34K", "1.23M".
std::string KiloFormat(int number);
// In full: "1,234,567".
std::string WithSeparators(int number);
