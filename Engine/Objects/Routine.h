#pragma once

#include "Engine/Base/Ref.h"

#include <concepts>
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace Engine {

class Component;
struct RoutineState;

// What a routine can wait for with co_await. Equal waits begun in one frame end in the order begun.
struct NextFrame { };
struct NextPhysicsStep { }; // After the simulation of the next step, or of the one under way.
struct EndOfFrame { };      // After the picture of this frame.
struct Seconds {            // Of game time. Never in the frame that asks; a negative wait counts as 0.
    double seconds = 0;
};
struct RealSeconds {
    double seconds = 0;
};
struct Until { // Asked once a frame, from the next one on. One that throws ends the routine.
    std::function<bool()> condition;
};

// Names a started routine: to stop it, to ask, or to wait for its end from another one. May outlive it.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<RoutineState> state)
        : state(std::move(state))
    {
    }
    bool IsRunning() const;
    // Also from inside the routine itself: it then ends at its next wait.
    void Stop();

private:
    std::shared_ptr<RoutineState> state;
};

// A sequence of steps spread over frames. Start it with Component::StartRoutine; its first step runs inside that call.
// Inside another routine, co_await runs it as a part of that one.
//
//     Routine Door::Open()
//     {
//         for (float angle = 0; angle < 90; angle += 180 * Clock::FrameTime()) {
//             Turn(angle);
//             co_await NextFrame();
//         }
//     }
//
// Arguments by value, since they outlive the call; never a capturing lambda.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    explicit Routine(Handle handle)
        : handle(handle)
    {
    }
    Routine(Routine&& other) noexcept
        : handle(std::exchange(other.handle, {}))
    {
    }
    Routine& operator=(Routine&&) = delete;
    ~Routine()
    {
        if (handle)
            handle.destroy();
    }

private:
    friend class Routines;
    Handle handle;
};

template<class Operation>
concept CanBeDone = requires(const Operation& operation) {
    { operation.IsDone() } -> std::convertible_to<bool>;
};

struct Wait {
    enum class Kind { Frame, PhysicsStep, EndOfFrame, GameTime, RealTime, Condition } kind = Kind::Frame;
    double until = 0;
    std::function<bool()> condition;
    std::function<bool()> isInVain; // May be empty. True ends the routine.
    int begunInFrame = -1;
};

struct Routine::promise_type {
    RoutineState* state = nullptr;
    std::coroutine_handle<> parent; // Waits for this one inside the same routine.
    std::exception_ptr exception;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct FinalAwaiter {
        bool await_ready() noexcept { return false; }
        // Goes on in the routine that waits for this one, if there is one.
        std::coroutine_handle<> await_suspend(Handle handle) noexcept;
        void await_resume() noexcept { }
    };
    FinalAwaiter final_suspend() noexcept { return {}; }
    void return_void() { }
    void unhandled_exception() { exception = std::current_exception(); }

    struct WaitAwaiter {
        promise_type& promise;
        Wait wait;
        bool await_ready() { return false; }
        void await_suspend(std::coroutine_handle<> handle);
        void await_resume() { }
    };
    WaitAwaiter await_transform(NextFrame) { return {*this, {}}; }
    WaitAwaiter await_transform(NextPhysicsStep) { return {*this, {Wait::Kind::PhysicsStep}}; }
    WaitAwaiter await_transform(EndOfFrame) { return {*this, {Wait::Kind::EndOfFrame}}; }
    WaitAwaiter await_transform(Seconds wait);
    WaitAwaiter await_transform(RealSeconds wait);
    WaitAwaiter await_transform(Until wait) { return {*this, {Wait::Kind::Condition, 0, std::move(wait.condition)}}; }
    WaitAwaiter await_transform(RoutineHandle other)
    {
        return {*this, {Wait::Kind::Condition, 0, [other = std::move(other)] { return !other.IsRunning(); }}};
    }
    // Anything that can say whether it is done: a task, a scene being loaded, a download.
    template<CanBeDone Operation>
    WaitAwaiter await_transform(Operation operation)
    {
        Wait wait{Wait::Kind::Condition};
        if constexpr (requires { operation.IsAbandoned(); })
            wait.isInVain = [operation] { return operation.IsAbandoned(); };
        wait.condition = [operation = std::move(operation)] { return operation.IsDone(); };
        return {*this, std::move(wait)};
    }
    template<CanBeDone Operation>
    WaitAwaiter await_transform(std::shared_ptr<Operation> operation)
    {
        return {*this, {Wait::Kind::Condition, 0, [operation = std::move(operation)] {
                            return !operation || operation->IsDone();
                        }}};
    }

    struct RoutineAwaiter {
        promise_type& promise;
        Handle child;
        bool await_ready() { return false; }
        std::coroutine_handle<> await_suspend(std::coroutine_handle<> handle);
        void await_resume();
        RoutineAwaiter(promise_type& promise, Handle child)
            : promise(promise)
            , child(child)
        {
        }
        RoutineAwaiter(RoutineAwaiter&& other) noexcept
            : promise(other.promise)
            , child(std::exchange(other.child, {}))
        {
        }
        ~RoutineAwaiter()
        {
            if (child)
                child.destroy();
        }
    };
    RoutineAwaiter await_transform(Routine&& routine) { return {*this, std::exchange(routine.handle, {})}; }
};

} // namespace Engine
