/*
 * Decides from a field's marks whether it takes part in JSON, finds a field by its JSON key, and
 * registers the two serialization interfaces with the given types.
 */
#include "Core/Serialization/JsonMarks.h"

#include "Core/Serialization/Json.h"
#include "Engine/Types/Types.h"

namespace Halvern {

bool IsInJson(const Engine::Field& field)
{
    const Engine::Marks& marks = field.FieldMarks();
    // DontSerializeToJson wins even when SerializeToJson stands beside it.
    return !marks.Find<DontSerializeToJson>() && (!marks.Find<Engine::NotAuthored>() || marks.Find<SerializeToJson>());
}

const Engine::Type::InheritedField* FindJsonField(const Engine::Type& type, std::string_view key)
{
    const Engine::Type::InheritedField* byAlias = nullptr;
    for (const Engine::Type::InheritedField& field : type.AllFields()) {
        if (!IsInJson(*field.field))
            continue;
        if (field.field->Name() == key)
            return &field;
        const auto* alias = field.field->FieldMarks().Find<SerializeToJsonAs>();
        // The first alias match is only remembered, because a later field may bear the key as its
        // own name, and that one goes first.
        if (!byAlias && alias && alias->Alias == key)
            byAlias = &field;
    }
    return byAlias;
}

void DescribeSerialization(Engine::Types& types)
{
    types.Add<ICustomJsonSerialization>("Halvern.ICustomJsonSerialization").Interface();
    types.Add<IDeserializationCallback>("Halvern.IDeserializationCallback").Interface();
}

} // namespace Halvern
