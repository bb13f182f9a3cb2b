#include "Engine/Bridge/Bridge.h"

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
                 Bridge::ToObject(Bridge::Argument(arguments, 1))->Call("rang", "front door", times);
                 return times > 1;
             }}}));

    std::string heard;
    auto listener = std::make_shared<Bridge::Object>("com.example.Listener",
        std::map<std::string, Bridge::Object::Method>{{"rang", [&heard](Bridge::Arguments arguments) -> Bridge::Value {
                                                           heard = Bridge::ToText(arguments[0]) + " "
                                                               + std::to_string(Bridge::ToInteger(arguments[1]));
                                                           return {};
                                                       }}});
    auto doorbell = Bridge::Class("com.example.Doorbell");
    EXPECT_TRUE(Bridge::ToBool(doorbell->Call("ring", 2, listener)));
    EXPECT_EQ(heard, "front door 2");

    EXPECT_THROW(doorbell->Call("knock"), Bridge::Error);
    EXPECT_THROW(doorbell->Call("ring", 2), Bridge::Error);
    EXPECT_THROW(doorbell->Call("ring", "twice", listener), Bridge::Error);
}

TEST(Bridge, MakesTheDescribedStandInOfAClassAnewForEachWorld)
{
    struct Counter final : Bridge::Object {
        Counter()
            : Object("com.example.Counter", {{"next", [this](Bridge::Arguments) -> Bridge::Value { return ++count; }}})
        {
        }
        std::int64_t count = 0;
    };
    Types::Registry().Add<Counter>("com.example.Counter").Base<Bridge::Object>();
    for (int i = 0; i < 2; ++i) {
        TestWorld world;
        EXPECT_EQ(Bridge::ToInteger(Bridge::Class("com.example.Counter")->Call("next")), 1);
        EXPECT_EQ(Bridge::ToInteger(Bridge::Class("com.example.Counter")->Call("next")), 2);
    }
}
