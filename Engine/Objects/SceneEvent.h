#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Base/Ref.h"
#include "Engine/Types/Type.h"

#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace Engine {

class Component;
class SceneObject;

// One call that a scene wires to an event: an operation by name, on the object itself ("SetActive") or on those of its
// components that offer it. Without a fixed value the operation gets the event's own, if there is one.
// Only operations that a description lists can be called.
struct SceneCall {
    Ref<SceneObject> target;
    // With a target: only components of this class are called. Without: the class of a static operation.
    std::string classType;
    std::string operation;
    std::optional<bool> flag;
    std::optional<int> number;
    std::optional<float> amount;
    std::optional<std::string> text;
    Ref<SceneObject> object;
    Ref<Component> component; // Stands for the first one on its object that the operation takes.

    void Run(const Argument& given) const;
};

// An event that scenes and code listen to. The calls of the scene come first, in their order. A copy takes over what
// was authored, not who subscribed.
template<class... Args>
class SceneEvent {
public:
    static_assert(sizeof...(Args) <= 1);

    SceneEvent() = default;
    SceneEvent(const SceneEvent& other)
        : calls(other.calls)
    {
    }
    SceneEvent& operator=(const SceneEvent& other)
    {
        calls = other.calls;
        return *this;
    }

    void Raise(Args... args)
    {
        const std::vector<SceneCall> standing = calls;
        for (const SceneCall& call : standing)
            call.Run(Argument(args...));
        raised.Raise(args...);
    }
    [[nodiscard]] Subscription Subscribe(typename Event<Args...>::Handler handler)
    {
        return raised.Subscribe(std::move(handler));
    }
    void Subscribe(Subscriptions& owner, typename Event<Args...>::Handler handler)
    {
        raised.Subscribe(owner, std::move(handler));
    }

    std::vector<SceneCall> calls;

private:
    Event<Args...> raised;
};

} // namespace Engine
