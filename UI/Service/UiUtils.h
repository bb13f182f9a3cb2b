#pragma once

#include "Engine/Objects/SceneObject.h"

#include <iterator>
#include <utility>
#include <vector>

namespace Halvern::UI::UiUtils {

// On the nearest object above the component's own, active or not; none when there is none.
template<class T>
T* GetComponentInParentExcludingSelf(const Engine::Component& component)
{
    const Engine::SceneObject* parent = component.Object().Parent();
    return parent ? parent->GetComponentInParents<T>(true) : nullptr;
}

// Does nothing unless both indices lie in the list.
template<class T>
void Swap(std::vector<T>& list, int indexA, int indexB)
{
    if (std::min(indexA, indexB) >= 0 && std::max(indexA, indexB) < std::ssize(list))
        std::iter_swap(list.begin() + indexA, list.begin() + indexB);
}

} // namespace Halvern::UI::UiUtils
