/*
 * Fills described objects from property trees by walking the type description and the tree
 * together. JsonDeserializer::Read chooses a reader by the kind of the type, and the readers call
 * it again for members, elements and map values, down to plain properties, whose text StoreText
 * converts. A value that does not fit is logged and the walk goes on. A partial tree is laid over
 * what is there, while a whole one first empties maps and lists of variable length.
 */
#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Core/Serialization/JsonMarks.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Text/TimeText.h"
#include "Engine/Base/Text.h"

#include <strings.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace Halvern {
namespace {

using Engine::Type;
using Engine::TypeKind;
using Utility::ReflectionUtility;

std::string_view Trimmed(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n";
    // For blanks alone the search gives npos, which min turns into the size. The text is then
    // empty, and npos + 1 below wraps to 0.
    const std::size_t start = std::min(text.find_first_not_of(blanks), text.size());
    text.remove_prefix(start);
    return text.substr(0, text.find_last_not_of(blanks) + 1);
}

template<class Number>
bool ReadNumber(std::string_view text, Number& number)
{
    text = Trimmed(text);
    // from_chars takes no plus sign, so one is removed; "+-5" keeps its plus and is refused rather
    // than read as -5.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    const auto [end, result] = std::from_chars(text.data(), text.data() + text.size(), number);
    return result == std::errc() && end == text.data() + text.size();
}

// False when the number does not fit the type; nothing is stored then.
bool StoreInteger(const Type& type, void* place, std::string_view text)
{
    const unsigned bits = 8 * static_cast<unsigned>(type.Value().size);
    if (type.IsSigned()) {
        std::int64_t number = 0;
        // All bits from the type's sign bit up must agree: with 8 bits, 200 >> 7 is 1 and does not
        // fit, while -128 >> 7 is -1 and does.
        if (!ReadNumber(text, number) || (number >> (bits - 1)) != (number < 0 ? -1 : 0))
            return false;
        type.WriteInteger(place, number);
    } else {
        std::uint64_t number = 0;
        // With 8 bits, 300 >> 8 is 1, so 300 is refused. A 64-bit type skips the shift, which is
        // undefined for the full width.
        if (!ReadNumber(text, number) || (bits < 64 && (number >> bits) != 0))
            return false;
        type.WriteInteger(place, static_cast<std::int64_t>(number));
    }
    return true;
}

bool StoreCharacter(const Type& type, void* place, const std::string& text, JsonObjectType kind)
{
    std::size_t end = 0;
    const char32_t character = text.empty() ? 0 : Engine::ReadUtf8(text, end);
    // A single character up to 0xFFFF is stored as itself, so the string "7" gives 55; the number
    // 7, or a longer text such as "65", is taken as a code.
    if (text.empty() || end < text.size() || character > 0xFFFF || kind == JsonObjectType::Number)
        return StoreInteger(type, place, text); // Its code.
    type.WriteInteger(place, character);
    return true;
}

bool StoreFloat(const Type& type, void* place, std::string text)
{
    std::erase(text, ','); // Between thousands.
    double number = 0;
    if (!ReadNumber(text, number))
        return false;
    // 1e39 is a finite double but infinite as a float, so it is refused; an infinity written as
    // such passes.
    if (type.Value().size == sizeof(float) && std::isfinite(number) && std::isinf(static_cast<float>(number)))
        return false;
    type.WriteFloat(place, number);
    return true;
}

bool StoreBool(const Type& type, void* place, std::string_view text)
{
    const std::string word(Trimmed(text));
    const bool isTrue = strcasecmp(word.c_str(), "true") == 0;
    if (!isTrue && strcasecmp(word.c_str(), "false") != 0)
        return false;
    type.WriteInteger(place, isTrue);
    return true;
}

bool StoreText(const Type& type, void* place, const std::string& text, JsonObjectType kind)
{
    if (&type == &Engine::TypeOf<TimePoint>())
        return ReadTime(text, *static_cast<TimePoint*>(place));
    if (&type == &Engine::TypeOf<TimeSpan>())
        return ReadSpan(text, *static_cast<TimeSpan*>(place));
    switch (type.Kind()) {
    case TypeKind::Bool:
        return StoreBool(type, place, text);
    case TypeKind::Integer:
        return StoreInteger(type, place, text);
    case TypeKind::Character:
        return StoreCharacter(type, place, text, kind);
    case TypeKind::Float:
        return StoreFloat(type, place, text);
    case TypeKind::Text:
        *static_cast<std::string*>(place) = text;
        return true;
    case TypeKind::Enumeration:
        // Names go first; any other text must be an integer, which need not belong to a member.
        if (const Engine::EnumerationMember* member = type.MemberNamed(text)) {
            type.WriteInteger(place, member->value);
            return true;
        }
        return StoreInteger(type, place, text);
    default:
        return false;
    }
}

// Reads into values that have just been made. What does not fit is logged: a number is 0 then, anything else keeps its
// default.
class JsonDeserializer {
public:
    // What a null does to a pointer or an optional: NullEmpties resets it, NullIsDefault leaves it
    // as it is, and FillElement then gives empty pointers in lists and maps an object.
    enum class Holders { NullEmpties, NullIsDefault };

