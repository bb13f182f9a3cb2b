/*
 * Describes a few small classes to the type registry and checks what can then be asked of it:
 * lookup by present and former names, bases and interfaces, fields written through their
 * descriptions, and operations called by name. The tests share the Descriptions fixture, which
 * describes the classes before the test body runs. Harp's static counters outlast a single test
 * and are not reset, so their exact values hold only while one test alone sends Applaud and Break.
 */
#include "Engine/Types/Types.h"
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <string>
#include <vector>

using Engine::Type;
using Engine::TypeOf;
using Engine::Types;
using testing::ElementsAre;

namespace {

struct ISounding {
    virtual ~ISounding() = default;
    virtual int Pitch() const = 0;
};
struct Instrument : Component {
    int strings = 0;
};
// ISounding is the second base, so its part of a harp lies at another address than the harp
// itself, and a cast to it has to move the pointer.
struct Harp : Instrument, ISounding {
    int Pitch() const override { return 440; }
    float tension = 0;
    std::string played;
    void Pluck() { played += "pluck "; }
    void Break()
    {
        // The counter is static and so can still be read when the harp is gone. Nothing of the
        // harp may be touched after the destruction.
        broken++;
        DestroyNow(this);
    }
    static inline int broken = 0;
    void Tune(float value) { tension = value; }
    void Sing(const std::string& text) { played += text + " "; }
    void Follow(Instrument* other) { played += other ? "another " : "nobody "; }
    static void Applaud() { applause++; }
    static inline int applause = 0;
};
template<class T>
struct Box {
    // Because of the unique_ptr a Box cannot be copied, so describing a type must not require
    // that.
    std::unique_ptr<T> content;
};

void DescribeInstruments(Types& types)
{
    // The types added below belong to this module, which a name may give after a comma:
    // "Music.Harp, Orchestra" finds the harp, "Music.Harp, Elsewhere" finds nothing.
    types.SetModule("Orchestra");
    types.Add<ISounding>("Music.ISounding").Interface();
    types.Add<Instrument>("Music.Instrument").Base<Component>().Field("strings", &Instrument::strings);
    types.Add<Harp>("Music.Harp")
        .Base<Instrument>()
        .Base<ISounding>()
        .FormerlyKnownAs("Sounds.Lyre, Antiquity")
        .Field("tension", &Harp::tension)
        .Operation("Pluck", &Harp::Pluck)
        .Operation("Break", &Harp::Break)
        .Operation("Tune", &Harp::Tune)
        .Operation("Sing", &Harp::Sing)
        .Operation("Follow", &Harp::Follow)
        .Operation("Applaud", &Harp::Applaud);
    types.AddGeneric<Box<Harp>>("Music.Box`1", {&TypeOf<Harp>()}).FormerlyKnownAs("Music.Case");
}

struct Descriptions : testing::Test {
    TestWorld world;
    Types& types = Types::Registry();
    Descriptions() { DescribeInstruments(types); }
};

} // namespace

// Of LocalTypesTest.cpp, which has a class of this name too.
const Type& OtherHarp();

TEST_F(Descriptions, TellLocalClassesOfOneNameApart)
{
    // Both classes are called Harp and live in unnamed namespaces, so telling types apart by their
    // spelled names alone could give the two one description.
    EXPECT_NE(&TypeOf<Harp>(), &OtherHarp());
}

TEST_F(Descriptions, AreFoundByEveryNameTheyEverHad)
{
    using Bands = std::map<std::string, std::vector<Ref<Harp>>>;
    TypeOf<Bands>();
    // The columns are the name, what Find gives, and what the lookup with former names gives. A
    // former name anywhere inside is enough to make Find fail, even as the argument of a vector
    // within a map. Broken brackets and an empty name give null.
    const std::tuple<const char*, const Type*, const Type*> cases[] = {
        {"Music.Harp", &TypeOf<Harp>(), &TypeOf<Harp>()},
        {" Music.Harp , Orchestra, Version=1.0.0.0, Culture=neutral", &TypeOf<Harp>(), &TypeOf<Harp>()},
        {"Music.Harp, Elsewhere", nullptr, nullptr},
        {"Sounds.Lyre, Antiquity", nullptr, &TypeOf<Harp>()},
        {"Music.Box`1[[Music.Harp]]", &TypeOf<Box<Harp>>(), &TypeOf<Box<Harp>>()},
        {"Music.Case`1[[Sounds.Lyre, Antiquity]], Orchestra", nullptr, &TypeOf<Box<Harp>>()},
        {"Map`2[[Text],[Reference`1[[Sounds.Lyre, Antiquity]][]]]", nullptr, &TypeOf<Bands>()},
        {"Music.Box`1[[Music.Nothing]]", nullptr, nullptr},
        {"Music.Box`1[[Music.Harp", nullptr, nullptr},
        {"[[]]", nullptr, nullptr},
        {"", nullptr, nullptr},
    };
    for (const auto& [name, present, everKnown] : cases) {
        EXPECT_EQ(types.Find(name), present) << name;
        EXPECT_EQ(types.FindIncludingFormerNames(name), everKnown) << name;
    }
    for (const Type* type : {&TypeOf<Harp>(), &TypeOf<Box<Harp>>(), &TypeOf<Bands>()})
        EXPECT_EQ(types.Find(type->QualifiedName()), type);
}

