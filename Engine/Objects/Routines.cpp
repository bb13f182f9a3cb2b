/*
 * Runs coroutines as routines whose steps are spread over frames. Start runs a routine up to its
 * first wait and puts its RoutineState in the waiting list. StepFrame, StepPhysics and
 * StepEndOfFrame go through that list and hand those whose wait is over to Resume, which runs the
 * next step and then either ends the routine or lists it again. A routine awaited inside another
 * shares the state of the outer one: innermost moves to the child and, at its end, back to the
 * parent.
 */
#include "Engine/Objects/Routines.h"

#include "Engine/Base/Clock.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <optional>

namespace Engine {

// Shared by the handles and the waiting list, so it can outlive the coroutine, which End destroys.
// While isInside is set the coroutine may be on the call stack and must not be destroyed; a stop
// then just sets isStopped, and Resume or Step ends the routine afterwards.
struct RoutineState {
    Routine::Handle outermost;
    std::coroutine_handle<> innermost; // What a resume continues.
    Wait wait;
    const Component* owner = nullptr;
    bool isInside = false; // One of its steps is running.
    bool isStopped = false;
    bool isDone = false;

    void End()
    {
        isDone = true;
        wait = {}; // Handles outlive the routine; what its condition holds must not.
        // The handle is taken out before destroy, so a second End finds none. Destroying the
        // outermost frame also destroys nested routines, since each is owned by the RoutineAwaiter
        // in its parent's frame.
        if (const auto handle = std::exchange(outermost, {}))
            handle.destroy();
    }

