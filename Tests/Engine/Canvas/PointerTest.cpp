/*
 * Drives the canvas pointer with simulated mouse and touch input and compares the callbacks it
 * makes, and their order, with expected lists. The listening components write to one shared list
 * of strings, which the fixture clears before a test and Calls() empties at each look, so an
 * expectation covers just what happened since the last one. Simulated input takes effect when a
 * frame runs, hence the fixture's helpers change the input and then run one frame.
 * Pointer::ObjectAt is asked directly and needs no frame in between, even after objects were
 * moved, turned or switched off.
 */
#include "Engine/Canvas/Pointer.h"
#include "Engine/Canvas/CanvasGroup.h"
#include "Engine/Canvas/ClipMask.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Render/Camera.h"
#include "TestCanvas.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// Lies outside the fixture because the components write to it and hold no pointer to the running
// test.
std::vector<std::string> calls;

// Notes each call with the name of its object.
struct Listener : Component, IPointerDown, IPointerUp, IPointerClick, IPointerEnter, IPointerExit {
    void Note(const char* call) const { calls.push_back(Object().Name() + " " + call); }
    void OnPointerDown(PointerEvent&) override { Note("down"); }
    void OnPointerUp(PointerEvent&) override { Note("up"); }
    void OnPointerClick(PointerEvent&) override { Note("click"); }
    void OnPointerEnter(PointerEvent&) override { Note("enter"); }
    void OnPointerExit(PointerEvent&) override { Note("exit"); }
};

// Plays both parts, the thing that is dragged and the place it is dropped on. OnDrag moves the
// object without a note, so a drag adds just its beginning, the drop and its end to the list,
// however many frames it takes.
struct Dragged : Component, IBeginDrag, IDrag, IEndDrag, IDrop {
    void Note(const char* call) const { calls.push_back(Object().Name() + " " + call); }
    void OnBeginDrag(PointerEvent&) override { Note("begin"); }
    void OnDrag(PointerEvent& event) override { Object().SetPosition({event.position.x, event.position.y, 0}); }
    void OnEndDrag(PointerEvent&) override { Note("end"); }
    void OnDrop(PointerEvent& event) override { calls.push_back(event.dragged->Name() + " on " + Object().Name()); }
};

class PointerTest : public testing::Test {
protected:
    PointerTest()
    {
        calls.clear();
        // Members are made before this body runs, so the world and its canvas already exist here.
        Pointer::Open();
    }
    Picture& Add(const char* name, Rect place, SceneObject* parent = nullptr)
    {
        auto& picture = test.Add<Picture>(place, parent);
        picture.Object().SetName(name);
        return picture;
    }
    // Hands out the notes so far and leaves an empty list behind, so no call is counted in two
    // expectations.
    std::vector<std::string> Calls() { return std::exchange(calls, {}); }
    void MoveTo(Vector2 position)
    {
        Input::MoveMouse(position);
        test.world.RunFrames(1);
    }
    void Press()
    {
        Input::Press(MouseButton::Left);
        test.world.RunFrames(1);
    }
    void Release()
    {
        Input::Release(MouseButton::Left);
        test.world.RunFrames(1);
    }

    TestCanvas test;
};

using Names = std::vector<std::string>;

} // namespace

TEST_F(PointerTest, CallsTheNearestParentThatAnswers)
{
    auto& window = Add("Window", {100, 100, 300, 300});
    window.Object().AddComponent<Listener>();
    // Its place counts from the window's corner, so it covers 110 to 160 on the screen. It has no
    // listener: the pointer hits the icon, and the window above it in the tree gets the call.
    Add("Icon", {10, 10, 50, 50}, &window.Object());

    MoveTo({120, 120});
    EXPECT_EQ(Calls(), Names{"Window enter"});
    Press();
    EXPECT_EQ(Calls(), Names{"Window down"});
    MoveTo({350, 350}); // Off the icon, still on the window.
    Release();
    // A click needs press and release on the same listener, not on the same picture.
    EXPECT_EQ(Calls(), (Names{"Window up", "Window click"}));
    Press();
    MoveTo({50, 50});
    Release();
    // Whoever got the press also gets the release, even with the pointer outside, but then without
    // a click.
    EXPECT_EQ(Calls(), (Names{"Window down", "Window exit", "Window up"}));
}

