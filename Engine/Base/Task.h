#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Base/PlainLog.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

// Results that come later. Main thread only; work for other threads goes through Background::Compute.
namespace Engine {

// Comes out of waiting for a task that was cancelled. A task that lets it out is cancelled itself.
struct Cancelled : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};

// Asks everyone who was given it to give up. Copies are one and the same request.
class Cancellation {
public:
    void Request() const
    {
        if (!std::exchange(state->isRequested, true))
            state->requested.Raise();
    }
    bool IsRequested() const { return state->isRequested; }
    Event<>& Requested() const { return state->requested; }

private:
    struct State {
        bool isRequested = false;
        Event<> requested;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
};

// What a task, its source and those who wait for it share.
template<class T>
class TaskState {
public:
    using Value = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

    ~TaskState()
    {
        if (!exception || isObserved)
            return;
        try {
            std::rethrow_exception(exception);
        } catch (const Cancelled&) {
        } catch (...) {
            PlainLog::CurrentException("a task that nobody waited for");
        }
    }

    void End()
    {
        isDone = true;
        for (const auto& call : std::exchange(continuations, {})) {
            try {
                call();
            } catch (...) {
                PlainLog::CurrentException("a call after a task");
            }
        }
    }

    bool isDone = false;
    bool isAbandoned = false; // Will never be done.
    bool isObserved = false;
    std::optional<Value> value;
    std::exception_ptr exception;
    std::vector<std::function<void()>> continuations;
};

// Held by whoever owes the result. Once that is gone without one, those who wait can never go on: they are ended, which
// runs the destructors of their locals.
template<class T>
struct TaskDebt {
    std::shared_ptr<TaskState<T>> state = std::make_shared<TaskState<T>>();

    TaskDebt() = default;
    TaskDebt(const TaskDebt&) = delete;
    TaskDebt& operator=(const TaskDebt&) = delete;
    ~TaskDebt()
    {
        state->isAbandoned = !state->isDone;
        std::exchange(state->continuations, {});
    }
};

// A function that waits for a task. Dropped without having gone on, it is ended.
class WaitingTask {
public:
    explicit WaitingTask(std::coroutine_handle<> handle)
        : handle(handle)
    {
    }
    WaitingTask(const WaitingTask&) = delete;
    WaitingTask& operator=(const WaitingTask&) = delete;
    ~WaitingTask() { End(); }

    // Only the first of these calls counts.
    void Resume();
    void End();

private:
    std::coroutine_handle<> handle;
};

// The tasks of one owner. Each of them holds this too, and so learns of the owner's end even when it was not waiting.
class OwnedTasks {
public:
    bool HaveEnded() const { return haveEnded; }
    void Add(const std::shared_ptr<WaitingTask>& task);
    void End();

private:
    std::vector<std::weak_ptr<WaitingTask>> waiting;
    bool haveEnded = false;
};

// A task that is a member function of such a class, or gets one by reference as its first argument, ends with it:
// at the wait where it stands, or at its next one. Every component is one.
class TaskOwner {
public:
    TaskOwner() = default;
    TaskOwner(const TaskOwner&) = delete;
    TaskOwner& operator=(const TaskOwner&) = delete;

protected:
    ~TaskOwner()
    {
        if (tasks)
            tasks->End();
    }
    // For good. Call it earlier than the destructor does if locals of the tasks use the owner as they go.
    void EndTasks() { Tasks()->End(); }

private:
    template<class T>
    friend class Task;
    const std::shared_ptr<OwnedTasks>& Tasks() const
    {
        if (!tasks)
            tasks = std::make_shared<OwnedTasks>();
        return tasks;
    }

    mutable std::shared_ptr<OwnedTasks> tasks; // None before the first one.
};

template<class T>
struct TaskReturn {
    void return_value(T result) { debt.state->value = std::move(result); }
    TaskDebt<T> debt;
};
template<>
struct TaskReturn<void> {
    void return_void() { debt.state->value.emplace(); }
    TaskDebt<void> debt;
};

// A function that returns a Task may use co_await on other tasks. It runs at once up to its first wait, and goes on
// inside the call that ends the wait. Dropping the Task does not stop it: give it a Cancellation or a TaskOwner for
// that. Arguments by value, since they outlive the call; never a capturing lambda.
template<class T = void>
class Task {
public:
    struct promise_type : TaskReturn<T> {
        promise_type() = default;
        template<class First, class... Others>
            requires std::is_convertible_v<First*, const TaskOwner*>
        explicit promise_type(First& first, Others&...)
            : ownersTasks(static_cast<const TaskOwner&>(first).Tasks())
        {
        }
        std::shared_ptr<OwnedTasks> ownersTasks; // None without an owner.

