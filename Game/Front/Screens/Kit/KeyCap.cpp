/*
 * Prints a key's name on a cap, sizes the cap to it, and turns a press of the key into a press of
 * the parent button. Every cap watches the keyboard by itself, so on a press each asks Topmost
 * whether it is the one to act. A frame number shared through the world's room lets only one cap
 * act per frame. IsOffered uses the same search for controls that read their keys themselves.
 */
#include "Game/Front/Screens/Kit/KeyCap.h"

#include "Engine/Canvas/CanvasGroup.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/KeyNames.h"
#include "Game/Base/TakesKeys.h"
#include "Game/Front/Screens/Kit/UIButton.h"
#include "UI/Controls/Label.h"

#include <algorithm>
#include <limits>
#include <ranges>
#include <utility>

namespace {

constexpr float SideRoom = 18; // Beside the name, both sides together.

struct Statics {
    int takenInFrame = -1;
};

} // namespace

// The keyboard and the language may change while it shows.
void KeyCap::Print()
{
    if (!label || key == Key::None)
        return;
    const std::string name = NameOf(key);
    // Measuring and resizing are done only when the name has changed.
    if (std::exchange(printed, name) == name)
        return;
    label->SetTextDirectly(name);
    LayoutRect& rect = *Object().GetComponent<LayoutRect>();
    const float width = Engine::TextBlock().SizeOf(name, *label, std::numeric_limits<float>::max()).x;
    // Never narrower than it is high: at a height of 40, a name 12 wide gives 40, as 12 + 18 is
    // less, and a name 60 wide gives 78.
    rect.SetSize({std::max(rect.Size().y, width + SideRoom), rect.Size().y});
}

bool KeyCap::IsOffered(Key key)
{
    return Topmost(key) != nullptr;
}

KeyCap* KeyCap::Topmost(Key key)
{
    const std::vector<KeyCap*> all = Scenes::FindAll<KeyCap>();
    // Searched from the end, so the last usable cap in the list wins.
    for (KeyCap* cap : all | std::views::reverse) {
        if (cap->key == key && cap->IsUsable())
            return cap;
    }
    return nullptr;
}

bool KeyCap::IsUsable() const
{
    const SceneObject& control = *Object().Parent();
    const auto* owner = control.GetComponentInParents<TakesKeys>();
    if (!IsEnabled() || !Engine::Pointer::IsEnabled() || !TakesKeys::Reach(owner ? owner->taker : KeyTaker::Window))
        return false;
    const auto* button = control.GetComponent<UIButton>();
    // A UIButton answers for itself; for other controls the canvas groups decide.
    if (button ? !button->IsInteractable() : !Engine::CanvasGroup::IsInteractable(control))
        return false;
    // Only the middle of the control is probed, so one that is covered just at its edge still
    // counts as usable.
    const Vector2 middle = control.GetComponent<LayoutRect>()->Rectangle().Center();
    const Vector3 onScreen = control.ToWorld({middle.x, middle.y, 0});
    const SceneObject* onTop = Engine::Pointer::ObjectAt({onScreen.x, onScreen.y});
    // What takes no keys, as the phone, does not keep them from the controls that it happens to lie over.
    return onTop && (onTop->IsBelow(control) || !onTop->GetComponentInParents<TakesKeys>());
}

void KeyCap::ShowUnlessTouched()
{
    const bool wasShown = std::exchange(isShown, !PlaysByTouch());
    if (wasShown == isShown)
        return;
    // Only the picture and the label go off, not this object, so OnUpdate keeps running and can
    // bring them back.
    if (auto* picture = Object().GetComponent<Picture>())
        picture->SetEnabled(isShown);
    if (label)
        label->Object().SetActive(isShown);
}

void KeyCap::OnUpdate()
{
    Print();
    ShowUnlessTouched();
    if (key == Key::None || !Input::WasPressed(key))
        return;
    // What the press brings up must not get the same press.
    int& takenInFrame = World::Current().Room<Statics>().takenInFrame;
    auto* button = Object().Parent()->GetComponent<UIButton>();
    // The frame is compared whatever the key, so two keys pressed together press one button. Under
    // a parent without a UIButton, the cap only shows its key.
    if (!button || takenInFrame == Clock::FrameCount() || Topmost(key) != this)
        return;
    takenInFrame = Clock::FrameCount();
    button->PressByKey();
}

void DescribeKeyCap(Engine::Types& types)
{
    types.Add<KeyCap>("KeyCap").Base<Component>().Field("key", &KeyCap::key).Field("label", &KeyCap::label);
}
