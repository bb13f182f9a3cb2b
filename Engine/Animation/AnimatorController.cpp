/*
 * Finds states and parameters by name with a linear search that gives their index, and logs a name
 * that was asked for in vain.
 */
#include "Engine/Animation/AnimatorController.h"

#include "Engine/Base/PlainLog.h"

#include <algorithm>

namespace Engine {
namespace {

template<class Item>
int FindNamed(const std::vector<Item>& items, std::string_view name)
{
    // Of items with the same name the first wins; an empty list gives -1.
    const auto found = std::find_if(items.begin(), items.end(), [&](const Item& item) { return item.name == name; });
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

} // namespace

int AnimatorController::Layer::Find(std::string_view state) const
{
    return FindNamed(states, state);
}

int AnimatorController::FindParameter(std::string_view name) const
{
    return FindNamed(parameters, name);
}

void AnimatorController::ReportMissing(std::string_view kind, std::string_view name) const
{
    // The insertion succeeds only for a new name, so asking again each frame adds no further line.
    if (reported.emplace(name).second)
        PlainLog::Warning(
            "The controller \"" + Path() + "\" has no " + std::string(kind) + " \"" + std::string(name) + "\".");
}

} // namespace Engine
