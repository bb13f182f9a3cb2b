#pragma once

#include "Core/Host/Worker.h"
#include "UI/Windows/UICallArgs.h"

#include <memory>

namespace Halvern::UI {

class UIElement;

// A show or a hide that waits its turn. It is finished when its request has ended; a task that never runs fails it.
class UITask final : public Worker::Task, public std::enable_shared_from_this<UITask> {
public:
    UITask(UIElement& targetElement, ShowCall args);
    UITask(UIElement& targetElement, HideCall args);

    bool Targets(const UIElement& element) const { return targetElement.Get() == &element; }
    bool Shows() const { return shows; }
    const ShowHideCallArgs& Args() const { return *args; }

    void Execute() override;
    void Abort() override;
    bool IsValidTask() override { return targetElement && !args->HasEnded(); }
    // Without the window that comes back through the history, the screen would be empty.
    bool IsIndispensable() const override { return args->callType == CallType::History; }
    bool WouldCancel(const Task& other) const override;
    bool IsTheSameAs(const Task& other) const override;

private:
    Engine::Ref<UIElement> targetElement;
    std::shared_ptr<ShowHideCallArgs> args;
    bool shows;
};

} // namespace Halvern::UI
