/*
 * Reads the mouse, the touches and the return and escape keys whenever the world's Reading fires,
 * and calls the components that answer. A search over the canvases, topmost first, finds the
 * target; where none is hit, a ray into the world may find one for presses. Hover compares the
 * target's chain of parents with the last one, while Press keeps the objects of one button or
 * finger from its begin to its end. One PointerRoom for each world holds these states and the
 * selection, and the static methods of Pointer work on it.
 */
#include "Engine/Canvas/Pointer.h"

#include "Engine/Base/Clock.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/CanvasRoom.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Render/Camera.h"

#include <algorithm>
#include <array>
#include <map>
#include <vector>

namespace Engine {
namespace {

// How far a finger trembles, in inches.
constexpr float Tremble = 0.06f;

template<class Answer>
bool Answers(const SceneObject& object)
{
    // A disabled component does not count, so a search passes on to the parents of an object whose
    // only answering component is switched off.
    return std::ranges::any_of(object.Components(), [](const auto& component) {
        return component->IsActiveAndEnabled() && dynamic_cast<Answer*>(component.get());
    });
}

template<class Answer>
SceneObject* FindAnswering(SceneObject* object)
{
    // The object itself comes first, then its parents; null goes in and comes out without harm, so
    // callers need no check of the target.
    while (object && !Answers<Answer>(*object))
        object = object->Parent();
    return object;
}

// Any call may add or remove components.
template<class Answer, class... Args>
void Tell(SceneObject* object, void (Answer::*call)(Args...), std::type_identity_t<Args>... args)
{
    // A null object hears nothing. The size is read again on each pass because a call can change
    // the list.
    for (std::size_t i = 0; object && i < object->Components().size(); i++) {
        Component& component = *object->Components()[i];
        if (!component.IsActiveAndEnabled())
            continue;
        if (auto* answering = dynamic_cast<Answer*>(&component))
            World::Guard(&component, "a pointer call", [&] { (answering->*call)(args...); });
    }
}

SceneObject* TopmostAt(Vector2 screenPoint, bool isWithinReach)
{
    // Sorted from the bottom up, so the walk goes backwards and the first hit is the topmost.
    const std::vector<Ref<Canvas>> canvases = CanvasRoom::Current().Sorted();
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
        if (!*canvas || !(*canvas)->IsActiveAndEnabled())
            continue;
        if (SceneObject* found = (*canvas)->ObjectAt(screenPoint, isWithinReach))
            return found;
    }
    return nullptr;
}

SceneObject* ObjectInWorldAt(Vector2 screenPoint)
{
    const std::vector<Camera*> cameras = Camera::All();
    for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
        // The last camera is asked first, and its hit wins even if another camera has a nearer
        // one. Its own far distance and layers limit the ray.
        const Ray ray = (*camera)->ScreenRay(screenPoint);
        if (const auto hit = Physics::Raycast(ray.origin, ray.direction, (*camera)->farDistance, (*camera)->layers))
            return hit->object;
    }
    return nullptr;
}

// One button or finger.
class Press {
public:
    void Begin(const PointerEvent& from)
    {
        event = from;
        event.pressPosition = event.position;
        event.pressTime = Clock::RealTime();
        isHeld = true;
        isDragging = false;
        SceneObject* target = event.target.Get();
        pressed = FindAnswering<IPointerDown>(target);
        clickable = FindAnswering<IPointerClick>(target);
        draggable = FindAnswering<IDrag>(target);
        // With nobody to hear the press, an object that only answers the release is kept for
        // Release. The OnPointerDown below then reaches no one.
        if (!pressed)
            pressed = FindAnswering<IPointerUp>(target);
        // A press on something without ISelection finds null here and so clears the selection,
        // before OnPointerDown is called.
        Pointer::Select(FindAnswering<ISelection>(target));
        Tell(pressed.Get(), &IPointerDown::OnPointerDown, event);
    }

