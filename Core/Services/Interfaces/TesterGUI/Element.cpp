/*
 * Keeps the tree of elements and runs its timed callbacks. A new element waits among its maker's
 * spares until Add moves it into the children of its new holder; holder and isPlaced tell Release
 * where to look, so they must change together with the lists. RunSchedules walks down through
 * children alone, so a spare's callbacks rest until it is added.
 */
#include "Core/Services/Interfaces/TesterGUI/Element.h"

#include "Engine/Base/PlainLog.h"

#include <stdexcept>

namespace Halvern::TesterGUI {

void Element::SetStyle(const std::string& styleClass, bool isOn)
{
    // Erasing first keeps a class from being listed twice; switching on one that is already there
    // moves it to the end.
    std::erase(styleClasses, styleClass);
    if (isOn)
        styleClasses.push_back(styleClass);
}

Element* Element::Find(const std::string& wantedName)
{
    if (name == wantedName)
        return this;
    for (const auto& child : children) {
        if (Element* found = child->Find(wantedName))
            return found;
    }
    return nullptr;
}

void Element::Add(Element& element, std::size_t index)
{
    // Starts at this element itself; a loop of owners would otherwise cut the branch off from the
    // tree.
    for (const Element* above = this; above; above = above->holder) {
        if (above == &element)
            throw std::invalid_argument("An element cannot hold itself");
    }
    if (!element.holder)
        throw std::invalid_argument("Only an element that another one has made can be added");
    // Released before the index is applied, so the index counts without the element: with A, B, C,
    // adding A at 2 gives B, C, A.
    auto owned = element.holder->Release(element);
    owned->holder = this;
    owned->isPlaced = true;
    // The default index of -1 turns into the largest std::size_t, which the minimum brings down to
    // the end.
    children.insert(children.begin() + std::min(index, children.size()), std::move(owned));
}

void Element::Remove(Element& child)
{
    // Dropping the released pointer destroys the child. A spare has no Parent() and stays.
    if (child.Parent() == this)
        Release(child);
}

void Element::Clear()
{
    // Apart, since the end of a child may call back.
    const auto ended = std::exchange(children, {});
}

void Element::ExecuteEvery(std::function<void()> callback, int intervalMs)
{
    schedules.push_back(std::make_shared<Schedule>(std::move(callback), intervalMs / 1000.0));
}

void Element::RunSchedules(double now)
{
    // A callback may change everything that hangs here, and end this very element.
    const Engine::Ref<Element> self(this);
    // Runs over a copy, since a callback may add schedules; the shared pointers also keep the
    // running callback alive if its element ends.
    for (const auto& schedule : std::vector(schedules)) {
        if (schedule->next > now)
            continue;
        // Counted from now, so missed runs are not made up: with an interval of 1, a run at 10.7
        // is followed by one at 11.7. Set before the call, so that a callback that throws also
        // waits for its next turn.
        schedule->next = now + schedule->interval;
        try {
            schedule->callback();
        } catch (...) {
            Engine::PlainLog::CurrentException("a page of the console");
        }
        if (!self)
            return;
    }
    // Refs, because the callbacks of one child may end its siblings. Children added meanwhile wait
    // for the next call.
    std::vector<Engine::Ref<Element>> present;
    for (const auto& child : children)
        present.emplace_back(*child);
    for (const auto& child : present) {
        if (child)
            child->RunSchedules(now);
    }
}

void Element::Hold(std::unique_ptr<Element> element)
{
    element->holder = this;
    spares.push_back(std::move(element));
}

std::unique_ptr<Element> Element::Release(Element& element)
{
    // Must be called on the element's own holder, as the search result is used unchecked.
    auto& place = element.isPlaced ? children : spares;
    const auto found =
        std::find_if(place.begin(), place.end(), [&](const auto& each) { return each.get() == &element; });
    auto released = std::move(*found);
    place.erase(found);
    return released;
}

// The header is made but not added here, so it ends with the foldout without being among its
// Children().
Foldout::Foldout(std::string title, bool isOpen)
    : ValueElement(std::move(title), isOpen)
    , header(Make<Element>())
{
    header.isRow = true;
}

void Slider::SetRange(float low, float high)
{
    lowValue = low;
    highValue = high;
    // Sends the old value through Fit with the new bounds: 8 becomes 5 in a range from 0 to 5, and
    // Changed() is raised only if the value moves.
    SetValue(Value());
}

} // namespace Halvern::TesterGUI
