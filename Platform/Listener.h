/*
 * Builds bridge objects out of tables of named functions. A call from the other side gets an empty
 * value back, whatever the function does, and its arguments travel on to the main thread. The
 * overload with an owner wraps its functions and then goes through the first one.
 */
#pragma once

#include "Core/Host/ThreadUtility.h"
#include "Engine/Base/Ref.h"
#include "Engine/Bridge/Bridge.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Halvern {

// What a plug-in calls back, on whichever thread: each method follows on the main thread.
inline std::shared_ptr<Engine::Bridge::Object> MakeListener(
    std::string interfaceName, const std::map<std::string, std::function<void(Engine::Bridge::Arguments)>>& methods)
{
    using namespace Engine::Bridge;
    std::map<std::string, Object::Method> posting;
    for (const auto& [name, method] : methods) {
        posting[name] = [method](Arguments arguments) {
            // The arguments are copied into the posted function, as it may run after the caller
            // has returned.
            Utility::ThreadUtility::ExecuteOnMainThread(
                [method, arguments = std::vector<Value>(arguments.begin(), arguments.end())] { method(arguments); });
            return Value();
        };
    }
    return std::make_shared<Object>(std::move(interfaceName), std::move(posting));
}

// The same for as long as the owner lives.
template<class Owner>
std::shared_ptr<Engine::Bridge::Object> MakeListener(std::string interfaceName, Owner& owner,
    const std::map<std::string, std::function<void(Owner&, Engine::Bridge::Arguments)>>& methods)
{
    std::map<std::string, std::function<void(Engine::Bridge::Arguments)>> owned;
    for (const auto& [name, method] : methods) {
        owned[name] = [owner = Engine::Ref<Owner>(owner), method](Engine::Bridge::Arguments arguments) {
            // Tested at the time of running, so a call still queued when the owner goes is
            // dropped.
            if (owner)
                method(*owner, arguments);
        };
    }
    return MakeListener(std::move(interfaceName), owned);
}

} // namespace Halvern
