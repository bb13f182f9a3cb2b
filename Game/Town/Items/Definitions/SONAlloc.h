#pragma once

#include "Engine/Objects/Resources.h"

#include <string>

// A data asset that can be asked for its name in every frame.
class SONAlloc : public Engine::Asset {
public:
    // Of its file, without folder and extension.
    const std::string& name() const
    {
        if (nameCache.empty())
            nameCache = Path().substr(Path().rfind('/') + 1);
        return nameCache;
    }

protected:
    SONAlloc() = default;

private:
    mutable std::string nameCache;
};