    void Move(const PointerEvent& now)
    {
        // Updated even when no drag follows, since End needs the latest target for the click and
        // the drop.
        event.position = now.position;
        event.movement = now.movement;
        event.target = now.target;
        if (!draggable || event.movement == Vector2())
            return;
        if (!isDragging) {
            // The handler of the press may have cleared usesThreshold in this same event; a
            // threshold of 0 lets the first movement through.
            const float threshold = event.usesThreshold ? Pointer::DragThreshold() : 0;
            if (Distance(event.position, event.pressPosition) < threshold)
                return;
            isDragging = true;
            event.dragged = draggable;
            // In a scrolling list, a pressed button gets its OnPointerUp now and loses its click,
            // and the list takes over. If one object is both, it keeps its press and may still be
            // clicked after the drag.
            if (pressed != draggable)
                Release();
            if (clickable != draggable)
                clickable = nullptr;
            Tell(draggable.Get(), &IBeginDrag::OnBeginDrag, event);
        }
        Tell(draggable.Get(), &IDrag::OnDrag, event);
    }

    void End(bool isCancelled)
    {
        isHeld = false;
        Release();
        SceneObject* target = event.target.Get();
        // The order is up, click, drop, end of drag. The click needs the same answering object
        // under the pointer as at the press, though the target itself may be another child of it.
        if (!isCancelled && clickable && FindAnswering<IPointerClick>(target) == clickable.Get())
            Tell(clickable.Get(), &IPointerClick::OnPointerClick, event);
        if (!isDragging)
            return;
        if (!isCancelled)
            Tell(FindAnswering<IDrop>(target), &IDrop::OnDrop, event);
        Tell(draggable.Get(), &IEndDrag::OnEndDrag, event);
    }

    bool IsHeld() const { return isHeld; }

private:
    void Release()
    {
        Tell(pressed.Get(), &IPointerUp::OnPointerUp, event);
        // Forgotten once told, so End does not send a second OnPointerUp after a drag has taken
        // over.
        pressed = nullptr;
    }

    PointerEvent event;
    Ref<SceneObject> pressed;
    Ref<SceneObject> clickable;
    Ref<SceneObject> draggable;
    bool isHeld = false;
    bool isDragging = false;
};

// What the mouse or a finger is over, with all parents.
class Hover {
public:
    void Update(PointerEvent event)
    {
        std::vector<Ref<SceneObject>> now;
        for (SceneObject* object = event.target.Get(); object; object = object->Parent())
            now.emplace_back(object);
        // Moving from one child to another of the same parent sends an exit to the first and an
        // enter to the second; the parent is in both lists and hears nothing. Exits go before
        // enters, each from the inside out.
        const auto before = std::exchange(entered, now);
        for (const auto& object : before) {
            if (std::ranges::find(now, object) == now.end())
                Tell(object.Get(), &IPointerExit::OnPointerExit, event);
        }
        for (const auto& object : now) {
            if (std::ranges::find(before, object) == before.end())
                Tell(object.Get(), &IPointerEnter::OnPointerEnter, event);
        }
    }

private:
    std::vector<Ref<SceneObject>> entered;
};

class PointerRoom {
public:
    PointerRoom()
    {
        Input::Open(); // The devices are read first.
        reading = World::Current().Reading.Subscribe([this] { Read(); });
    }
    static PointerRoom& Current() { return World::Current().Room<PointerRoom>(); }

    Ref<SceneObject> selected;
    bool isEnabled = true;

private:
    struct Finger {
        Press press;
        Hover hover;
    };

    void Read()
    {
        // Runs even when switched off, because it cancels held buttons and sends the last exits.
        ReadMouse();
        if (!isEnabled)
            return LiftFingers();
        // A copy, so the loop holds even if the list of touches changes during the calls.
        for (const Touch& touch : std::vector(Input::Touches()))
            ReadTouch(touch);
        // Only components on the selected object itself hear the keys; its parents are not
        // searched.
        if (Input::WasPressed(Key::Return))
            Tell(selected.Get(), &ISubmit::OnSubmit);
        if (Input::WasPressed(Key::Escape))
            Tell(selected.Get(), &ICancel::OnCancel);
    }

    void LiftFingers()
    {
        // The map is emptied before the calls. The event without a target then makes each hover
        // leave all it had entered.
        for (auto& [id, finger] : std::exchange(fingers, {})) {
            if (finger.press.IsHeld())
                finger.press.End(true);
            finger.hover.Update({.id = id});
        }
    }

