#pragma once

#include "Core/Logging/Format.h"

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <vector>

namespace Halvern {

// The pointers of the source, each after those that it depends on, otherwise in the source's order. A cycle is broken
// where it closes, or throws std::runtime_error with the item's name.
template<class T>
std::vector<T*> TopologicalSort(
    const std::vector<T*>& source, const std::function<std::vector<T*>(T&)>& dependenciesOf, bool throwOnCycle)
{
    std::vector<T*> visited;
    std::vector<T*> sorted;
    const std::function<void(T*)> visit = [&](T* item) {
        if (std::find(visited.begin(), visited.end(), item) != visited.end()) {
            if (throwOnCycle && std::find(sorted.begin(), sorted.end(), item) == sorted.end())
                throw std::runtime_error(Format("Cyclic dependency found on item '{0}'", *item));
            return;
        }
        visited.push_back(item);
        for (T* dependency : dependenciesOf(*item))
            visit(dependency);
        sorted.push_back(item);
    };
    for (T* item : source)
        visit(item);
    return sorted;
}

} // namespace Halvern
