/*
 * Wires scene events to operations by name and checks which calls arrive, with which argument and
 * in which order. DescribeLamp has to enter the types in the registry before an event is raised,
 * since a call names its operation and sometimes its class as text. Raise runs the wired calls
 * first and the subscribers after them.
 */
#include "Engine/Names.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace {

struct Lamp : Component {
    bool isLit = false;
    std::string colour;
    void Light(bool lit) { isLit = lit; }
    void Paint(std::string value) { colour = std::move(value); }
    static void Break(Lamp* lamp)
    {
        // Set before the throw, so that a test can see that the lamp arrived although the call
        // failed.
        lamp->colour = "black";
        throw std::runtime_error("on purpose");
    }
};

struct Switch : Component {
    SceneEvent<bool> flipped;
};

void DescribeLamp(Engine::Types& types)
{
    types.Add<Lamp>("TestLamp")
        .Base<Component>()
        .Operation("Light", &Lamp::Light)
        .Operation("Paint", &Lamp::Paint)
        .Operation("Break", &Lamp::Break);
    types.Add<Switch>("TestSwitch").Base<Component>().Field("flipped", &Switch::flipped);
}

} // namespace

TEST(SceneEvent, CallsWhatTheSceneWiredAndThenTheSubscribers)
{
    TestWorld world;
    world.ExpectProblem("answers \"Sing\"");
    DescribeLamp(Engine::Types::Registry());
    SceneObject& room = SceneObject::Create("Room");
    SceneObject& lampObject = SceneObject::Create("Lamp", &room);
    auto& lamp = lampObject.AddComponent<Lamp>();
    auto& flipped = room.AddComponent<Switch>().flipped;
    // Light has no argument written beside it and is expected to get the raised value, true; Paint
    // gets its text and SetActive its flag. Nothing answers "Sing", which is logged and does not
    // keep the subscriber from being called.
    flipped.calls = {{.target = lampObject, .operation = "Light"},
        {.target = lampObject, .operation = "Paint", .text = "red"},
        {.target = lampObject, .operation = "SetActive", .flag = false}, {.target = lampObject, .operation = "Sing"}};

    bool wasLitBefore = false;
    const Subscription subscription = flipped.Subscribe([&](bool) { wasLitBefore = lamp.isLit; });
    flipped.Raise(true);

    EXPECT_TRUE(lamp.isLit);
    EXPECT_TRUE(wasLitBefore);
    EXPECT_EQ(lamp.colour, "red");
    EXPECT_FALSE(lampObject.IsActive());
    EXPECT_TRUE(world.HasLogged("Nothing on \"Room/Lamp\" answers \"Sing\""));

    // A copy of the room wires its own lamp, and nobody has subscribed to it.
    SceneObject& copy = Clone(room);
    wasLitBefore = false;
    copy.GetComponent<Switch>()->flipped.Raise(true);
    EXPECT_TRUE(copy.Find("Lamp")->GetComponent<Lamp>()->isLit);
    EXPECT_FALSE(wasLitBefore);
}

TEST(SceneEvent, AStaticOperationGetsItsComponentAndStopsNobodyByThrowing)
{
    TestWorld world;
    DescribeLamp(Engine::Types::Registry());
    SceneObject& object = SceneObject::Create("Lamp");
    auto& first = object.AddComponent<Switch>();
    auto& lamp = object.AddComponent<Lamp>();
    // The component given here is the Switch, yet the class is TestLamp: Break is expected to get
    // the Lamp on the same object. Light comes second, to show that the exception does not end the
    // row of calls.
    first.flipped.calls = {{.classType = "TestLamp", .operation = "Break", .component = first},
        {.target = object, .classType = "TestLamp", .operation = "Light"}};

    first.flipped.Raise(true);

    EXPECT_EQ(lamp.colour, "black");
    EXPECT_TRUE(lamp.isLit);
    EXPECT_TRUE(world.HasLogged("on purpose"));
    EXPECT_FALSE(world.HasLogged("answers"));
}
