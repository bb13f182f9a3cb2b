#pragma once

#include <string>

// A count in few characters: "9,999", "12.34K", "1.23M".
std::string KiloFormat(int number);
