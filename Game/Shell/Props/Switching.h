/*
 * Switches a whole list of objects on or off, passing over empty references.
 */
#pragma once

#include "Game/Names.h"

#include <vector>

// Each of them that exists.
inline void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool isActive)
{
    for (const Ref<SceneObject>& object : objects) {
        if (object)
            object->SetActive(isActive);
    }
}