    void ReadMouse()
    {
        PointerEvent event;
        const bool isAway = !isEnabled || Input::IsMouseCaptured();
        event.position = Input::MousePosition();
        event.movement = event.position - mousePosition;
        event.wheel = Input::Wheel();
        mousePosition = event.position;
        event.target = isAway ? nullptr : Pointer::ObjectAt(event.position);
        // On the first frame away this runs once more with no target, to send the exits; after
        // that it rests.
        if (!isAway || mouseWasThere)
            mouse.Update(event);
        mouseWasThere = !isAway;
        if (event.wheel != Vector2())
            Tell(FindAnswering<IScroll>(event.target.Get()), &IScroll::OnScroll, event);

        for (std::size_t i = 0; i < buttons.size(); i++) {
            Press& press = buttons[i];
            event.button = static_cast<MouseButton>(i);
            const bool begins = Input::WasPressed(event.button) && !press.IsHeld() && !isAway;
            // Cast only for a button that begins or is held, and after hover and wheel, which
            // therefore reach canvases only.
            if (!event.target && (begins || press.IsHeld()) && !isAway)
                event.target = ObjectInWorldAt(event.position);
            if (begins)
                press.Begin(event);
            else if (press.IsHeld())
                press.Move(event);
            // A button pressed and let go within one frame begins above and ends here, so its
            // click is not lost.
            if (press.IsHeld() && (isAway || !Input::IsHeld(event.button)))
                press.End(isAway);
        }
    }

    void ReadTouch(const Touch& touch)
    {
        PointerEvent event;
        event.id = touch.id;
        event.position = touch.position;
        event.movement = touch.movement;
        event.target = Pointer::ObjectAt(touch);
        Finger& finger = fingers[touch.id];
        finger.hover.Update(event);
        if (!event.target)
            event.target = ObjectInWorldAt(touch.position);
        // A finger whose beginning was missed while the pointer was off only hovers; its press is
        // never held.
        if (touch.phase == TouchPhase::Began)
            finger.press.Begin(event);
        else if (finger.press.IsHeld())
            finger.press.Move(event);
        if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled)
            return;
        if (finger.press.IsHeld())
            finger.press.End(touch.phase == TouchPhase::Cancelled);
        // A lifted finger is over nothing, so what it had entered gets its exit before the finger
        // is forgotten.
        event.target = nullptr;
        finger.hover.Update(event);
        fingers.erase(touch.id);
    }

    std::array<Press, 3> buttons; // Of the mouse.
    Hover mouse;
    Vector2 mousePosition;
    bool mouseWasThere = false;
    std::map<int, Finger> fingers;
    Subscription reading;
};

} // namespace

void Pointer::Open()
{
    PointerRoom::Current();
}

bool Pointer::IsEnabled()
{
    return PointerRoom::Current().isEnabled;
}

void Pointer::SetEnabled(bool enabled)
{
    // Only sets the flag; held presses are cancelled at the next Read.
    PointerRoom::Current().isEnabled = enabled;
}

SceneObject* Pointer::ObjectAt(Vector2 screenPoint)
{
    return TopmostAt(screenPoint, false);
}

SceneObject* Pointer::ObjectAt(const Touch& touch)
{
    SceneObject* object = ObjectAt(touch.position);
    // An exact hit on any canvas wins over one that merely lies within reach, even on a canvas
    // above it.
    return object ? object : TopmostAt(touch.position, true);
}

bool Pointer::IsOverInterface()
{
    return (!Input::IsMouseCaptured() && ObjectAt(Input::MousePosition()))
        || std::ranges::any_of(Input::Touches(), [](const Touch& touch) { return ObjectAt(touch) != nullptr; });
}

float Pointer::DragThreshold()
{
    // At 160 dots per inch this is 0.06 * 160 = 9.6 pixels: a slip of 9 is still a press, one of
    // 10 a drag.
    return Tremble * Display::Screen().dotsPerInch;
}

SceneObject* Pointer::Selected()
{
    return PointerRoom::Current().selected.Get();
}

void Pointer::Select(SceneObject* object)
{
    Ref<SceneObject>& selected = PointerRoom::Current().selected;
    const Ref<SceneObject> before = selected;
    if (before == object)
        return;
    // Set before the calls, so Selected() already gives the new object inside OnDeselected.
    selected = object;
    Tell(before.Get(), &ISelection::OnDeselected);
    Tell(selected.Get(), &ISelection::OnSelected);
}

} // namespace Engine
