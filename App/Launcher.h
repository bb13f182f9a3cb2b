#pragma once

#include <string>
#include <vector>

// The whole program: reads its options, opens the window and the first scene, and runs until something asks to quit.
// Returns the exit code, after telling on the standard error output why when it is not 0.
int Launch(const std::vector<std::string>& arguments);