    JsonDeserializer(StringNullTreatment nulls, Holders holders)
        : nulls(nulls)
        , holders(holders)
    {
    }

    void Read(const Type& type, void* place, const PropertyTree& tree, const std::string& name)
    {
        switch (type.Kind()) {
        case TypeKind::Record:
            return ReadObject(type, place, tree);
        case TypeKind::Optional:
        case TypeKind::Pointer:
            return ReadHeld(type, place, tree, name);
        case TypeKind::Sequence:
            return ReadSequence(type, place, tree, name);
        case TypeKind::Map:
            return ReadMap(type, place, tree, name);
        default:
            Refuse(name, tree.HasSequentialLayout() ? "[...]" : "{...}");
        }
    }

private:
    static void Refuse(const std::string& name, std::string_view value)
    {
        Log::ErrorFormat("Can't parse and match type for field: {0} with value '{1}'", name, value);
    }

    void Read(const Type& type, void* place, const JsonProperty& property, const std::string& name)
    {
        const bool isHolder = type.Kind() == TypeKind::Pointer || type.Kind() == TypeKind::Optional;
        if (property.IsNull() && (isHolder || nulls == StringNullTreatment::Default)) {
            if (isHolder && holders == Holders::NullEmpties)
                type.Holder().reset(place);
            return;
        }
        if (isHolder) {
            if (void* held = type.Holder().create(place, type.Holder().heldType()))
                return Read(type.Holder().heldType(), held, property, name);
        } else if (StoreText(type, place, property.Value(), property.ObjectType())) {
            return;
        }
        Refuse(name, property.Value());
        // The field may have had another default, such as 5 or true; after a refusal it is 0 or
        // false. Enumerations and texts are left alone.
        if (type.Kind() == TypeKind::Float)
            type.WriteFloat(place, 0);
        else if (type.Kind() == TypeKind::Integer || type.Kind() == TypeKind::Bool
            || type.Kind() == TypeKind::Character)
            type.WriteInteger(place, 0);
    }

    // Calls back with the key and either a property or a tree.
    template<class Visit>
    static void ForEach(const PropertyTree& tree, Visit visit)
    {
        for (const auto& [key, property] : tree.Properties())
            visit(key, *property);
        for (const auto& [key, subTree] : tree.PropertyTrees())
            visit(key, *subTree);
    }

    void ReadObject(const Type& type, void* object, const PropertyTree& tree)
    {
        // A class that reads itself gets the whole tree and returns early: its fields are not
        // matched here, and OnDeserialization is not called.
        if (const Type& custom = Engine::TypeOf<ICustomJsonSerialization>(); type.Is(custom)) {
            static_cast<ICustomJsonSerialization*>(type.Cast(object, custom))->Deserialize(tree);
            return;
        }
        if (&type == &Engine::TypeOf<PropertyTree>()) {
            static_cast<PropertyTree*>(object)->SetSequentialLayout(tree.HasSequentialLayout());
            return static_cast<PropertyTree*>(object)->Update(tree);
        }
        // Keys without a matching field are passed over in silence. Members that the tree lacks
        // are not touched, which keeps their defaults or, in a patch, their present values.
        ForEach(tree, [&](const std::string& key, const auto& value) {
            if (const Type::InheritedField* field = FindJsonField(type, key))
                Read(field->field->ValueType(), field->In(object), value, key);
        });
        if (const Type& callback = Engine::TypeOf<IDeserializationCallback>(); type.Is(callback))
            static_cast<IDeserializationCallback*>(type.Cast(object, callback))->OnDeserialization();
    }

    void ReadHeld(const Type& type, void* holder, const PropertyTree& tree, const std::string& name)
    {
        const Type* held = &type.Holder().heldType();
        const auto typeName = tree.GetProperty("core_InstanceType");
        if (typeName && !typeName->Value().empty()) {
            // A type named in the tree must fit the declared one. Otherwise the error is logged
            // and the declared type is used.
            const Type* wanted = ReflectionUtility::GetTypeIncludingFormerNames(typeName->Value());
            if (wanted && wanted->Is(*held))
                held = wanted;
            else
                Log::ErrorFormat("The type '{0}' of '{1}' is {2}.", typeName->Value(), name,
                    wanted ? "no " + held->FullName() : "unknown");
        }
        // A patch without a type name goes into the object that is there, read as its actual
        // class. With a name, or with nothing there, a new object is made; an optional counts as
        // having none.
        const Type* present = type.Kind() == TypeKind::Pointer ? type.Holder().dynamicType(holder) : nullptr;
        if (tree.IsPartial() && present && !typeName)
            Read(*present, type.Holder().dynamicObject(holder), tree, name);
        else if (void* object = type.Holder().create(holder, *held))
            Read(*held, object, tree, name);
        else
            Refuse(name, held->FullName());
    }

