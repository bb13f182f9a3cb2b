#include "Engine/Bridge/Bridge.h"

#include "Engine/Bridge/Conduct.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

using namespace Engine;

TEST(Bridge, CallsAPluginAndIsCalledBack)
{
    TestWorld world;
    EXPECT_THROW(Bridge::Class("com.example.Doorbell"), Bridge::Error);

    Bridge::Provide(std::make_shared<Bridge::Object>("com.example.Doorbell",
        std::map<std::string, Bridge::Object::Method>{
            {"ring", [](Bridge::Arguments arguments) -> Bridge::Value {
                 std::int64_t times = Bridge::ToInteger(Bridge::Argument(arguments, 0));
                 // Calls back before it returns, so the listener has heard the ring by the time
                 // the caller gets the result.
                 Bridge::ToObject(Bridge::Argument(arguments, 1))->Call("rang", "front door", times);
                 return times > 1;
             }}}));

    std::string heard;
    auto listener = std::make_shared<Bridge::Object>("com.example.Listener",
        std::map<std::string, Bridge::Object::Method>{{"rang", [&heard](Bridge::Arguments arguments) -> Bridge::Value {
                                                           // Indexed directly, since ring passes exactly two
                                                           // arguments.
                                                           heard = Bridge::ToText(arguments[0]) + " "
                                                               + std::to_string(Bridge::ToInteger(arguments[1]));
                                                           return {};
                                                       }}});
    auto doorbell = Bridge::Class("com.example.Doorbell");
    EXPECT_TRUE(Bridge::ToBool(doorbell->Call("ring", 2, listener)));
    EXPECT_EQ(heard, "front door 2");

    // A method that doesn't exist, an argument that is missing and one of the wrong kind all end
    // in the same error.
    EXPECT_THROW(doorbell->Call("knock"), Bridge::Error);
    EXPECT_THROW(doorbell->Call("ring", 2), Bridge::Error);
    EXPECT_THROW(doorbell->Call("ring", "twice", listener), Bridge::Error);
}

TEST(Bridge, MakesTheDescribedStandInOfAClassAnewForEachWorld)
{
    struct Counter final : Bridge::Object {
        // The method holds the object's address, so a Counter can't be copied and go on counting
        // for itself. The base takes it before count is set and so must not call it while being
        // built.
        Counter()
            : Object("com.example.Counter", {{"next", [this](Bridge::Arguments) -> Bridge::Value { return ++count; }}})
        {
        }
        std::int64_t count = 0;
    };
    // The registration stands outside the loop and serves both worlds.
    Types::Registry().Add<Counter>("com.example.Counter").Base<Bridge::Object>();
    for (int i = 0; i < 2; ++i) {
        TestWorld world;
        EXPECT_EQ(Bridge::ToInteger(Bridge::Class("com.example.Counter")->Call("next")), 1);
        // Within one world the class gives the same object each time, so the count goes on to 2.
        // The next world begins at 1 again with a new one.
        EXPECT_EQ(Bridge::ToInteger(Bridge::Class("com.example.Counter")->Call("next")), 2);
    }
}

namespace {

// Hears a plug-in that knows only the name of its object.
struct Porch final : Component {
    void OnRingSucceeded(std::string text) { heard.push_back("rung: " + text); }
    void OnRingFailed(std::string) { heard.emplace_back("failed"); }
    // Static, so that the test can read it without the component; it has to be cleared before each
    // case.
    static inline std::vector<std::string> heard;
};

struct Doorbell final : Bridge::Object {
    Doorbell()
        : Object("com.example.Doorbell", {{"ring", [](Bridge::Arguments) -> Bridge::Value {
                                               // Names the receiving object and its method as text,
                                               // so both must match what the scene and the registry
                                               // hold.
                                               Bridge::SendMessage(
                                                   "com.example.Doorbell", "Porch", "OnRingSucceeded", "twice");
                                               return {};
                                           }}})
    {
    }
};

} // namespace

TEST(Bridge, APluginThatAnswersAnObjectOfTheSceneCanDoSoBadlyToo)
{
    using Bridge::Conduct;
    Types::Registry().Add<Doorbell>("com.example.Doorbell").Base<Bridge::Object>();
    // The message finds its method through these names. The object is found by its own name,
    // "Porch", not by that of the type.
    Types::Registry()
        .Add<Porch>("TestPorch")
        .Base<Component>()
        .Operation("OnRingSucceeded", &Porch::OnRingSucceeded)
        .Operation("OnRingFailed", &Porch::OnRingFailed);
    struct Case {
        Conduct conduct;
        // All that was heard after two frames, and all after 15 s more. The second list includes
        // the first, so an answer that came twice would show.
        std::vector<std::string> atOnce, later;
    };
    for (const auto& [conduct, atOnce, later] :
        {Case{Conduct::Good, {"rung: twice"}, {"rung: twice"}}, Case{Conduct::Late, {}, {"rung: twice"}},
            Case{Conduct::Silent, {}, {}}, Case{Conduct::Failing, {"failed"}, {"failed"}},
            Case{Conduct::Nonsense, {"rung: {\"\xC3"}, {"rung: {\"\xC3"}}}) {
        SCOPED_TRACE(static_cast<int>(conduct));
        TestWorld world;
        Porch::heard.clear();
        SceneObject::Create("Porch").AddComponent<Porch>();
        // Set before the call, since it is the answer to that call which it changes.
        Bridge::SetConduct("com.example.Doorbell", conduct);
        Bridge::Class("com.example.Doorbell")->Call("ring");
        world.RunFrames(2);
        EXPECT_EQ(Porch::heard, atOnce);
        world.Run(std::chrono::seconds(15));
        EXPECT_EQ(Porch::heard, later);
    }
}
