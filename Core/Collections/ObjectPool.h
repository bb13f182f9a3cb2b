#pragma once

#include "Engine/Objects/SceneObject.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace Halvern {

// Keeps objects of the engine for later use in place of destroying them: scene objects, components, or an interface of
// theirs. The pool owns nothing; elements may end with their scene, and one that has ended is never handed out.
template<class T>
class BaseObjectPool {
public:
    BaseObjectPool() = default;
    BaseObjectPool(const BaseObjectPool&) = delete;
    BaseObjectPool& operator=(const BaseObjectPool&) = delete;
    virtual ~BaseObjectPool() = default;

    // Elements that the pool has made, less those that had ended when their turn came.
    int Count() const { return count; }
    int Active() const { return count - Inactive(); }
    int Inactive() const { return static_cast<int>(stack.size()); }

    // 0 for any number. More than these are destroyed when they come back.
    std::uint32_t MaximumInactiveElements() const { return maximumInactiveElements; }
    void SetMaximumInactiveElements(std::uint32_t value) { maximumInactiveElements = value; }

    // The one that came back last, else a new one. None only when the pool cannot make any.
    T* Get()
    {
        ReleaseEnded();
        T* element = nullptr;
        while (!element && !stack.empty()) {
            element = stack.back().Get();
            stack.pop_back();
            count -= !element;
        }
        if (!element) {
            element = CreateElement();
            if (!element)
                return nullptr;
            count++;
        }
        objectsInUse.push_back(element);
        OnObjectTaken(*element);
        return element;
    }

    // Does nothing for an element that was not handed out.
    virtual void Release(T& element)
    {
        const auto found = std::ranges::find(objectsInUse, &element, &Engine::Ref<T>::Get);
        if (found == objectsInUse.end())
            return;
        objectsInUse.erase(found);
        const bool isKept = maximumInactiveElements == 0 || stack.size() < maximumInactiveElements;
        if (isKept)
            stack.push_back(element);
        OnObjectReturned(element);
        if (!isKept)
            DestroyElement(element);
    }

    // Stops counting the elements that have ended while they were in use. Get does it too.
    void ReleaseEnded()
    {
        count -= static_cast<int>(std::erase_if(objectsInUse, [](const auto& element) { return !element; }));
    }

    // Destroys the inactive elements and starts to count anew. Those in use stay, and may still come back.
    virtual void Clear()
    {
        for (const auto& element : std::exchange(stack, {})) {
            if (element)
                DestroyElement(*element);
        }
        count = 0;
    }

    // Makes elements until so many are inactive.
    void Populate(std::uint32_t size)
    {
        while (stack.size() < size) {
            T* element = CreateElement();
            if (!element)
                return;
            stack.push_back(element);
            count++;
        }
    }

    const std::vector<Engine::Ref<T>>& ObjectsInUse() const { return objectsInUse; }

protected:
    virtual T* CreateElement() = 0;
    virtual void DestroyElement(T& element) = 0;
    virtual void OnObjectTaken(T&) { }
    virtual void OnObjectReturned(T&) { }

private:
    std::vector<Engine::Ref<T>> stack;
    std::vector<Engine::Ref<T>> objectsInUse;
    int count = 0;
    std::uint32_t maximumInactiveElements = 0;
};

// A pool made of functions, each of which may be empty. It owns nothing, so without a creator it makes nothing.
template<class T>
class ObjectPool : public BaseObjectPool<T> {
public:
    ObjectPool(std::function<T*()> elementCreator, std::function<void(T&)> elementDestructor,
        std::function<void(T&)> elementResetter = {}, std::uint32_t initialSize = 0)
        : elementCreator(std::move(elementCreator))
        , elementDestructor(std::move(elementDestructor))
        , elementResetter(std::move(elementResetter))
    {
        this->Populate(initialSize);
    }

protected:
    T* CreateElement() override { return elementCreator ? elementCreator() : nullptr; }
    void DestroyElement(T& element) override
    {
        if (elementDestructor)
            elementDestructor(element);
    }
    void OnObjectReturned(T& element) override
    {
        if (elementResetter)
            elementResetter(element);
    }

private:
    std::function<T*()> elementCreator;
    std::function<void(T&)> elementDestructor;
    std::function<void(T&)> elementResetter;
};

// Components that all sit on one holder object, which ends with its scene unless it is made to persist.
template<class T>
class ComponentObjectPool : public BaseObjectPool<T> {
public:
    // The holder is named after the pool's class: "Halvern.Audio.AudioSourceObjectPool" gives it "Root" behind.
    explicit ComponentObjectPool(const std::string& poolName)
        : holderObject(Engine::SceneObject::Create(poolName + "Root"))
    {
    }
    Engine::SceneObject* HolderObject() const { return holderObject.Get(); }

protected:
    T* CreateElement() override { return holderObject ? &holderObject->template AddComponent<T>() : nullptr; }
    void DestroyElement(T& element) override { Engine::Destroy(&element); }

private:
    Engine::Ref<Engine::SceneObject> holderObject;
};

} // namespace Halvern
