/*
 * Drives the controls as a user would, through simulated mouse, keys and text, and checks their
 * state and the events they send. Input takes effect when a frame runs, so the fixture's helpers
 * queue an input and then step the world, and a click or key strike spans two frames. A key
 * pressed directly through Input stays down across later strikes, which is how the tests make
 * Shift and Control combinations. Typed text reaches the field being edited, so a test first
 * clicks the field or calls BeginEdit.
 */
#include "Engine/Canvas/CanvasGroup.h"
#include "Engine/Canvas/Controls/Button.h"
#include "Engine/Canvas/Controls/ScrollArea.h"
#include "Engine/Canvas/Controls/Slider.h"
#include "Engine/Canvas/Controls/TextField.h"
#include "Engine/Canvas/Controls/Toggle.h"
#include "Engine/Canvas/Controls/ToggleGroup.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Canvas/Pointer.h"
#include "TestCanvas.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// Holds the canvas and the event subscriptions of one test, with helpers that turn an input into
// whole frames.
class ControlsTest : public testing::Test {
protected:
    // A control with a picture that takes the pointer.
    template<class T>
    T& Add(Rect place)
    {
        // The control goes on the picture's own object, so the place given here is also the area
        // that can be clicked.
        auto& picture = test.Add<Picture>(place);
        return picture.Object().AddComponent<T>();
    }
    void Step() { test.world.RunFrames(1); }
    // Leaves the button down, so a test can drag or wait before it calls Release.
    void PressAt(Vector2 position)
    {
        Input::MoveMouse(position);
        Input::Press(MouseButton::Left);
        Step();
    }
    void Release()
    {
        Input::Release(MouseButton::Left);
        Step();
    }
    void Click(Vector2 position)
    {
        PressAt(position);
        Release();
    }
    // Press and release need a frame each, or the control would not see the key go down and up.
    // Keys that are already held stay held.
    void Strike(Key key)
    {
        Input::Press(key);
        Step();
        Input::Release(key);
        Step();
    }
    void Type(const char* text)
    {
        Input::Type(text);
        Step();
    }

    TestCanvas test;
    // Declared after the canvas and therefore destroyed before it, so handlers are dropped while
    // the canvas still exists.
    Subscriptions subscriptions;
};

} // namespace

TEST_F(ControlsTest, ButtonAnswersWhileItIsInteractable)
{
    auto& button = Add<Button>({0, 0, 100, 50});
    int clicks = 0;
    button.clicked.Subscribe(subscriptions, [&] { clicks++; });
    Click({50, 25});
    EXPECT_EQ(clicks, 1);
    Strike(Key::Return); // It is selected now.
    EXPECT_EQ(clicks, 2);

    auto& group = test.canvas.Object().AddComponent<CanvasGroup>();
    // A group above the button blocks the click but leaves the tint alone, while the button's own
    // flag further down does change it.
    group.isInteractable = false;
    Click({50, 25});
    EXPECT_EQ(clicks, 2);
    test.world.RunFrames(10);
    EXPECT_EQ(button.tinted->tint, Color()) << "It would flicker in every transition of its window.";
    group.isInteractable = true;
    button.isInteractable = false;
    // The tint moves over several frames, so it is compared after it has had time to arrive.
    test.world.RunFrames(10);
    EXPECT_EQ(button.tinted->tint, button.disabledTint);
    button.isInteractable = true;
    PressAt({50, 25});
    test.world.RunFrames(10);
    EXPECT_EQ(button.tinted->tint, button.pressedTint);
}

TEST_F(ControlsTest, OneToggleOfAGroupIsOn)
{
    auto& group = test.Add<ToggleGroup>({0, 0, 10, 10});
    auto& first = Add<Toggle>({0, 0, 100, 50});
    auto& second = Add<Toggle>({100, 0, 100, 50});
    std::string changes;
    for (Toggle* toggle : {&first, &second}) {
        // The toggle is off while its group is set, so that it joins the group when it is switched
        // on again.
        toggle->SetEnabled(false);
        toggle->group = group;
        toggle->SetEnabled(true);
        toggle->changed.Subscribe(subscriptions, [&changes, toggle, &first](bool isOn) {
            changes += toggle == &first ? "first" : "second";
            changes += isOn ? " on, " : " off, ";
        });
    }
    Step();
    // Nobody clicked yet: the group does not allow none, so it turned the first toggle on, and
    // that counts as a change.
    EXPECT_TRUE(first.IsOn());
    Click({150, 25});
    // The old toggle reports off before the new one reports on.
    EXPECT_EQ(changes, "first on, first off, second on, ");
    Click({150, 25}); // The last one stays on.
    EXPECT_EQ(group.Active(), &second);
    group.allowsNone = true;
    // Without notification the group still learns that none is on, but the recorded changes stay
    // as they were.
    second.SetOn(false, Notify::No);
    EXPECT_EQ(group.Active(), nullptr);
    EXPECT_EQ(changes, "first on, first off, second on, ");
}

