/*
 * Checks when a SmartProperty announces a new value, in which order listeners hear of it, and how
 * a read-only view follows its owner.
 */
#include "Core/Trees/SmartProperty.h"

#include "Core/Trees/ReadonlySmartProperty.h"

#include <gtest/gtest.h>

#include <cmath>
#include <string>
#include <vector>

using namespace Halvern;

namespace {

struct Recorded : SmartProperty<int> {
    using SmartProperty::SmartProperty;
    void ValueChange() override { calls.push_back("own"); }
    std::vector<std::string> calls;
};

} // namespace

TEST(SmartProperty, TellsEveryoneOfADifferentValueInOrder)
{
    Recorded property(1);
    const auto note = [&property](std::string text) { property.calls.push_back(std::move(text)); };
    Engine::Subscriptions subscriptions;
    // Subscribed in the reverse of the expected order, so the result cannot come from the order of
    // subscribing.
    property.SmartPropertyValueChanged().Subscribe(
        subscriptions, [&](ISmartProperty& changed) { note("untyped " + changed.ToString()); });
    property.ValueChangedFrom().Subscribe(
        subscriptions, [&](int now, int before) { note(fmt::format("{} from {}", now, before)); });
    property.ValueChanged().Subscribe(subscriptions, [&](int value) { note(fmt::format("{}", value)); });

    property.SetValue(1);
    EXPECT_TRUE(property.calls.empty());
    property.SetValue(2);
    const std::vector<std::string> all{"own", "2", "2 from 1", "untyped 2"};
    EXPECT_EQ(property.calls, all);

    property.calls.clear();
    // Update stores the value without telling anyone and returns whether it differed; passing on
    // the news is left to the caller.
    EXPECT_TRUE(property.Update(1));
    EXPECT_FALSE(property.Update(1));
    EXPECT_TRUE(property.calls.empty());
    property.SetValue(2);
    property.calls.clear();
    property.SetValueFrom(SmartProperty<int>(2));
    EXPECT_TRUE(property.calls.empty());
    // The types must match exactly: a float is refused even though its 2 equals the current value.
    EXPECT_THROW(property.SetValueFrom(SmartProperty<float>(2)), std::bad_cast);
    EXPECT_EQ(property.Value(), 2);
}

TEST(SmartProperty, CanBeHandedOutForReadingOnly)
{
    SmartProperty<int> owned(1);
    // The view shares the owner's value instead of copying it, so later changes reach it.
    const ReadonlySmartProperty<int> shown = owned;
    int heard = 0;
    const auto subscription = shown.ValueChanged().Subscribe([&](int value) { heard = value; });
    owned.SetValue(2);
    EXPECT_EQ(heard, 2);
    EXPECT_EQ(shown.Value(), 2);
}

TEST(SmartProperty, NotANumberEqualsItself)
{
    SmartProperty<float> property(std::nanf(""));
    // In C++ NaN is unequal to itself, so a plain comparison would report a change here every
    // time.
    EXPECT_FALSE(property.Update(std::nanf("")));
}