TEST_F(PointerTest, FindsTheTopmostThatTakesIt)
{
    auto& low = Add("Low", {0, 0, 200, 200});
    auto& high = Add("High", {0, 0, 100, 100});
    EXPECT_EQ(Pointer::ObjectAt({50, 50}), &high.Object());
    EXPECT_EQ(Pointer::ObjectAt({150, 50}), &low.Object());
    EXPECT_EQ(Pointer::ObjectAt({250, 50}), nullptr);

    // The first sibling lies lowest, so Low now covers High.
    high.Object().SetSiblingIndex(0);
    EXPECT_EQ(Pointer::ObjectAt({50, 50}), &low.Object());
    low.blocksPointer = false;
    EXPECT_EQ(Pointer::ObjectAt({50, 50}), &high.Object());
    // Low still lets the pointer through, and the group now does the same for High, so nothing is
    // left to hit.
    high.Object().AddComponent<CanvasGroup>().blocksPointer = false;
    EXPECT_EQ(Pointer::ObjectAt({50, 50}), nullptr);
    low.blocksPointer = true;
    low.Object().SetActive(false);
    EXPECT_EQ(Pointer::ObjectAt({50, 50}), nullptr);

    low.Object().SetActive(true);
    low.Object().SetLocalEulerAngles({0, 0, 45});
    // Turned by 45 degrees about its centre (100, 100), the square reaches 141 pixels up and down.
    // (5, 5) was inside before and is outside now, while (100, 230) has come inside.
    EXPECT_EQ(Pointer::ObjectAt({5, 5}), nullptr);
    EXPECT_EQ(Pointer::ObjectAt({100, 230}), &low.Object());
    // A scale of zero leaves no area to hit, not even at the centre.
    low.Object().SetLocalScale({0, 0, 1});
    EXPECT_EQ(Pointer::ObjectAt({100, 100}), nullptr);

    auto& mask = test.Add<ClipMask>({300, 300, 100, 100});
    auto& wide = Add("Wide", {-50, -50, 200, 200}, &mask.Object());
    EXPECT_EQ(Pointer::ObjectAt({350, 350}), &wide.Object());
    // Wide reaches from 250 to 450, but the mask ends at 400 and cuts off its hits as well.
    EXPECT_EQ(Pointer::ObjectAt({410, 350}), nullptr);
    DestroyNow(&mask.Object());
    EXPECT_EQ(Pointer::ObjectAt({350, 350}), nullptr);
}

TEST_F(PointerTest, DragEndsThePressAndDropsOnWhatLiesBelow)
{
    auto& slot = Add("Slot", {300, 100, 100, 100});
    slot.Object().AddComponent<Dragged>();
    auto& item = Add("Item", {100, 100, 50, 50});
    item.Object().AddComponent<Dragged>();
    auto& button = Add("Button", {0, 0, 50, 50}, &item.Object());
    button.Object().AddComponent<Listener>();

    MoveTo({125, 125});
    Press();
    MoveTo({127, 125}); // A finger trembles.
    EXPECT_EQ(Calls(), (Names{"Button enter", "Button down"}));
    MoveTo({350, 150});
    // The drag takes the press away from the button, which gets its release without a click. The
    // drag itself goes to the nearest parent that takes one, the item.
    EXPECT_EQ(Calls(), (Names{"Button exit", "Button up", "Item begin"}));
    EXPECT_EQ(item.Object().Position(), (Vector3{350, 150, 0}));
    // The item has followed the pointer and would cover the slot. As the lowest sibling it leaves
    // the slot on top for the drop to find.
    item.Object().SetSiblingIndex(0);
    Release();
    // The drop comes before the end of the drag.
    EXPECT_EQ(Calls(), (Names{"Item on Slot", "Item end"}));
}

TEST_F(PointerTest, FingersPressOnTheirOwn)
{
    Add("Left", {0, 0, 100, 100}).Object().AddComponent<Listener>();
    Add("Right", {100, 0, 100, 100}).Object().AddComponent<Listener>();
    // Keeps the mouse off both pictures, so that all calls below come from the fingers.
    Input::MoveMouse({700, 500});
    Input::SetTouch(1, TouchPhase::Began, {50, 50});
    Input::SetTouch(2, TouchPhase::Began, {150, 50});
    test.world.RunFrames(1);
    EXPECT_TRUE(Pointer::IsOverInterface());
    EXPECT_EQ(Calls(), (Names{"Left enter", "Left down", "Right enter", "Right down"}));
    Input::SetTouch(2, TouchPhase::Ended, {150, 50});
    // A cancelled touch releases without a click, an ended one with it. The calls come in the
    // order of the fingers, though the second was changed first.
    Input::SetTouch(1, TouchPhase::Cancelled, {50, 50});
    test.world.RunFrames(1);
    EXPECT_EQ(Calls(), (Names{"Left up", "Left exit", "Right up", "Right click", "Right exit"}));
    test.world.RunFrames(1);
    EXPECT_FALSE(Pointer::IsOverInterface());
}

TEST_F(PointerTest, PressesCollidersThatNoCanvasCovers)
{
    SceneObject::Create("Camera").AddComponent<Camera>();
    auto& crate = SceneObject::Create("Crate");
    crate.SetPosition({0, 0, 5});
    crate.AddComponent<BoxCollider>();
    crate.AddComponent<Listener>();
    // The middle of the screen, where the camera at the origin sees the crate five units ahead.
    // The crate's listener would also note enter and exit, but the lists below hold neither.
    MoveTo({400, 300});
    Press();
    MoveTo({10, 10});
    Release();
    EXPECT_EQ(Calls(), (Names{"Crate down", "Crate up"}));
    MoveTo({400, 300});
    Press();
    Release();
    EXPECT_EQ(Calls(), (Names{"Crate down", "Crate up", "Crate click"}));
    // Covers the middle of the screen and has no listener, yet it keeps the press from the crate
    // behind it.
    Add("Window", {300, 200, 200, 200});
    Press();
    EXPECT_EQ(Calls(), Names{});
}
