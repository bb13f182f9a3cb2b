/*
 * Lets a slot's content be dragged to another slot, shown by a copy of a template that follows the
 * pointer. The slot where the drag began owns the copy; the slot under the pointer gets OnDrop and
 * marks the source through draggedToSlot. OnDrop must come before OnEndDrag, which removes the
 * copy, as a drop without one is ignored. No content is moved here: two events, shared by the
 * slots of a world, report the slot numbers to their listeners.
 */
#include "Game/Front/Multiplayer/Widgets/UIUtils/UIDragAndDrop.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Widgets/UIUtils/ShowOnTop.h"

#include <charconv>
#include <utility>

namespace SaltmireStudio::UIUtils {

namespace {

struct Statics {
    Event<int> dragAndClear;
    Event<int, int> dragAndDrop;
};

} // namespace

Event<int>& UIDragAndDrop::OnDragAndClearAction()
{
    return World::Current().Room<Statics>().dragAndClear;
}

Event<int, int>& UIDragAndDrop::OnDragAndDropAction()
{
    return World::Current().Room<Statics>().dragAndDrop;
}

void UIDragAndDrop::OnWake()
{
    _uIButton = Object().GetComponent<Engine::Button>();
}

void UIDragAndDrop::OnDisabled()
{
    // Ends a running drag without an event; a later OnEndDrag finds no copy and returns.
    LetGo();
}

void UIDragAndDrop::OnBeginDrag(PointerEvent& event)
{
    // A copy that is still there blocks a second drag, so none is left behind.
    if (!draggable || event.button != _button || _currentGO)
        return;
    _currentGO = ShowOnTop(*dragTemplate, Object());
    if (auto* picture = icon ? _currentGO->GetComponentInChildren<Picture>() : nullptr) {
        picture->texture = icon->texture;
        picture->color = icon->color;
    }
    if (_uIButton)
        _uIButton->isInteractable = false;
}

void UIDragAndDrop::OnDrag(PointerEvent& event)
{
    if (_currentGO && event.button == _button)
        _currentGO->SetPosition({event.position.x, event.position.y, 0});
}

void UIDragAndDrop::OnEndDrag(PointerEvent& event)
{
    if (!_currentGO || event.button != _button)
        return;
    // Worked out before LetGo, which clears draggedToSlot. Letting go over some other part of the
    // interface neither clears nor moves anything.
    const bool isThrownAway = draggable && !draggedToSlot && !Engine::Pointer::ObjectAt(event.position);
    LetGo();
    if (isThrownAway)
        OnDragAndClearAction().Raise(Number());
}

void UIDragAndDrop::OnDrop(PointerEvent& event)
{
    auto* source = event.button == _button && event.dragged ? event.dragged->GetComponent<UIDragAndDrop>() : nullptr;
    if (!source || !source->draggable || !source->_currentGO)
        return;
    // Set even when the slot is dropped on itself, so that this does not count as thrown away; it
    // raises no event either.
    source->draggedToSlot = true;
    if (source != this)
        OnDragAndDropAction().Raise(source->Number(), Number());
}

int UIDragAndDrop::Number() const
{
    const std::string& name = Object().Name();
    int number = -1;
    const char* end = name.data() + name.size();
    // The whole name must be digits, with an optional minus: "12" gives 12, "12a" gives -1. An
    // empty name or a number too large for an int leaves the -1 from above.
    return std::from_chars(name.data(), end, number).ptr == end ? number : -1;
}

void UIDragAndDrop::LetGo()
{
    if (!_currentGO)
        return;
    // The field is emptied before the copy is destroyed, so a LetGo that comes in meanwhile
    // returns at once.
    Engine::Destroy(std::exchange(_currentGO, nullptr).Get());
    draggedToSlot = false;
    if (_uIButton)
        _uIButton->isInteractable = true;
}

} // namespace SaltmireStudio::UIUtils

void DescribeUIDragAndDrop(Engine::Types& types)
{
    using SaltmireStudio::UIUtils::UIDragAndDrop;
    types.Add<UIDragAndDrop>("SaltmireStudio.UIUtils.UIDragAndDrop")
        .Base<Component>()
        .Field("_button", &UIDragAndDrop::_button)
        .Field("dragTemplate", &UIDragAndDrop::dragTemplate)
        .Field("icon", &UIDragAndDrop::icon)
        .Field("draggable", &UIDragAndDrop::draggable);
}
