/*
 * Turns a described value into compact JSON, appended piece by piece to one string. Write picks
 * the form by the value's type and calls the writers for objects, held objects, sequences and
 * maps, which call Write again for what they contain. The field is handed along where there is
 * one, so that its marks can change the form. A value that cannot be written becomes null, and
 * SerializeToString passes the finished text through PrettyPrintJson when asked.
 */
#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Core/Serialization/JsonMarks.h"
#include "Core/Serialization/JsonText.h"
#include "Core/Text/TimeText.h"

#include <cmath>

namespace Halvern {
namespace {

using Engine::Type;
using Engine::TypeKind;

class JsonSerializer {
public:
    std::string json;

    void Write(const Type& type, const void* value, const Engine::Field* field = nullptr)
    {
        // Times are matched by type before the switch, so the kind they are described with does
        // not matter.
        if (&type == &Engine::TypeOf<TimePoint>())
            return WriteWord(ToText(*static_cast<const TimePoint*>(value)), true);
        if (&type == &Engine::TypeOf<TimeSpan>())
            return WriteWord(ToText(*static_cast<const TimeSpan*>(value)), true);
        switch (type.Kind()) {
        case TypeKind::Bool:
        case TypeKind::Integer:
        case TypeKind::Character:
        case TypeKind::Float:
            // NaN and the infinities have no literal in JSON, so they are quoted even without the
            // mark.
            return WriteWord(ScalarText(type, value),
                (field && field->FieldMarks().Find<SerializeToJsonAsString>()) || IsNotFinite(type, value));
        case TypeKind::Text:
            return AppendEnquoted(json, *static_cast<const std::string*>(value));
        case TypeKind::Enumeration: {
            // The mark may stand on the enumeration or on the field. With it, a value 2 named Fast
            // gives "Fast", without it 2; a value that no member has gives its number in quotes.
            const bool asName = type.FindMark<SerializeToJsonAsString>()
                || (field && field->FieldMarks().Find<SerializeToJsonAsString>());
            return WriteWord(asName ? ScalarText(type, value) : std::to_string(type.ReadInteger(value)), asName);
        }
        case TypeKind::Record:
            return WriteObject(type, value,
                type.FindMark<EncodeInstanceTypeToJson>()
                    || (field && field->FieldMarks().Find<EncodeInstanceTypeToJson>()));
        case TypeKind::Optional:
        case TypeKind::Pointer:
            return WriteHeld(type, const_cast<void*>(value), field);
        case TypeKind::Sequence:
            return WriteSequence(type, const_cast<void*>(value));
        case TypeKind::Map:
            return WriteMap(type, const_cast<void*>(value));
        case TypeKind::Reference: // Objects of the scene have no place in a text.
            json += "null";
            return;
        case TypeKind::Opaque:
            // A name and a colon may already be in the text, so some value has to follow them.
            Log::ErrorFormat("Unable to parse object {0} of type {1} with key {2}", "(not described)",
                type.CppType().name(), field ? field->Name() : "");
            json += "null";
        }
    }

private:
    static bool IsNotFinite(const Type& type, const void* value)
    {
        return type.Kind() == TypeKind::Float && !std::isfinite(type.ReadFloat(value));
    }

    // An enumeration by name.
    static std::string ScalarText(const Type& type, const void* value)
    {
        if (type.Kind() == TypeKind::Float) {
            // The number is widened to double here. Without the cast back to float below, 0.1f
            // would be written as 0.10000000149011612 instead of 0.1.
            const double number = type.ReadFloat(value);
            if (std::isnan(number))
                return "NaN";
            if (std::isinf(number))
                return number > 0 ? "Infinity" : "-Infinity";
            // The fewest digits that read back to the same value.
            return type.Value().size == sizeof(float) ? fmt::to_string(static_cast<float>(number))
                                                      : fmt::to_string(number);
        }
        const std::int64_t number = type.ReadInteger(value);
        if (type.Kind() == TypeKind::Bool)
            return number ? "true" : "false";
        if (const Engine::EnumerationMember* member = type.MemberOf(number))
            return member->name;
        // ReadInteger gives a signed number, so the largest unsigned 64-bit value arrives as -1;
        // the cast turns it back into 18446744073709551615.
        return type.IsSigned() ? std::to_string(number) : std::to_string(static_cast<std::uint64_t>(number));
    }

    void WriteWord(std::string_view text, bool inQuotes)
    {
        if (inQuotes)
            AppendEnquoted(json, text);
        else
            json += text;
    }

