#pragma once

#include "Engine/Names.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

// Writes down the calls that it gets, and does inside them what a test asks for.
struct Probe : Component {
    static inline std::vector<std::string> calls;
    std::map<std::string, std::function<void()>> inside;

    void Got(const std::string& call)
    {
        calls.push_back(Object().Name() + "." + call);
        if (const auto found = inside.find(call); found != inside.end())
            found->second();
    }
    // How often the object of this name got the call.
    static int Count(const std::string& call) { return static_cast<int>(std::ranges::count(calls, call)); }
    static std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }

    void OnWake() override { Got("wake"); }
    void OnEnabled() override { Got("enabled"); }
    void OnStart() override { Got("start"); }
    void OnPhysicsStep() override { Got("step"); }
    void OnUpdate() override { Got("update"); }
    void OnLateUpdate() override { Got("late"); }
    void OnDisabled() override { Got("disabled"); }
    void OnDestroyed() override { Got("destroyed"); }
};