TEST_F(ControlsTest, SliderFollowsThePointer)
{
    auto& slider = Add<Slider>({100, 0, 200, 20});
    slider.handle = test.Add<LayoutRect>({0, 0, 20, 20}, &slider.Object());
    // Puts the middle of the handle on its anchor, so that its position below is the slider's
    // value without an extra 10 units.
    slider.handle->SetAnchoredPosition({0, 0});
    slider.maximum = 10;
    slider.takesWholeNumbers = true;
    std::vector<float> values;
    slider.changed.Subscribe(subscriptions, [&](float value) { values.push_back(value); });
    // The slider runs from x 100 to 300 for values 0 to 10. A press at 200 gives 5, 262 gives 8.1
    // and rounds to 8, and 500 is held at 10 even though the pointer has left the slider.
    PressAt({200, 10});
    Input::MoveMouse({262, 10});
    Step();
    Input::MoveMouse({500, 100});
    Step();
    Release();
    EXPECT_EQ(values, (std::vector<float>{5, 8, 10}));
    EXPECT_NEAR(slider.handle->Object().Position().x, 300, 0.01f);
    slider.direction = SliderDirection::RightToLeft;
    // The value is held at 0, one change from 10, and setting 0 again tells nothing. That makes
    // four values, and from right to left 0 lies at x 300.
    slider.SetValue(-3);
    slider.SetValue(0);
    EXPECT_EQ(values.size(), 4u);
    EXPECT_NEAR(slider.handle->Object().Position().x, 300, 0.01f);
}

TEST_F(ControlsTest, TextFieldTakesWhatFitsItsKind)
{
    struct Case {
        TextKind kind;
        const char* typed;
        const char* text;
    };
    auto& field = Add<TextField>({0, 0, 200, 40});
    // What does not fit is dropped character by character while the rest goes in: a minus counts
    // at the start alone, and a second decimal point is skipped, so 1.2.5 becomes 1.25.
    for (const auto& [kind, typed, text] : {Case{TextKind::Any, "Grüß\tdich", "Grüßdich"},
             {TextKind::WholeNumber, "-1-2.5", "-125"}, {TextKind::Number, "1.2.5", "1.25"},
             {TextKind::LettersAndDigits, "a-ß_1", "aß1"}, {TextKind::Email, "a b@c.d!", "ab@c.d"}}) {
        field.kind = kind;
        field.SetText("");
        field.BeginEdit();
        Type(typed);
        EXPECT_EQ(field.Text(), text);
    }
    field.characterLimit = 3;
    field.kind = TextKind::Any;
    field.SetText("");
    // The field is still being edited since the loop. The limit counts characters, not bytes:
    // three umlauts take six bytes in UTF-8.
    Type("äöüß");
    EXPECT_EQ(field.Text(), "äöü");
}

TEST_F(ControlsTest, TextFieldTellsEachCharacterAndOneEnd)
{
    auto& field = Add<TextField>({0, 0, 200, 40});
    std::string told;
    field.changed.Subscribe(subscriptions, [&](const std::string& text) { told += text + " "; });
    field.ended.Subscribe(subscriptions, [&](const std::string& text) { told += "[" + text + "] "; });
    Type("x"); // Not yet.
    Click({100, 20});
    Type("a");
    Type("b");
    Strike(Key::Left);
    Type("c");
    Strike(Key::Backspace);
    Strike(Key::Return);
    Type("x");
    // Moving the caret tells nothing. The c lands between a and b, Backspace removes it again,
    // Return ends the edit once, and the last x finds no field.
    EXPECT_EQ(told, "a ab acb ab [ab] ");

    told.clear();
    Click({100, 20});
    Input::Press(Key::LeftControl);
    // Control is still down from the line above, so this selects the whole text and the typed word
    // replaces it.
    Strike(Key::A);
    Input::Release(Key::LeftControl);
    Step();
    Type("new");
    Strike(Key::Escape);
    // Escape brings back the text from before the edit, which is told as a change and then as the
    // end.
    EXPECT_EQ(told, "new ab [ab] ");
    Click({100, 20});
    Click({500, 500}); // Selects nothing.
    EXPECT_FALSE(field.IsEditing());
}

