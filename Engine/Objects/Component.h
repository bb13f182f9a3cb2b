#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Base/Ref.h"
#include "Engine/Base/Task.h"
#include "Engine/Objects/Routine.h"
#include "Engine/Types/TypeOf.h"

#include <cstdint>
#include <cstring>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Engine {

class SceneObject;
class Collider;
struct Contact;
struct ControllerHit;
class World;

// The engine's calls that a component can answer, as bits of Type::Calls().
namespace Call {
inline constexpr std::uint32_t Start = 1 << 0;
inline constexpr std::uint32_t PhysicsStep = 1 << 1;
inline constexpr std::uint32_t Update = 1 << 2;
inline constexpr std::uint32_t LateUpdate = 1 << 3;
inline constexpr std::uint32_t ContactBegin = 1 << 4;
inline constexpr std::uint32_t ContactStay = 1 << 5;
inline constexpr std::uint32_t ContactEnd = 1 << 6;
inline constexpr std::uint32_t TriggerEnter = 1 << 7;
inline constexpr std::uint32_t TriggerStay = 1 << 8;
inline constexpr std::uint32_t TriggerExit = 1 << 9;
inline constexpr std::uint32_t ControllerHit = 1 << 10;
inline constexpr std::uint32_t Application = 1 << 11;
} // namespace Call

// A piece of behaviour on a scene object. Override what is needed, in public: the engine calls only what a class
// overrides. A class with `static constexpr int CallOrder = 10;` gets its updates after those of lower numbers (0
// when it says nothing); within one number the order is that of switching on.
//
// An exception that leaves a call is logged, and the frame goes on. Its routines, tasks, delayed calls and what it
// listens to all end with it.
class Component : public Tracked, public TaskOwner {
public:
    ~Component() override;

    // Once, at the first activation of the object, also when the component is disabled; a parent's before its
    // children's. Every object of a scene or template exists by then.
    virtual void OnWake() { }
    virtual void OnEnabled() { }
    // Once, before the first update.
    virtual void OnStart() { }
    virtual void OnPhysicsStep() { }
    virtual void OnUpdate() { }
    virtual void OnLateUpdate() { }
    virtual void OnDisabled() { }
    // Only for a component that has woken.
    virtual void OnDestroyed() { }

    // Colliders that touch: to the components on the collider's object and on its body's object. The struct tells the
    // side of the component that is called as its own.
    virtual void OnContactBegin(const Contact&) { }
    virtual void OnContactStay(const Contact&) { }
    virtual void OnContactEnd(const Contact&) { }
    // The other collider is given.
    virtual void OnTriggerEnter(Collider&) { }
    virtual void OnTriggerStay(Collider&) { }
    virtual void OnTriggerExit(Collider&) { }
    // A character controller on this object ran into something.
    virtual void OnControllerHit(const ControllerHit&) { }

    virtual void OnApplicationPause(bool) { }
    virtual void OnApplicationFocus(bool) { }
    virtual void OnApplicationQuit() { }

    SceneObject& Object() const { return *object; }
    const Type& DynamicType() const { return *type; }

    // Its own switch, whatever the object's.
    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled);
    // Enabled, and the object is active in the tree.
    bool IsActiveAndEnabled() const;

    // Runs the first step at once. The routine ends with the component or when the object is switched off. On an
    // object that is not active nothing starts.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();

    // Calls an operation of this component after some seconds of game time, then again every repeatEvery seconds if
    // that is above 0. Goes on while the object is switched off; ends with the component. Several may be pending.
    template<class T>
    void CallLater(void (T::*operation)(), float seconds, float repeatEvery = 0)
    {
        AddDelayedCall(
            KeyOf(operation), [this, operation] { (static_cast<T*>(this)->*operation)(); }, seconds, repeatEvery);
    }
    template<class T>
    void CancelCall(void (T::*operation)())
    {
        CancelDelayedCall(KeyOf(operation));
    }
    template<class T>
    bool IsCallPending(void (T::*operation)()) const
    {
        return HasDelayedCall(KeyOf(operation));
    }

    // Until this component is destroyed. Takes an Event, a SceneEvent, or anything else with Subscribe(handler).
    template<class Source, class Handler>
    void Listen(Source& source, Handler handler)
    {
        subscriptions.Add(source.Subscribe(std::move(handler)));
    }

    template<class T>
    static constexpr std::uint32_t CallsOf();

private:
    friend class SceneObject;
    friend class World;
    friend class Routines;
    friend class SceneReader;
    friend struct SceneLoading;
    friend class Cloner;

    using OperationKey = std::uint64_t;
    template<class T>
    static OperationKey KeyOf(void (T::*operation)())
    {
        OperationKey key = 0;
        std::memcpy(&key, &operation, sizeof(key));
        return key;
    }
    void AddDelayedCall(OperationKey key, std::function<void()> call, float seconds, float repeatEvery);
    void CancelDelayedCall(OperationKey key);
    bool HasDelayedCall(OperationKey key) const;

    // Reads as none for every Ref from now on.
    void Die();

    SceneObject* object = nullptr;
    const Type* type = nullptr;
    Subscriptions subscriptions;
    std::vector<RoutineHandle> startedRoutines; // Some may have ended.
    std::uint32_t listPlaces[3] = {};           // In the world's lists of updates.
    bool isEnabled = true;
    bool isAwake = false;
    bool isOn = false; // OnEnabled was called, OnDisabled not yet.
    bool isStarted = false;
    bool isDying = false;     // Its last calls have begun.
    bool isDestroyed = false; // They have ended.
    bool hasDelayedCalls = false;
};

template<class T>
constexpr std::uint32_t Component::CallsOf()
{
    std::uint32_t calls = 0;
    const auto add = [&calls](bool isOverridden, std::uint32_t call) { calls |= isOverridden ? call : 0; };
    using Plain = void (Component::*)();
    using WithContact = void (Component::*)(const Contact&);
    using WithCollider = void (Component::*)(Collider&);
    using WithFlag = void (Component::*)(bool);
    add(!std::is_same_v<decltype(&T::OnStart), Plain>, Call::Start);
    add(!std::is_same_v<decltype(&T::OnPhysicsStep), Plain>, Call::PhysicsStep);
    add(!std::is_same_v<decltype(&T::OnUpdate), Plain>, Call::Update);
    add(!std::is_same_v<decltype(&T::OnLateUpdate), Plain>, Call::LateUpdate);
    add(!std::is_same_v<decltype(&T::OnContactBegin), WithContact>, Call::ContactBegin);
    add(!std::is_same_v<decltype(&T::OnContactStay), WithContact>, Call::ContactStay);
    add(!std::is_same_v<decltype(&T::OnContactEnd), WithContact>, Call::ContactEnd);
    add(!std::is_same_v<decltype(&T::OnTriggerEnter), WithCollider>, Call::TriggerEnter);
    add(!std::is_same_v<decltype(&T::OnTriggerStay), WithCollider>, Call::TriggerStay);
    add(!std::is_same_v<decltype(&T::OnTriggerExit), WithCollider>, Call::TriggerExit);
    add(!std::is_same_v<decltype(&T::OnControllerHit), void (Component::*)(const Engine::ControllerHit&)>,
        Call::ControllerHit);
    add(!std::is_same_v<decltype(&T::OnApplicationPause), WithFlag>
            || !std::is_same_v<decltype(&T::OnApplicationFocus), WithFlag>
            || !std::is_same_v<decltype(&T::OnApplicationQuit), Plain>,
        Call::Application);
    return calls;
}

} // namespace Engine
