/*
 * Builds a description of how types look in JSON and answers lookups in it. Generate runs one
 * Generator over the roots: AddField strips pointers and optionals, names the possible types and
 * has AddType describe them, which calls AddField again for elements and properties. Both fill one
 * map of types, keyed by the names from GetTypeRefForType, and the lookups in Schema use the same
 * names. JsonAnnotation::Validate stands apart and checks whether a numeric annotation fits a
 * type.
 */
#include "Core/Serialization/JsonSchema.h"

#include "Core/Logging/Log.h"
#include "Core/Serialization/JsonAnnotations.h"
#include "Core/Serialization/JsonMarks.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>

namespace Halvern {
namespace {

using Engine::Type;
using Engine::TypeKind;

// What stands in JSON for a value of the type: a pointer gives way to what it points to.
const Type& Shown(const Type& type)
{
    // Recursive, so that a pointer to an optional integer ends at the integer.
    const bool isHolder = type.Kind() == TypeKind::Pointer || type.Kind() == TypeKind::Optional;
    return isHolder ? Shown(type.Holder().heldType()) : type;
}

class Generator {
public:
    Schema schema;

    SchemaFieldDefinition AddField(std::string title, const Type& declared)
    {
        const Type& type = Shown(declared);
        SchemaFieldDefinition field{std::move(title), {}, type.IsAbstract()};
        // An abstract type gives way to the types that derive from it, so the field may list
        // several ids, or none when nothing derives from it.
        const auto possible = type.IsAbstract() ? Engine::Types::Registry().Deriving(type) : std::vector{&type};
        for (const Type* one : possible) {
            field.possibleTypesId.push_back(JsonSchemaGenerator::GetTypeRefForType(*one));
            AddType(field.possibleTypesId.back(), *one);
        }
        return field;
    }

private:
    void AddType(const std::string& id, const Type& type)
    {
        // Entered first: a type may refer to itself.
        if (!schema.types.emplace(id, SchemaTypeDefinition{.type = KindOf(type), .assemblyType = type.FullName()})
                .second)
            return;
        // Filled in as a copy and stored at the end. For a record Node with a pointer to Node, the
        // inner AddType finds the bare entry and returns, and the inner field still gets its id.
        SchemaTypeDefinition definition = schema.types[id];
        if (type.Kind() == TypeKind::Sequence)
            definition.element.push_back(AddField("", type.Sequence().elementType()));
        if (type.Kind() == TypeKind::Enumeration)
            definition.insertType = "integer";
        for (const Engine::EnumerationMember& member : type.Members())
            definition.values[member.name] = std::to_string(member.value);
        // The serializer asks IsInJson too, so both leave out the same fields.
        for (const Type::InheritedField& field : type.AllFields()) {
            if (IsInJson(*field.field))
                definition.properties.push_back(AddField(field.field->Name(), field.field->ValueType()));
        }
        schema.types[id] = std::move(definition);
    }

    static std::string KindOf(const Type& type)
    {
        switch (type.Kind()) {
        case TypeKind::Bool:
            return "boolean";
        case TypeKind::Integer:
            return "integer";
        case TypeKind::Float:
            return "decimal";
        case TypeKind::Character:
        case TypeKind::Text:
            return "string";
        case TypeKind::Enumeration:
            return "enum";
        case TypeKind::Sequence:
            return "array";
        case TypeKind::Record:
        case TypeKind::Map:
            return "object";
        // AddField has already stripped pointers and optionals. Kinds that do end here, such as
        // Reference and Opaque, keep an entry with an empty kind.
        default:
            Log::Error("UNKNOWN TYPE");
            return "";
        }
    }
};

} // namespace

const SchemaTypeDefinition* Schema::GetTypeDefinition(const Type& type) const
{
    return GetTypeDefinitionForRef(JsonSchemaGenerator::GetTypeRefForType(type));
}

const SchemaTypeDefinition* Schema::GetTypeDefinitionForRef(std::string_view typeRef) const
{
    const auto found = types.find(typeRef);
    return found == types.end() ? nullptr : &found->second;
}

const SchemaFieldDefinition* Schema::GetFieldDefinition(std::string_view fieldName, const Type* owner) const
{
    if (!owner) {
        const auto root = fields.find(fieldName);
        return root == fields.end() ? nullptr : &root->second;
    }
    const SchemaTypeDefinition* definition = GetTypeDefinition(*owner);
    if (!definition)
        return nullptr;
    if (!definition->element.empty())
        return &definition->element.front();
    // Titles hold the fields' own names, so fieldName has to be that name and not an alias.
    const auto found = std::ranges::find(definition->properties, fieldName, &SchemaFieldDefinition::title);
    return found == definition->properties.end() ? nullptr : &*found;
}

Schema JsonSchemaGenerator::Generate(const Type& root)
{
    return Generate({{root.FullName(), &root}});
}

Schema JsonSchemaGenerator::Generate(const std::map<std::string, const Type*>& roots)
{
    // One generator serves all the roots, so a type they share is described once. The pointers in
    // roots must not be null.
    Generator generator;
    for (const auto& [name, type] : roots)
        generator.schema.fields[name] = generator.AddField(type->ShortName(), *type);
    return std::move(generator.schema);
}

std::string JsonSchemaGenerator::GetTypeRefForType(const Type& type)
{
    // Looked up by address, which relies on TypeOf handing out the same object for a type each
    // time.
    static const std::map<const Type*, std::string> nicknames{
        {&Engine::TypeOf<std::int32_t>(), "int"},
        {&Engine::TypeOf<std::uint32_t>(), "uint"},
        {&Engine::TypeOf<std::int64_t>(), "long"},
        {&Engine::TypeOf<std::uint64_t>(), "ulong"},
        {&Engine::TypeOf<std::int16_t>(), "short"},
        {&Engine::TypeOf<std::uint16_t>(), "ushort"},
        {&Engine::TypeOf<float>(), "float"},
        {&Engine::TypeOf<double>(), "double"},
        {&Engine::TypeOf<bool>(), "bool"},
        {&Engine::TypeOf<std::string>(), "string"},
        {&Engine::TypeOf<char16_t>(), "char"},
    };
    if (const auto found = nicknames.find(&type); found != nicknames.end())
        return found->second;
    if (type.Kind() != TypeKind::Sequence)
        return type.FullName();
    // The element goes by its full name, not by the short names above, and without pointers: a
    // list of pointers to Halvern.Price is "List<Halvern.Price>" as well.
    const std::string& element = Shown(type.Sequence().elementType()).FullName();
    return type.Sequence().hasFixedLength ? element + "[]" : "List<" + element + ">";
}

bool JsonAnnotation::Validate(const Type& type) const
{
    const auto* number = std::get_if<float>(&Value);
    if (!number)
        return true;
    // Zero and negative numbers fail, while 0.5 passes. NaN needs its own test because NaN > 0 is
    // false. The type plays no part here.
    if (SchemaPropertyName == "multipleOf")
        return *number > 0 || std::isnan(*number);
    return type.Kind() == TypeKind::Integer || type.Kind() == TypeKind::Float;
}

} // namespace Halvern