TEST_F(ControlsTest, TabGoesOneFieldOn)
{
    TextField* fields[] = {
        &Add<TextField>({0, 0, 200, 40}), &Add<TextField>({0, 50, 200, 40}), &Add<TextField>({0, 100, 200, 40})};
    // The fields form a ring, the third leading back to the first, so the fourth letter lands
    // behind the a.
    for (int i = 0; i < 3; i++)
        fields[i]->next = fields[(i + 1) % 3];
    Click({100, 20});
    for (const char* letter : {"a", "b", "c", "d"}) {
        Type(letter);
        Strike(Key::Tab);
    }
    EXPECT_EQ(fields[0]->Text() + "," + fields[1]->Text() + "," + fields[2]->Text(), "ad,b,c");
}

TEST_F(ControlsTest, TextFieldCopiesAndPastes)
{
    auto& field = Add<TextField>({0, 0, 200, 40});
    field.SetText("äb");
    Click({100, 20});
    Input::Press(Key::LeftShift);
    Strike(Key::End);
    Input::Release(Key::LeftShift);
    // Control stays down to the end of the test, for the cut, both pastes and the typed digit.
    Input::Press(Key::LeftControl);
    Strike(Key::X);
    EXPECT_EQ(field.Text(), "");
    Strike(Key::V);
    Strike(Key::V);
    Type("9"); // The system calls Ctrl+9 a text, too.
    EXPECT_EQ(field.Text(), "äbäb");
}

TEST_F(ControlsTest, CaretStandsWhereItWasClicked)
{
    auto& label = test.Add<Label>({0, 0, 400, 40});
    auto& field = label.Object().AddComponent<TextField>();
    label.alignment = Alignment::MiddleLeft;
    field.Object().SetActive(false);
    // The label sits on the same object as the field. The clone's field has to point to the
    // clone's label, or the caret would be measured on the inactive original.
    field.label = label;
    auto& other = Clone(field.Object(), {.parent = &test.canvas.Object()});
    other.SetActive(true);
    auto& copy = *other.GetComponent<TextField>();
    copy.SetText("Wider");
    Step();
    const Rect place = copy.label->CaretAt(2);
    // One unit to the right of the gap behind the second letter, turned from label to world
    // coordinates, is nearest to that gap. The dash therefore goes between Wi and der.
    const Vector3 point = copy.label->Object().ToWorld({place.x + 1, place.Center().y, 0});
    Click({point.x, point.y});
    Type("-");
    EXPECT_EQ(copy.Text(), "Wi-der");
    EXPECT_GT(copy.label->CaretAt(3).x, copy.label->CaretAt(2).x);
}

TEST_F(ControlsTest, ScrollAreaStaysInsideItsContent)
{
    auto& area = Add<ScrollArea>({100, 100, 200, 200});
    auto& content = test.Add<LayoutRect>({}, &area.Object());
    content.SetAnchors({0, 1}, {1, 1});
    content.SetPivot({0.5f, 1});
    // The content hangs from the top edge at 300 and is 500 high, so it starts at y -200. Position
    // 1 is the top of the scroll range.
    content.SetOffsets({0, -500}, {0, 0});
    area.content = content;
    Step();
    EXPECT_FLOAT_EQ(area.Position().y, 1);
    PressAt({200, 150});
    Input::MoveMouse({200, 180});
    Step();
    // The content follows the pointer unit by unit: 30 up from -200 is -170.
    EXPECT_PLACE(content, 100, -170, 200, 500);
    test.world.RunFrames(50); // A finger that rests does not throw.
    Release();
    test.world.RunFrames(20);
    EXPECT_PLACE(content, 100, -170, 200, 500);

    // This time the pointer is released right after moving 40. The drag alone would end at -130,
    // and the remaining speed carries the content further.
    PressAt({200, 150});
    Input::MoveMouse({200, 190});
    Step();
    Release();
    test.world.RunFrames(200);
    EXPECT_GT(PlaceOf(content).y, -130);
    area.SetPosition({0, 0});
    // At position 0 the lower edges meet at y 100. The wheel turn below asks for more and must not
    // move it past that.
    EXPECT_PLACE(content, 100, 100, 200, 500);
    Input::TurnWheel({0, -100});
    Step();
    EXPECT_PLACE(content, 100, 100, 200, 500);
}

