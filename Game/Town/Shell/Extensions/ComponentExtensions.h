/*
 * Helpers that collect, remove or add components of a type T around an object. The two collecting
 * functions begin below or above the object, so its own components are not found. The pointers
 * they return are not owned by the caller.
 */
#pragma once

#include "Game/Base/Names.h"

#include <algorithm>
#include <vector>

namespace ComponentExtensions {

// Both leave out those on the component's own object.
template<class T>
std::vector<T*> GetComponentsOnlyInChildren(const Component& component, bool includeInactive = false)
{
    std::vector<T*> found;
    // Starting at the children instead of the object is what leaves its own components out.
    for (int i = 0; i < component.Object().ChildCount(); i++)
        component.Object().Child(i).CollectBelow(found, includeInactive);
    return found;
}

template<class T>
std::vector<T*> GetComponentsOnlyInParents(const Component& component, bool includeInactive = false)
{
    std::vector<T*> found;
    // From the nearest parent upwards. An inactive one is skipped but does not end the walk, since
    // a parent above it may be active.
    for (const SceneObject* parent = component.Object().Parent(); parent; parent = parent->Parent()) {
        if (includeInactive || parent->IsActiveInTree())
            std::ranges::copy(parent->GetComponents<T>(), std::back_inserter(found));
    }
    return found;
}

// On the object too, and on inactive ones. Answers how many there were.
template<class T>
int RemoveComponentsInChildren(const SceneObject& object)
{
    // The list is complete before the first one is destroyed, so the search does not run over a
    // changing tree.
    const std::vector<T*> found = object.GetComponentsInChildren<T>(true);
    for (T* component : found)
        Destroy(component);
    return static_cast<int>(found.size());
}

// Works on the component's whole object, so the component itself goes too if it is a T.
template<class T>
int RemoveComponentsInChildren(const Component& component)
{
    return RemoveComponentsInChildren<T>(component.Object());
}

template<class T>
T& GetOrAddComponent(SceneObject& object, bool seekChildren = false)
{
    // The search among children includes inactive ones. If it finds nothing, the new component is
    // added to the object itself and not to a child.
    T* found = seekChildren ? object.GetComponentInChildren<T>(true) : object.GetComponent<T>();
    return found ? *found : object.AddComponent<T>();
}

} // namespace ComponentExtensions
