#pragma once

#include "Engine/Types/Type.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Halvern {

// What a member may hold: types by their names in Schema::types.
struct SchemaFieldDefinition {
    std::string title;
    std::vector<std::string> possibleTypesId;
    bool isGeneric = false; // Behind an interface or an abstract class: the object names its class.
};

struct SchemaTypeDefinition {
    std::string type; // "object", "array", "enum", "string", "decimal", "boolean" or "integer".
    std::string assemblyType;
    std::vector<SchemaFieldDefinition> properties; // Of an object; the title is the member's name.
    std::vector<SchemaFieldDefinition> element;    // One, of an array.
    std::string insertType;                        // Of an enumeration: the kind of what is stored.
    std::map<std::string, std::string> values;     // Of an enumeration: the stored text by name.
};

// Describes a tree of types for tools that write configurations.
struct Schema {
    std::map<std::string, SchemaFieldDefinition, std::less<>> fields; // The roots.
    std::map<std::string, SchemaTypeDefinition, std::less<>> types;

    // None when there is no such type.
    const SchemaTypeDefinition* GetTypeDefinition(const Engine::Type& type) const;
    const SchemaTypeDefinition* GetTypeDefinitionForRef(std::string_view typeRef) const;
    // A root without an owner; of an array its element, whatever the name. None when there is no such field.
    const SchemaFieldDefinition* GetFieldDefinition(
        std::string_view fieldName, const Engine::Type* owner = nullptr) const;
};

namespace JsonSchemaGenerator {

Schema Generate(const std::map<std::string, const Engine::Type*>& roots);
// One root, under its full name.
Schema Generate(const Engine::Type& root);
// "int", "List<Halvern.Price>", "Halvern.Price[]" for an array of fixed length, "Halvern.Price"
std::string GetTypeRefForType(const Engine::Type& type);

} // namespace JsonSchemaGenerator
} // namespace Halvern
