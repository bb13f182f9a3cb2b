#pragma once

#include "Engine/Bridge/Bridge.h"

#include <initializer_list>
#include <map>
#include <string>

namespace Halvern {

// Methods that write to the log what a plug-in would send to its company: "Crash reports: setUserId Ada".
std::map<std::string, Engine::Bridge::Object::Method> WriteDown(
    const std::string& plugin, std::initializer_list<const char*> methods);

} // namespace Halvern
