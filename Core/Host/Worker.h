#pragma once

#include "Core/Exceptions/Exceptions.h"
#include "Core/Host/Semaphore.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"

#include <algorithm>
#include <concepts>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Halvern::Worker {

enum class State { Idle, Running, Succeded, Failed, Aborted };

// Something that may take several frames. Override Execute: call the base first, begin the work, and call Success or
// Fail when it is done.
class Task {
public:
    virtual ~Task() = default;

    State CurrentState() const { return state; }
    bool IsFinished() const { return state > State::Running; }

    virtual void Execute() { state = State::Running; }
    // In place of Execute, for a task that is not valid when its turn comes, or that another one has cancelled.
    virtual void Abort() { state = State::Aborted; }
    virtual bool IsValidTask() { return true; }
    // Never dropped for what stands beside it in the queue.
    virtual bool IsIndispensable() const { return false; }
    // Do both together come to nothing, when this one follows directly after the other?
    virtual bool WouldCancel(const Task& other) const = 0;
    virtual bool IsTheSameAs(const Task& other) const = 0;

    void Success() { state = State::Succeded; }
    void Fail() { state = State::Failed; }

private:
    State state = State::Idle;
};

// Runs tasks one at a time, in their order, on the stage host's frames. What cancels out is dropped before it runs, and
// of A, B, A only the last one runs. While it is locked, no new task starts. Never destroyed by one of its tasks.
template<std::derived_from<Task> T>
class Worker {
public:
    Worker() = default;
    Worker(const Worker&) = delete;
    Worker& operator=(const Worker&) = delete;
    ~Worker() { routine.Stop(); }

    // False, and not taken, when it is already registered, or the same as the running one with nothing behind that.
    bool RegisterTask(std::shared_ptr<T> task)
    {
        if (!isBeginning && !routine.IsRunning())
            currentTask = nullptr; // The stage host has stopped in the middle of it.
        if (currentTask && tasks.empty() && currentTask->IsTheSameAs(*task))
            return false;
        if (std::find(tasks.begin(), tasks.end(), task) != tasks.end()) {
            Log::Error("Task already registered!");
            return false;
        }
        tasks.push_back(std::move(task));
        TryRunTasks();
        return true;
    }
    // These leave the running task alone.
    void RemoveTask(const std::function<bool(const T&)>& isUnwanted)
    {
        std::erase_if(tasks, [&](const auto& task) { return isUnwanted(*task); });
    }
    void ClearTasks() { tasks.clear(); }

    void Lock() { semaphore.Raise(); }
    void Unlock()
    {
        semaphore.Release();
        TryRunTasks();
    }
    bool IsLocked() const { return semaphore.IsLocked(); }
    int LockDepth() const { return semaphore.Value(); }

    const std::vector<std::shared_ptr<T>>& Tasks() const { return tasks; } // Those that wait.
    T* CurrentTask() const { return currentTask.get(); }

private:
    void TryRunTasks()
    {
        if (IsLocked() || isBeginning || routine.IsRunning() || !Core::StagehandHost())
            return;
        isBeginning = true; // The first task may register others.
        routine = Core::StagehandHost()->StartRoutine(RunTasks());
        isBeginning = false;
    }

    Engine::Routine RunTasks()
    {
        while (!tasks.empty()) {
            while (IsLocked())
                co_await Engine::NextFrame();
            DropNeedlessTasks();
            if (tasks.empty() || IsLocked()) // A dropped task may have locked it.
                continue;
            currentTask = tasks.front();
            tasks.erase(tasks.begin());
            Begin(*currentTask);
            while (!currentTask->IsFinished())
                co_await Engine::NextFrame();
            currentTask = nullptr;
        }
    }

    static void Begin(Task& task)
    {
        Guard(task, [&task] { task.IsValidTask() ? task.Execute() : task.Abort(); });
    }

    template<class Step>
    static void Guard(Task& task, Step step)
    {
        try {
            step();
        } catch (...) {
            Log::ErrorFormat("A task has failed:\n{0}", Exceptions::Current());
            task.Fail();
        }
    }

    void DropNeedlessTasks()
    {
        std::vector<std::shared_ptr<T>> dropped;
        const auto dropPairs = [&](auto isNeedless) {
            for (std::size_t i = 0; i + 1 < tasks.size();) {
                if (tasks[i]->IsIndispensable() || tasks[i + 1]->IsIndispensable() || !isNeedless(i)) {
                    i++;
                    continue;
                }
                const auto pair = tasks.begin() + static_cast<std::ptrdiff_t>(i);
                dropped.insert(dropped.end(), pair, pair + 2);
                tasks.erase(pair, pair + 2);
                i = 0;
            }
        };
        dropPairs([this](std::size_t i) { return tasks[i + 1]->WouldCancel(*tasks[i]); });
        dropPairs([this](std::size_t i) { return i + 2 < tasks.size() && tasks[i + 2]->IsTheSameAs(*tasks[i]); });
        for (const auto& task : dropped)
            Guard(*task, [&task] { task->Abort(); });
    }

    Semaphore semaphore;
    std::vector<std::shared_ptr<T>> tasks;
    std::shared_ptr<T> currentTask;
    Engine::RoutineHandle routine;
    bool isBeginning = false;
};

} // namespace Halvern::Worker