        struct FinalAwaiter {
            TaskState<T>& state;
            bool await_ready() noexcept
            {
                state.End();
                return true;
            }
            void await_suspend(std::coroutine_handle<>) noexcept { }
            void await_resume() noexcept { }
        };
        Task get_return_object() { return Task(this->debt.state); }
        std::suspend_never initial_suspend() noexcept { return {}; }
        FinalAwaiter final_suspend() noexcept { return {*this->debt.state}; }
        void unhandled_exception() { this->debt.state->exception = std::current_exception(); }
    };

    explicit Task(std::shared_ptr<TaskState<T>> state)
        : state(std::move(state))
    {
    }

    bool IsDone() const { return state->isDone; }
    // Whoever owed the result is gone. Tasks and routines that wait for it are ended.
    bool IsAbandoned() const { return state->isAbandoned; }
    // Throws what the task threw. Only for one that is done.
    T Result() const
    {
        state->isObserved = true;
        if (state->exception)
            std::rethrow_exception(state->exception);
        if constexpr (!std::is_void_v<T>)
            return state->value.value();
    }
    // Once it is done, however it ended; at once if it is.
    void Then(std::function<void()> call) const
    {
        if (state->isAbandoned)
            return;
        state->continuations.push_back(std::move(call));
        if (state->isDone)
            state->End();
    }

    struct Awaiter {
        Task task;
        bool await_ready() { return false; } // Even for one that is done the owner must still be there.
        // False to go on at once.
        template<class Promise>
        bool await_suspend(std::coroutine_handle<Promise> handle)
        {
            std::shared_ptr<OwnedTasks> ownersTasks;
            if constexpr (requires { handle.promise().ownersTasks; })
                ownersTasks = handle.promise().ownersTasks;
            if (ownersTasks && ownersTasks->HaveEnded()) {
                handle.destroy(); // And this awaiter with it.
                return true;
            }
            if (task.IsDone())
                return false;
            const auto waiting = std::make_shared<WaitingTask>(handle);
            task.Then([waiting] { waiting->Resume(); });
            if (ownersTasks)
                ownersTasks->Add(waiting);
            return true;
        }
        T await_resume() { return task.Result(); }
    };
    Awaiter operator co_await() const { return {*this}; }

private:
    std::shared_ptr<TaskState<T>> state;
};

// Ends a task by hand: an answer that comes as an event, a button that is pressed. Copies serve the same task; only the
// first end counts.
template<class T = void>
class TaskSource {
public:
    Task<T> Awaited() const { return Task<T>(debt->state); }

    template<class... Value>
    void Complete(Value&&... value) const
    {
        if (!debt->state->isDone)
            debt->state->value.emplace(std::forward<Value>(value)...);
        End();
    }
    void Fail(std::exception_ptr exception) const
    {
        if (!debt->state->isDone)
            debt->state->exception = std::move(exception);
        End();
    }
    void Cancel() const { Fail(std::make_exception_ptr(Cancelled())); }

private:
    void End() const
    {
        if (const auto state = debt->state; !state->isDone)
            state->End();
    }
    std::shared_ptr<TaskDebt<T>> debt = std::make_shared<TaskDebt<T>>();
};

// Seconds of real time, which pass while game time stands still. Ends at the frame in which they are over.
Task<> Delay(double seconds, Cancellation cancellation = {});

// Ends with the first of them, however that one ended.
template<class... Tasks>
Task<> FirstOf(const Tasks&... tasks)
{
    const TaskSource<> first;
    (tasks.Then([first] { first.Complete(); }), ...);
    return first.Awaited();
}

// For the world: ends the delays that are over, or drops all with everyone who waits.
void EndDelays();
void DropDelays();

} // namespace Engine
