#include "App/Launcher.h"

#include <cstdio>
#include <cstdlib>

int main(int count, char** arguments)
{
    const int result = Launch({arguments + 1, arguments + count});
    // Everything is saved. An ordinary exit would take libraries down that a transfer is still in the midst of.
    std::fflush(nullptr);
    std::_Exit(result);
}
