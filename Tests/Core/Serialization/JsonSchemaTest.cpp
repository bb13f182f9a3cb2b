/*
 * Builds JSON schemas from registered types and looks definitions and fields up in them. The first
 * test follows Car to the enumeration, the lists and the classes its fields lead to; the second
 * asks single annotations whether they suit a type.
 */
#include "Core/Serialization/JsonSchema.h"
#include "Core/Serialization/JsonAnnotations.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <memory>

using namespace Halvern;

namespace {

enum class Light { Red = 0, Green = 5 };

struct Part {
    virtual ~Part() = default;
    virtual void Mount() = 0;
};
struct Wheel : Part {
    float radius = 1;
    void Mount() override { }
};
// trailer leads back to Car, so generating must stop at a type it already has and refer to it by
// its id.
struct Car {
    Light light{};
    std::vector<std::shared_ptr<Part>> parts;
    std::vector<int> numbers;
    std::shared_ptr<Car> trailer;
};

} // namespace

TEST(JsonSchema, DescribesATreeOfTypes)
{
    TestWorld world;
    Engine::Types& types = Engine::Types::Registry();
    types.AddEnumeration<Light>("Schema.Light", {{"Red", Light::Red}, {"Green", Light::Green}});
    types.Add<Part>("Schema.Part");
    types.Add<Wheel>("Schema.Wheel").Base<Part>().Field("radius", &Wheel::radius);
    types.Add<Car>("Schema.Car")
        .Field("light", &Car::light)
        .Field("parts", &Car::parts)
        .Field("numbers", &Car::numbers)
        .Field("trailer", &Car::trailer);

    const Schema schema = JsonSchemaGenerator::Generate({{"car", &Engine::TypeOf<Car>()}});
    EXPECT_EQ(schema.fields.at("car").possibleTypesId, std::vector<std::string>{"Schema.Car"});
    const SchemaTypeDefinition& car = schema.types.at("Schema.Car");
    EXPECT_EQ(car.type, "object");
    ASSERT_EQ(car.properties.size(), 4u);
    EXPECT_EQ(car.properties[3].possibleTypesId, std::vector<std::string>{"Schema.Car"});
    EXPECT_EQ(
        schema.types.at("Schema.Light").values, (std::map<std::string, std::string>{{"Red", "0"}, {"Green", "5"}}));

    // Part is abstract and can't be made, so the element lists Wheel, the registered class that
    // can stand in its place.
    const SchemaFieldDefinition& part = schema.types.at("List<Schema.Part>").element.at(0);
    EXPECT_TRUE(part.isGeneric);
    EXPECT_EQ(part.possibleTypesId, std::vector<std::string>{"Schema.Wheel"});
    EXPECT_EQ(schema.GetTypeDefinition(Engine::TypeOf<float>())->type, "decimal");
    EXPECT_EQ(schema.types.at("List<Int32>").element.at(0).possibleTypesId, std::vector<std::string>{"int"});
    // No field reachable from Car is a double; float is there because of the radius of Wheel.
    EXPECT_EQ(schema.GetTypeDefinition(Engine::TypeOf<double>()), nullptr);

    EXPECT_EQ(schema.GetFieldDefinition("trailer", &Engine::TypeOf<Car>()), &car.properties[3]);
    // For a list type the name does not matter: its element answers even to "any".
    EXPECT_EQ(schema.GetFieldDefinition("any", &Engine::TypeOf<decltype(Car::parts)>()), &part);
    // Without an owning type the top fields are searched, and car is the sole one there.
    EXPECT_EQ(schema.GetFieldDefinition("trailer"), nullptr);
    EXPECT_TRUE(JsonSchemaGenerator::Generate(Engine::TypeOf<Car>()).GetFieldDefinition("Schema.Car"));
}

TEST(JsonSchema, AnnotationsSuitTheirFields)
{
    EXPECT_TRUE(JsonMaximum(5).Validate(Engine::TypeOf<float>()));
    EXPECT_FALSE(JsonMaximum(5).Validate(Engine::TypeOf<std::string>()));
    EXPECT_FALSE(JsonMaximum(5).Validate(Engine::TypeOf<Light>()));
    // The type would suit, but a step of 0 is refused.
    EXPECT_FALSE(JsonMultipleOf(0).Validate(Engine::TypeOf<int>()));
    EXPECT_TRUE(JsonMaxLength(5).Validate(Engine::TypeOf<std::string>()));
}
