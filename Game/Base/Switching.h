#pragma once

#include "Game/Base/Names.h"

#include <vector>

// If it exists.
inline void SetActive(const Ref<SceneObject>& object, bool isActive)
{
    if (object)
        object->SetActive(isActive);
}

// Each of them that exists.
inline void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool isActive)
{
    for (const Ref<SceneObject>& object : objects)
        SetActive(object, isActive);
}

// The one at this place on, all others off.
inline void SetOnlyActive(const std::vector<Ref<SceneObject>>& objects, int index)
{
    for (const Ref<SceneObject>& object : objects)
        SetActive(object, index-- == 0);
}