    bool IsConditionMet()
    {
        std::optional<bool> isMet;
        World::Guard(owner, "a condition that a routine waits for", [&] { isMet = wait.condition(); });
        // isMet stays empty when the condition threw. That stops the routine, as does an operation
        // that is in vain, even if its condition was met.
        if (!isMet || (wait.isInVain && wait.isInVain()))
            isStopped = true;
        return isMet.value_or(false);
    }
};

bool RoutineHandle::IsRunning() const
{
    return state && !state->isDone && !state->isStopped;
}

void RoutineHandle::Stop()
{
    if (!IsRunning())
        return;
    state->isStopped = true;
    // From inside, the frame is still in use and cannot be destroyed yet.
    if (!state->isInside)
        state->End();
}

std::coroutine_handle<> Routine::promise_type::FinalAwaiter::await_suspend(Handle handle) noexcept
{
    promise_type& promise = handle.promise();
    // The outermost routine has no parent: the no-op handle gives control back to Resume. The
    // frame stays suspended at its end, so that done() and the exception can still be read there.
    if (!promise.parent)
        return std::noop_coroutine();
    promise.state->innermost = promise.parent;
    return promise.parent;
}

std::coroutine_handle<> Routine::promise_type::RoutineAwaiter::await_suspend(std::coroutine_handle<> handle)
{
    child.promise().parent = handle;
    child.promise().state = promise.state;
    promise.state->innermost = child;
    // The child's first step runs at once, within the same resume, without passing through the
    // waiting list.
    return child;
}

void Routine::promise_type::RoutineAwaiter::await_resume()
{
    // What the child threw comes out of the parent's co_await, where the parent can catch it.
    if (child.promise().exception)
        std::rethrow_exception(child.promise().exception);
}

void Routine::promise_type::WaitAwaiter::await_suspend(std::coroutine_handle<> handle)
{
    // The handle may be that of a nested routine. The next resume must continue there and not in
    // the outermost one.
    promise.state->innermost = handle;
    promise.state->wait = std::move(wait);
    promise.state->wait.begunInFrame = Clock::FrameCount();
}

Routine::promise_type::WaitAwaiter Routine::promise_type::await_transform(Seconds wait)
{
    // Kept as a point in time: at time 10, a wait of 0.5 is due at 10.5. A wait of -3 gives 7,
    // already past, yet StepFrame holds it until the next frame through begunInFrame.
    return {*this, {Wait::Kind::GameTime, Clock::Time() + wait.seconds}};
}

Routine::promise_type::WaitAwaiter Routine::promise_type::await_transform(RealSeconds wait)
{
    return {*this, {Wait::Kind::RealTime, Clock::RealTime() + wait.seconds}};
}

Routines::~Routines()
{
    Clear();
}

void Routines::Clear()
{
    // The list is emptied first, because End runs destructors of the routines' locals, and those
    // may reach this object again.
    for (const auto& state : std::exchange(waiting, {})) {
        if (state && !state->isDone)
            state->End();
    }
}

RoutineHandle Routines::Start(Routine routine, Component* owner)
{
    auto state = std::make_shared<RoutineState>();
    // Takes the coroutine from the Routine, whose destructor would otherwise destroy it when Start
    // returns.
    state->outermost = std::exchange(routine.handle, {});
    state->outermost.promise().state = state.get();
    state->innermost = state->outermost;
    state->owner = owner;
    if (owner) {
        auto& started = owner->startedRoutines;
        // Handles of finished routines are cleared out just when the list is full, so most starts
        // skip the search and the list grows no further than running routines require.
        if (started.size() == started.capacity())
            std::erase_if(started, [](const RoutineHandle& other) { return !other.IsRunning(); });
        started.emplace_back(state);
    }
    Resume(state);
    return RoutineHandle(state);
}

void Routines::Resume(const std::shared_ptr<RoutineState>& state)
{
    state->isInside = true;
    state->innermost.resume();
    state->isInside = false;
    if (state->outermost.done()) {
        // Reported before End, which destroys the promise that holds the exception.
        if (const auto exception = state->outermost.promise().exception)
            World::Guard(state->owner, "a routine", [&] { std::rethrow_exception(exception); });
        state->End();
    } else if (state->isStopped) {
        state->End();
    } else {
        // Added at the back, which keeps the list in the order in which the waits began.
        waiting.push_back(state);
    }
}

template<class Due>
void Routines::Step(Due isDue)
{
    // The count is fixed before the loop, so a routine that waits again is not stepped twice. From
    // {A, B}, both due, the list becomes {none, none, A, B}; the loop stops after two and the
    // erase leaves {A, B}.
    const std::size_t count = waiting.size();
    for (std::size_t i = 0; i < count; i++) {
        if (!waiting[i] || waiting[i]->isDone) {
            waiting[i] = nullptr;
            continue;
        }
        // A copy, since Resume may grow the list and move its elements, and the entry itself is
        // cleared before that.
        const auto state = waiting[i];
        state->isInside = true; // A condition may stop its own routine.
        const bool due = isDue(*state);
        state->isInside = false;
        if (state->isStopped)
            state->End();
        if (due || state->isDone)
            waiting[i] = nullptr;
        if (due && !state->isDone)
            Resume(state);
    }
    std::erase(waiting, nullptr);
}

void Routines::StepFrame()
{
    constexpr double tolerance = 1e-6; // Sums of frame times are not exact.
    // Ten frames of 0.1 add up to slightly less than 1, so without the tolerance a wait of one
    // second would last a frame longer.
    const double time = Clock::Time() + tolerance;
    const double realTime = Clock::RealTime() + tolerance;
    Step([&](RoutineState& state) {
        const Wait& wait = state.wait;
        if (wait.begunInFrame == Clock::FrameCount())
            return false;
        switch (wait.kind) {
        case Wait::Kind::Frame:
            return true;
        case Wait::Kind::PhysicsStep:
        // These two are ended by StepPhysics and StepEndOfFrame.
        case Wait::Kind::EndOfFrame:
            return false;
        case Wait::Kind::GameTime:
            return time >= wait.until;
        case Wait::Kind::RealTime:
            return realTime >= wait.until;
        case Wait::Kind::Condition:
            break;
        }
        return state.IsConditionMet();
    });
}

void Routines::StepPhysics()
{
    // Unlike in StepFrame, the frame in which the wait began does not matter: one begun earlier in
    // this frame ends here. One begun during this call waits for the next call.
    Step([](const RoutineState& state) { return state.wait.kind == Wait::Kind::PhysicsStep; });
}

void Routines::StepEndOfFrame()
{
    Step([](const RoutineState& state) { return state.wait.kind == Wait::Kind::EndOfFrame; });
}

int Routines::Count() const
{
    // Stopped routines keep their entry until the next Step, so they are left out here. A routine
    // whose step is running has no entry and is not counted.
    return static_cast<int>(
        std::count_if(waiting.begin(), waiting.end(), [](const auto& state) { return state && !state->isDone; }));
}

} // namespace Engine
