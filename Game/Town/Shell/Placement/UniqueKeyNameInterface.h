#pragma once

#include <string>

// A component whose copies each store what they remember under a name of their own.
class UniqueKeyNameInterface {
public:
    virtual ~UniqueKeyNameInterface() = default;
    virtual void SetUniqueKeyName(std::string name) = 0;
};