    // A null or refused element could leave an empty pointer in the list or map; with
    // NullIsDefault it gets an object of the declared type.
    void FillElement(const Type& type, void* element) const
    {
        if (holders == Holders::NullIsDefault && type.Kind() == TypeKind::Pointer && !type.Holder().get(element))
            type.Holder().create(element, type.Holder().heldType());
    }

    void ReadSequence(const Type& type, void* sequence, const PropertyTree& tree, const std::string& name)
    {
        const Engine::SequenceOperations& operations = type.Sequence();
        if (!operations.hasFixedLength && !tree.IsPartial())
            operations.resize(sequence, 0);
        // A patch may leave a gap before an element, which default ones fill.
        constexpr std::size_t widestGap = 100;
        std::size_t size = tree.IsPartial() ? operations.size(sequence) : 0;
        // Keeps one wild index from making the list huge. A patch with 1 entry for a list of 3 has
        // the limit 3 + 1 + 100 = 104, so 103 is the highest index taken.
        const std::size_t limit = size + tree.Properties().size() + tree.PropertyTrees().size() + widestGap;
        // An object in the place of a list gives its values in their order.
        const bool hasIndices = tree.IsPartial() || tree.HasSequentialLayout();
        std::size_t next = 0;
        const auto readIndex = [&](const std::string& key, std::size_t& index) {
            if (hasIndices)
                return ReadNumber(key, index) && index < limit;
            index = next++;
            return true;
        };
        // This pass only finds the size and reports bad indices, so that the list is resized once,
        // before any element is read. The second pass skips the bad ones without a word.
        ForEach(tree, [&](const std::string& key, const auto&) {
            if (std::size_t index = 0; readIndex(key, index))
                size = std::max(size, index + 1);
            else
                Refuse(name, "index " + key);
        });
        if (!operations.resize(sequence, size)) {
            Refuse(name, std::to_string(size) + " elements");
            return;
        }
        // Both passes must number the values alike, so the count starts again.
        next = 0;
        ForEach(tree, [&](const std::string& key, const auto& value) {
            if (std::size_t index = 0; readIndex(key, index))
                Read(operations.elementType(), operations.at(sequence, index), value, Format("array[{0}]", index));
        });
        for (std::size_t index = 0; index < size; index++)
            FillElement(operations.elementType(), operations.at(sequence, index));
    }

    void ReadMap(const Type& type, void* map, const PropertyTree& tree, const std::string& name)
    {
        const Engine::MapOperations& operations = type.Map();
        const Type& keyType = operations.keyType();
        if (!tree.IsPartial())
            operations.clear(map);
        // The created key belongs to this code, and `drop` deletes it on each way out of the
        // callback, refusals included.
        const auto drop = [&](void* key) { keyType.Delete(key); };
        ForEach(tree, [&](const std::string& text, const auto& value) {
            const std::unique_ptr<void, decltype(drop)> key(keyType.Create(), drop);
            // Keys are read as strings, so "7" for a character key is the character and not the
            // code 7. A key that does not fit loses only its own entry; the rest is still read.
            if (!key || !StoreText(keyType, key.get(), text, JsonObjectType::String))
                return Refuse(name, text);
            // In a patch this may find an entry that is already there, and the value is then read
            // over it.
            void* element = operations.findOrAdd(map, key.get());
            Read(operations.valueType(), element, value, text);
            FillElement(operations.valueType(), element);
        });
    }

    StringNullTreatment nulls;
    Holders holders;
};

} // namespace

void Json::DeserializeInto(const Type& type, void* value, const PropertyTree& tree, StringNullTreatment nulls)
{
    // At the top there is no field, so the name of the type stands in for one in the error
    // messages.
    JsonDeserializer(nulls, JsonDeserializer::Holders::NullEmpties).Read(type, value, tree, type.FullName());
}

void Json::DeserializeSettingsInto(const Type& type, void* value, const PropertyTree& tree)
{
    JsonDeserializer(StringNullTreatment::Default, JsonDeserializer::Holders::NullIsDefault)
        .Read(type, value, tree, type.FullName());
}

} // namespace Halvern