TEST_F(Descriptions, KnowBasesInterfacesAndInheritedFields)
{
    // A type is not listed among those deriving from it: Instrument is missing here.
    EXPECT_THAT(types.Deriving(TypeOf<Instrument>()), ElementsAre(&TypeOf<Harp>()));
    EXPECT_THAT(types.Deriving(TypeOf<ISounding>()), ElementsAre(&TypeOf<Harp>()));
    EXPECT_FALSE(TypeOf<ISounding>().CanCreate());
    EXPECT_EQ(TypeOf<ISounding>().Create(), nullptr);

    const SceneObject& object = SceneObject::Create("Stage");
    auto& harp = const_cast<SceneObject&>(object).AddComponent<Harp>();
    const Type& type = TypeOf<Harp>();
    // The static_cast from an untyped pointer moves nothing, so it is right only because Cast has
    // already gone to the ISounding part.
    const auto* sounding = static_cast<ISounding*>(type.Cast(type.FromTracked(&harp), TypeOf<ISounding>()));
    EXPECT_EQ(sounding->Pitch(), 440);
    EXPECT_EQ(type.Cast(&harp, TypeOf<Box<Harp>>()), nullptr);
    EXPECT_EQ(object.GetComponent<ISounding>(), sounding);

    const Type::InheritedField* strings = type.FindField("strings");
    ASSERT_TRUE(strings);
    // In turns the address of the harp into that of the field. This also works for strings, which
    // Harp inherits from Instrument.
    type.FindField("tension")->field->ValueType().WriteFloat(
        type.FindField("tension")->In(type.FromTracked(&harp)), 0.5);
    strings->field->ValueType().WriteInteger(strings->In(type.FromTracked(&harp)), 47);
    EXPECT_EQ(harp.strings, 47);
    EXPECT_EQ(harp.tension, 0.5f);
}

TEST_F(Descriptions, CallOperationsByName)
{
    world.ExpectProblem("Music.Violin");
    SceneObject& stage = SceneObject::Create("Stage");
    EXPECT_EQ(stage.AddComponent("Music.Violin"), nullptr);
    auto& harp = static_cast<Harp&>(*stage.AddComponent("Sounds.Lyre, Antiquity"));
    auto& second = stage.AddComponent<Instrument>();
    EXPECT_TRUE(stage.Send("Pluck"));
    EXPECT_TRUE(stage.Send("Tune", 3));
    EXPECT_TRUE(stage.Send("Sing", std::string("la")));
    EXPECT_TRUE(stage.Send("Follow", Ref<Component>(second)));
    // Without an argument Follow gets null and adds "nobody ".
    EXPECT_TRUE(stage.Send("Follow"));
    EXPECT_TRUE(stage.Send("Applaud"));
    // A text does not become a float, so Tune is not called and tension is still 3 below.
    EXPECT_FALSE(stage.Send("Tune", std::string("high")));
    EXPECT_FALSE(stage.Send("Dance"));
    EXPECT_EQ(harp.tension, 3);
    EXPECT_EQ(harp.played, "pluck la another nobody ");
    EXPECT_EQ(Harp::applause, 1);

    // With this one there are two harps, and each destroys itself while the message goes round.
    // The count of 2 shows that the second still got it.
    stage.AddComponent<Harp>();
    EXPECT_TRUE(stage.Send("Break"));
    EXPECT_EQ(Harp::broken, 2);
    EXPECT_EQ(stage.GetComponent<Harp>(), nullptr);
}

TEST_F(Descriptions, NameTwoEqualArgumentsApart)
{
    const Engine::Type& type = Engine::TypeOf<std::map<std::string, std::string>>();
    // Each argument stands in its own brackets together with its module, so the comma before a
    // module cannot be taken for the one between arguments.
    EXPECT_EQ(type.FullName(), "Map`2[[Text, Vantor],[Text, Vantor]]");
    EXPECT_EQ(Engine::Types::Registry().Find(type.QualifiedName()), &type);
}
