/*
 * Changes an event's list of handlers while the event is being raised, and checks who is still
 * called. Subscriptions end either through their own handle or together through the owner that
 * collects them.
 */
#include "Engine/Base/Event.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

using Engine::Event;
using Engine::Subscription;
using Engine::Subscriptions;
using testing::ElementsAre;

TEST(Event, WorksOnTheListAsItStood)
{
    TestWorld world;
    Event<int> event;
    std::vector<std::string> heard;
    Subscriptions owner;
    Subscription third;
    // The handler adds one, ends another and throws, all during one raise. The new one isn't
    // called yet, the ended one no more, and the exception is logged without keeping the second
    // from its turn.
    event.Subscribe(owner, [&](int) {
        heard.push_back("first");
        event.Subscribe(owner, [&](int) { heard.push_back("late"); });
        third.End();
        throw std::runtime_error("on purpose");
    });
    event.Subscribe(owner, [&](int value) { heard.push_back("second " + std::to_string(value)); });
    third = event.Subscribe([&](int) { heard.push_back("third"); });

    event.Raise(7);
    EXPECT_THAT(heard, ElementsAre("first", "second 7"));
    EXPECT_TRUE(world.HasLogged("on purpose"));
    owner.Clear();
    EXPECT_FALSE(event.HasHandlers());
}

TEST(Event, AndItsSubscribersMayDieInAnyOrder)
{
    auto event = std::make_unique<Event<>>();
    int count = 0;
    Subscription own;
    own = event->Subscribe([&] {
        count++;
        // The handler ends its own subscription and destroys the event, yet the raise still
        // reaches the second handler. That one's subscription then outlives the event.
        own.End();
        event.reset();
    });
    const Subscription second = event->Subscribe([&] { count++; });
    event->Raise();
    EXPECT_EQ(count, 2);
}
