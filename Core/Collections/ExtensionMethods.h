#pragma once

#include "Engine/Base/Random.h"
#include "Engine/Objects/SceneObject.h"

#include <cstddef>
#include <set>
#include <type_traits>
#include <utility>
#include <vector>

// Small helpers for lists and objects. Random ones draw from the engine's source, or from a function that is given: it
// returns a number in [0, count).
namespace Halvern::ExtensionMethods {

inline int Draw(int count)
{
    return Engine::Random::Range(0, count);
}

// A default value for an empty list.
template<class List, class Random = int (*)(int)>
typename List::value_type PickRandom(const List& list, Random draw = Draw)
{
    if (list.empty())
        return {};
    return list[static_cast<std::size_t>(draw(static_cast<int>(list.size())))];
}

template<class List, class Random = int (*)(int)>
void Shuffle(List& list, Random draw = Draw)
{
    for (std::size_t n = list.size(); n > 1; n--)
        std::swap(list[static_cast<std::size_t>(draw(static_cast<int>(n)))], list[n - 1]);
}

// Does nothing when there is no such index.
template<class List>
void Swap(List& list, int a, int b)
{
    const int size = static_cast<int>(list.size());
    if (a >= 0 && b >= 0 && a < size && b < size)
        std::swap(list[static_cast<std::size_t>(a)], list[static_cast<std::size_t>(b)]);
}

// A default value for an empty list.
template<class List>
typename List::value_type Last(const List& list)
{
    return list.empty() ? typename List::value_type() : list.back();
}

// The elements whose key no earlier one has.
template<class List, class KeySelector>
List DistinctBy(const List& source, KeySelector keyOf)
{
    std::set<std::remove_cvref_t<decltype(keyOf(source.front()))>> seen;
    List distinct;
    for (const auto& item : source) {
        if (seen.insert(keyOf(item)).second)
            distinct.push_back(item);
    }
    return distinct;
}

// The nearest ones below the object: nothing below an object that has one is searched, nor is the object itself.
template<class T>
std::vector<T*> GetFirstComponents(const Engine::SceneObject& object)
{
    std::vector<T*> found;
    for (int i = 0; i < object.ChildCount(); i++) {
        if (T* component = object.Child(i).template GetComponent<T>()) {
            found.push_back(component);
            continue;
        }
        const std::vector<T*> below = GetFirstComponents<T>(object.Child(i));
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}

} // namespace Halvern::ExtensionMethods
