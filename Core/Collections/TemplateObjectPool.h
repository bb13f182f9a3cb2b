/*
 * Makes the elements of a pool by cloning one template, which is either given as an object or
 * loaded by its path. Both constructors check the template at once, and a template that fails the
 * check leaves the pool without one. The base class decides when an element is made, handed out,
 * taken back or destroyed; the overrides here do the cloning and pass each of these events on to
 * the functions in the options. An element may be a component, but what is cloned and destroyed is
 * the whole scene object.
 */
#pragma once

#include "Core/Collections/ObjectPool.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Format.h"
#include "Engine/Objects/Resources.h"

#include <functional>
#include <stdexcept>
#include <string_view>
#include <type_traits>
#include <utility>

namespace Halvern {

// Copies of a template, as scene objects or by a component that the template has. The pool neither shows nor hides
// them: that is left to the callbacks.
template<class T = Engine::SceneObject>
class TemplateObjectPool : public BaseObjectPool<T> {
public:
    // Each function may be empty; Call skips it then.
    struct Options {
        Engine::SceneObject* parent = nullptr;
        bool applyTemplateScale = false; // Whatever the scale of the parent.
        std::function<void(T&)> objectCreated;
        std::function<void(T&)> willDestroyObject;
        std::function<void(T&)> objectTaken;
        std::function<void(T&)> objectReturned;
    };

    // A template that is missing or lacks the component is reported as an error; the pool gives none then.
    explicit TemplateObjectPool(const Engine::SceneObject* original, Options options = {})
        : original(const_cast<Engine::SceneObject*>(original))
        , parent(options.parent)
        , options(std::move(options))
    {
        if (!original)
            Exceptions::Throw(
                std::invalid_argument("TemplateObjectPool requires template that is not a null reference."));
        else
            ValidateTemplate();
    }
    explicit TemplateObjectPool(std::string_view path, Options options = {})
        : original(Engine::Resources::Load<Engine::SceneObject>(path))
        , parent(options.parent)
        , options(std::move(options))
    {
        if (!original)
            Exceptions::Throw(
                std::invalid_argument(Format("Resource Load Exception. The resource under {0} can't be found!", path)));
        else
            ValidateTemplate();
    }

protected:
    T* CreateElement() override
    {
        // Also reached when the template has ended since the construction. Get then returns none
        // once no inactive element is left, and Populate stops early.
        if (!original)
            return nullptr;
        Engine::SceneObject& copy = Engine::Clone(*original, {}, {});
        if (parent)
            copy.SetParent(parent.Get());
        // Comes after SetParent, so that the template's own local scale is what remains on the
        // copy.
        if (options.applyTemplateScale)
            copy.SetLocalScale(original->LocalScale());
        T* element = ElementOn(copy);
        if (element)
            Call(options.objectCreated, *element);
        return element;
    }
    void DestroyElement(T& element) override
    {
        Call(options.willDestroyObject, element);
        // Destroying just the component would leave its copy behind in the scene.
        if constexpr (std::is_same_v<T, Engine::SceneObject>)
            Engine::Destroy(&element);
        else
            Engine::Destroy(&element.Object());
    }
    void OnObjectTaken(T& element) override { Call(options.objectTaken, element); }
    void OnObjectReturned(T& element) override { Call(options.objectReturned, element); }

private:
    static T* ElementOn(Engine::SceneObject& object)
    {
        if constexpr (std::is_same_v<T, Engine::SceneObject>)
            return &object;
        else
            return object.GetComponent<T>();
    }
    static void Call(const std::function<void(T&)>& callback, T& element)
    {
        if (callback)
            callback(element);
    }
    void ValidateTemplate()
    {
        if (ElementOn(*original))
            return;
        // Emptied before the report, so that CreateElement gives none wherever Throw returns to
        // its caller.
        original = nullptr;
        Exceptions::Throw(std::invalid_argument(
            Format("TemplateObjectPool<{0}> requires component of {0} type attached to template. Validate ",
                Engine::TypeOf<T>().ShortName())));
    }

    Engine::Ref<Engine::SceneObject> original;
    // Tells when the parent has ended, which the plain pointer in the options cannot; new copies
    // then stay without a parent.
    Engine::Ref<Engine::SceneObject> parent;
    Options options;
};

} // namespace Halvern