    void WriteObject(const Type& type, const void* object, bool withType)
    {
        // Objects that serialize themselves, and property trees, supply the whole value and return
        // early, so withType has no effect on them. Serialize must return a tree, since its result
        // is dereferenced at once.
        if (const Type& custom = Engine::TypeOf<ICustomJsonSerialization>(); type.Is(custom)) {
            const auto* own =
                static_cast<const ICustomJsonSerialization*>(type.Cast(const_cast<void*>(object), custom));
            json += Json::GetJsonFromPropertyTree(*own->Serialize());
            return;
        }
        if (const Type& tree = Engine::TypeOf<PropertyTree>(); type.Is(tree)) {
            json += Json::GetJsonFromPropertyTree(
                *static_cast<const PropertyTree*>(type.Cast(const_cast<void*>(object), tree)));
            return;
        }
        json += '{';
        if (withType) {
            json += "\"core_InstanceType\":";
            AppendEnquoted(json, type.QualifiedName());
        }
        for (const Type::InheritedField& field : type.AllFields()) {
            if (!IsInJson(*field.field))
                continue;
            // The text ends in '{' only right after the opening brace, as each member ends with
            // its value. Once core_InstanceType is written, even the first field gets a comma.
            if (json.back() != '{')
                json += ',';
            const auto* alias = field.field->FieldMarks().Find<SerializeToJsonAs>();
            AppendEnquoted(json, alias ? alias->Alias : field.field->Name());
            json += ':';
            Write(field.field->ValueType(), field.In(object), field.field);
        }
        json += '}';
    }

    void WriteHeld(const Type& type, void* holder, const Engine::Field* field)
    {
        const Engine::HolderOperations& operations = type.Holder();
        void* object = operations.get(holder);
        if (!object) {
            json += "null";
            return;
        }
        const Type& declared = operations.heldType();
        // Values that are not objects go back to Write with the field, so a mark such as
        // SerializeToJsonAsString also works through a pointer or an optional.
        if (declared.Kind() != TypeKind::Record && !declared.IsAbstract())
            return Write(declared, object, field);
        const Type* dynamicType = operations.dynamicType(holder);
        if (!dynamicType || !dynamicType->Is(declared)) {
            Log::ErrorFormat("Unable to write an object behind {0}: its class is not described", declared);
            json += "null";
            return;
        }
        // A base pointer that holds a derived object gets the class name, because the declared
        // type would not tell which class to create. When the two types agree, only a mark adds
        // it.
        const bool withType = dynamicType != &declared || dynamicType->FindMark<EncodeInstanceTypeToJson>()
            || (field && field->FieldMarks().Find<EncodeInstanceTypeToJson>());
        WriteObject(*dynamicType, operations.dynamicObject(holder), withType);
    }

    void WriteSequence(const Type& type, void* sequence)
    {
        json += '[';
        for (std::size_t i = 0; i < type.Sequence().size(sequence); i++) {
            if (i > 0)
                json += ',';
            // No field is passed, so marks on the field that holds the sequence are not applied to
            // its elements.
            Write(type.Sequence().elementType(), type.Sequence().at(sequence, i));
        }
        json += ']';
    }

    void WriteMap(const Type& type, void* map)
    {
        const Type& keyType = type.Map().keyType();
        // Checked before the brace is opened, so that an unusable key type leaves a single null
        // and not half an object.
        if (!IsKey(keyType)) {
            Log::ErrorFormat("Type {0} can't be used as a key in serialized dictionary!", keyType);
            json += "null";
            return;
        }
        json += '{';
        type.Map().forEach(map, [&](const void* key, void* value) {
            if (json.back() != '{')
                json += ',';
            // Names in JSON are text, so a key 5 becomes "5". An enumeration key goes by its
            // member's name even without SerializeToJsonAsString.
            AppendEnquoted(json,
                keyType.Kind() == TypeKind::Text ? *static_cast<const std::string*>(key) : ScalarText(keyType, key));
            json += ':';
            Write(type.Map().valueType(), value);
        });
        json += '}';
    }

    static bool IsKey(const Type& type)
    {
        switch (type.Kind()) {
        case TypeKind::Bool:
        case TypeKind::Integer:
        case TypeKind::Float:
        case TypeKind::Character:
        case TypeKind::Text:
        case TypeKind::Enumeration:
            return true;
        default:
            return false;
        }
    }
};

} // namespace

std::string Json::SerializeToString(const Engine::Type& type, const void* value, bool prettyPrint)
{
    JsonSerializer serializer;
    serializer.Write(type, value);
    // The text is a member and not a local variable, so without the move it would be copied.
    return prettyPrint ? PrettyPrintJson(serializer.json) : std::move(serializer.json);
}

} // namespace Halvern
