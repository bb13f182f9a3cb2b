/*
 * Drives buttons, toggles, sliders and input fields from code and checks which events fire, in
 * what order, and when none do. Events append words to one string, so a single comparison covers
 * order, count and silence. A second test sends clicks to a button inside a window that has lost
 * focus and watches both the focus and the click tracking.
 */
#include "../Windows/WindowWorld.h"
#include "Engine/Names.h"
#include "UI/Controls/Button.h"
#include "UI/Controls/InputField.h"
#include "UI/Controls/Slider.h"
#include "UI/Controls/Toggle.h"
#include "UI/Windows/FreeWindow.h"

#include <gtest/gtest.h>

namespace UI = Halvern::UI;

TEST(Controls, TellTheScenesListenersFirstThenTheirOwn)
{
    TestWorld world;
    Engine::Subscriptions all;
    std::string heard;
    // Takes arguments of whatever kind and number, so one note fits events with and without a
    // value.
    const auto note = [&](const char* word) { return [&heard, word](auto&&...) { heard += word; }; };

    auto& button = SceneObject::Create("Button").AddComponent<UI::Button>();
    // Subscribed in the opposite order to the expected words, so the result can't come from
    // subscription order.
    button.Click.Subscribe(all, note("Click "));
    button.clicked.Subscribe(all, note("clicked "));
    button.Press();
    button.isInteractable = false;
    button.Press();
    EXPECT_EQ(std::exchange(heard, {}), "clicked Click ");

    auto& toggle = SceneObject::Create("Toggle").AddComponent<UI::Toggle>();
    toggle.ValueChanged().Subscribe(all, note("Value "));
    toggle.changed.Subscribe(all, note("changed "));
    toggle.SetContent(true);
    toggle.SetContent(true);
    // Notify::No silences changed but not ValueChanged, hence the second "Value " without a
    // "changed " before it.
    toggle.SetOn(false, Engine::Notify::No);
    EXPECT_EQ(std::exchange(heard, {}), "changed Value Value ");

    auto& slider = SceneObject::Create("Slider").AddComponent<UI::Slider>();
    slider.ValueChanged().Subscribe(all, note("Value "));
    slider.SetContent(2);
    // Nothing is heard here, because the 2 was already brought down to 1.
    slider.SetContent(1);
    EXPECT_EQ(std::exchange(heard, {}), "Value ");

    auto& field = SceneObject::Create("Field").AddComponent<UI::InputField>();
    field.ValueChanged().Subscribe(all, note("Value "));
    field.changed.Subscribe(all, note("changed "));
    field.ended.Subscribe(all, note("ended "));
    field.BeginEdit();
    field.SetContent("a");
    field.SetContent("ab");
    field.EndEdit();
    EXPECT_EQ(heard, "changed changed ended Value ");
}

TEST(Controls, AnyClickFocusesTheWindowAndAPressIsTracked)
{
    WindowWorld world;
    auto& behind = world.Add<UI::FreeWindow>("Behind");
    auto& button = SceneObject::Create("Button", &behind.Object()).AddComponent<UI::Button>();
    button.trackingId = "buy";
    behind.Show();
    world.Add<UI::FreeWindow>("Before").Show();
    world.Settle();
    ASSERT_FALSE(behind.IsFocused());
    std::string tracked;
    const Subscription tracking = Core::UI()->ButtonClicked().Subscribe([&](const std::string& id) { tracked += id; });

    Engine::PointerEvent click{.button = Engine::MouseButton::Right};
    button.OnPointerClick(click);
    world.Settle();
    EXPECT_TRUE(behind.IsFocused());
    click.button = Engine::MouseButton::Left;
    button.OnPointerClick(click);
    // Had the right click been tracked too, the string would read "buybuy".
    EXPECT_EQ(tracked, "buy");
}
