/*
 * Runs one show or hide of an element as a task of the worker and ties the end of the task to the
 * end of its request. Execute hands the request to the element, and the outcome of the request
 * later finishes the task. An abort or an exception goes the other way and terminates the request.
 */
#include "UI/Hierarchy/UITask.h"

#include "UI/Windows/UIElement.h"

#include <utility>

namespace Halvern::UI {

UITask::UITask(UIElement& targetElement, ShowCall args)
    : targetElement(targetElement)
    , args(std::move(args))
    , shows(true)
{
}

UITask::UITask(UIElement& targetElement, HideCall args)
    : targetElement(targetElement)
    , args(std::move(args))
    , shows(false)
{
}

void UITask::Execute()
{
    Task::Execute();
    // Holds the task weakly, because the task owns the request that gets these callbacks; when the
    // task is gone, they do nothing.
    const auto finish = [self = weak_from_this()](void (Task::*outcome)()) {
        return [self, outcome] {
            if (const auto task = self.lock())
                (*task.*outcome)();
        };
    };
    args->Then(finish(&Task::Success), finish(&Task::Fail));
    try {
        if (shows)
            targetElement->InvokeShow(std::static_pointer_cast<ShowCallArgs>(args));
        else
            targetElement->InvokeHide(std::static_pointer_cast<HideCallArgs>(args));
    } catch (...) {
        args->Terminate();
        throw;
    }
}

void UITask::Abort()
{
    Task::Abort();
    args->Terminate();
}

bool UITask::WouldCancel(const Task& other) const
{
    const auto& task = static_cast<const UITask&>(other);
    return task.targetElement == targetElement && task.shows != shows;
}

bool UITask::IsTheSameAs(const Task& other) const
{
    const auto& task = static_cast<const UITask&>(other);
    // The worker keeps a task as its running one until the frame after its end.
    return task.targetElement == targetElement && task.shows == shows && !args->HasEnded();
}

} // namespace Halvern::UI