TEST_F(ControlsTest, ASwitchedOffPointerCancelsItsPressAndClicksNothing)
{
    int clicks = 0;
    Add<Button>({0, 0, 100, 50}).clicked.Subscribe(subscriptions, [&] { clicks++; });
    PressAt({50, 25});
    // Switched off between press and release, so the pending press must not turn into a click. The
    // Return key is ignored as well.
    Pointer::SetEnabled(false);
    Release();
    Click({50, 25});
    Strike(Key::Return);
    EXPECT_EQ(clicks, 0);
    Pointer::SetEnabled(true);
    Click({50, 25});
    EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, OfTwoTogglesThatAreAuthoredOnOneStaysOn)
{
    auto& first = Add<Toggle>({0, 0, 50, 50});
    first.Object().SetActive(false);
    first.group = test.canvas.Object().AddComponent<ToggleGroup>();
    // Both toggles are on before either is active, because the clone copies the state. The
    // conflict is settled on activation: the first one awake keeps its state and the second gives
    // way.
    first.SetOn(true);
    SceneObject& second = Clone(first.Object(), {.parent = &test.canvas.Object()});
    first.Object().SetActive(true);
    second.SetActive(true);
    EXPECT_TRUE(first.IsOn());
    EXPECT_FALSE(second.GetComponent<Toggle>()->IsOn());
}

TEST_F(ControlsTest, TextFieldFollowsItsCaretKeepsWhatItCannotReplaceAndEndsWithItsWindow)
{
    SceneObject& object = test.Add<Picture>({0, 0, 200, 50}).Object();
    object.SetActive(false);
    auto& field = object.AddComponent<TextField>();
    field.label = test.Add<Label>({0, 0, 200, 50}, &object);
    field.label->alignment = Alignment::MiddleLeft;
    field.kind = TextKind::Email;
    object.SetActive(true);
    Click({50, 25});
    const std::string address = "somebody.with.a.long.name@example.org";
    Type(address.c_str());
    // The text is wider than the label, so it slides left until the caret behind the last letter
    // stands at the right edge, x 200.
    EXPECT_NEAR(field.label->Object().ToWorld({field.label->CaretAt(address.size()).x, 0, 0}).x, 200, 0.1f);
    // Cloned in the middle of an edit, the label must still have a single child, not a second one
    // beside the copied one.
    EXPECT_EQ(Clone(object).GetComponentInChildren<Label>()->Object().ChildCount(), 1);

    Input::Press(Key::LeftShift);
    Strike(Key::Home);
    EXPECT_PLACE(*field.label->Object().GetComponent<LayoutRect>(), 0, 0, 200, 50);
    // The whole address is selected, but a space is not allowed in this kind. The selection may be
    // deleted only when something can take its place.
    Type(" ");
    EXPECT_EQ(field.Text(), address);

    // Switching off a group above the field ends the edit and keeps the text.
    test.canvas.Object().AddComponent<CanvasGroup>().isInteractable = false;
    Type("x");
    EXPECT_FALSE(field.IsEditing());
    EXPECT_EQ(field.Text(), address);
}

TEST_F(ControlsTest, CaretWalksThroughManyLines)
{
    SceneObject& object = test.Add<Picture>({0, 0, 400, 300}).Object();
    object.SetActive(false);
    auto& field = object.AddComponent<TextField>();
    field.label = test.Add<Label>({0, 0, 400, 300}, &object);
    field.label->alignment = Alignment::UpperLeft;
    field.hasManyLines = true;
    object.SetActive(true);
    struct Case {
        std::vector<Key> keys;
        const char* text;
    };
    // The typed bar marks where the caret stands. Each case begins on the last line. Up from the
    // first line goes to the start of the text, and Down from the last line goes to its end.
    for (const auto& [keys, text] : {Case{{Key::Home}, "first\nsecond line\n\n|last"},
             {{Key::Up}, "first\nsecond line\n|\nlast"}, {{Key::Up, Key::Up, Key::End}, "first\nsecond line|\n\nlast"},
             {{Key::Up, Key::Up, Key::Up, Key::Up}, "|first\nsecond line\n\nlast"},
             {{Key::Home, Key::Down}, "first\nsecond line\n\nlast|"}}) {
        field.SetText("first\nsecond line\n\nlast");
        field.BeginEdit();
        Step();
        for (const Key key : keys)
            Strike(key);
        Type("|");
        EXPECT_EQ(field.Text(), text);
    }
}
