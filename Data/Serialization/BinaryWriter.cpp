/*
 * Turns a described object into bytes in two walks over the same objects, which must not change in
 * between. The first counts how many pointers lead to each object; the second writes each value as
 * a header and its content, and gives a shared object a number that later pointers refer to. Names
 * and types go into two tables that fill up while the body is written but stand before it in the
 * result, so the body has a buffer of its own. Tables, counts and numbers belong to one result, so
 * each call of Serialize makes a new writer.
 */
#include "Data/Serialization/BinaryFormat.h"
#include "Data/Serialization/BinarySerializer.h"

#include <algorithm>
#include <bit>
#include <map>
#include <vector>

namespace Halvern::Serialization {
namespace {

using Engine::Type;
using Engine::TypeKind;

// Appends to one growing buffer. Numbers of several bytes go lowest byte first, whatever the order
// of the platform.
class ByteWriter {
public:
    std::string bytes;

    void Integer(std::uint64_t value, std::size_t size)
    {
        // 0x0102 in two bytes becomes 02 01. The size may be 8 at most, as a shift by 64 bits is
        // undefined.
        for (std::size_t i = 0; i < size; i++)
            bytes += static_cast<char>(value >> (8 * i));
    }
    // One byte for the size, then as few as the value needs.
    void Number(std::int64_t value)
    {
        // One byte holds 1 to 255 without a sign, two bytes hold a signed number: 200 becomes 01
        // c8, -1 becomes 02 ff ff, and 40000 is too large for two, so it takes four. Zero is the
        // size byte alone.
        const int size = value == 0 ? 0 : value > 0 && value <= 255 ? 1 : value == std::int16_t(value) ? 2 : 4;
        // Checked before anything is written, as four bytes would cut off the rest of a larger
        // value.
        if (value != std::int32_t(value))
            throw std::logic_error("Too much for one save.");
        Integer(static_cast<std::uint64_t>(size), 1);
        Integer(static_cast<std::uint64_t>(value), static_cast<std::size_t>(size));
    }
    void Text(std::string_view text)
    {
        // The length takes seven bits a byte, lowest first, and the top bit tells that more
        // follow: 300 becomes ac 02, while 5 is just 05.
        std::size_t length = text.size();
        for (; length >= 0x80; length >>= 7)
            Integer((length & 0x7f) | 0x80, 1);
        Integer(length, 1);
        bytes += text;
    }
};

// Gives each entry an index at its first use.
class Table {
public:
    int IndexOf(const std::string& entry)
    {
        // For a known entry emplace changes nothing and yields its old index. A new one gets the
        // count so far, which is also its place in entries.
        const auto [place, isNew] = indices.emplace(entry, static_cast<int>(entries.size()));
        if (isNew)
            entries.push_back(entry);
        return place->second;
    }
    void WriteTo(ByteWriter& writer) const
    {
        writer.Number(static_cast<std::int64_t>(entries.size()));
        // The order gives the indices, so they are not written. A byte before each entry tells
        // whether a text follows.
        for (const std::string& entry : entries) {
            writer.Integer(!entry.empty(), 1);
            if (!entry.empty())
                writer.Text(entry);
        }
    }

private:
    std::map<std::string, int> indices;
    std::vector<std::string> entries;
};

class BinaryWriter {
public:
    std::string Write(const Type& type, const void* value)
    {
        // Has to be complete first: at the first pointer to an object WriteElement must know
        // already whether others follow.
        CountPointers(type, const_cast<void*>(value), 0);
        WriteElement(type, const_cast<void*>(value), "Root", nullptr, 0);
        ByteWriter all;
        // Not before the body is done, since writing it adds entries to both tables.
        names.WriteTo(all);
        types.WriteTo(all);
        return all.bytes + body.bytes;
    }

private:
    // Kept by address. The count is final before the first id is given.
    struct SharedObject {
        int pointers = 0;
        int id = 0; // 0 until it is written.
    };

    static void CheckDepth(int depth)
    {
        // Bounds the recursion of both walks. Holders pass their depth on unchanged, so they do
        // not count as a level.
        if (depth > DeepestElement)
            throw std::logic_error("Objects are nested too deeply to be saved.");
    }

    // Finds the objects that several pointers share.
    void CountPointers(const Type& type, void* value, int depth)
    {
        CheckDepth(depth);
        if (IsHolder(type)) {
            void* object = type.Holder().dynamicObject(value);
            const Type* objectType = object ? type.Holder().dynamicType(value) : nullptr;
            // A pointed-to object is searched at its first pointer and just counted at the others,
            // which also ends the walk where objects point back at each other. Other holders are
            // searched each time. An object without a described type is passed over here;
            // WriteElement throws for it.
            if (objectType && (type.Kind() != TypeKind::Pointer || ++sharedObjects[object].pointers == 1))
                CountPointers(*objectType, object, depth);
        } else if (type.Kind() == TypeKind::Record) {
            for (const Type::InheritedField& field : type.AllFields())
                CountPointers(field.field->ValueType(), field.In(value), depth + 1);
        } else if (type.Kind() == TypeKind::Map) {
            type.Map().forEach(
                value, [&](const void*, void* item) { CountPointers(type.Map().valueType(), item, depth + 1); });
        } else if (type.Kind() == TypeKind::Sequence && !IsByteArray(type)) {
            for (std::size_t i = 0; i < type.Sequence().size(value); i++)
                CountPointers(type.Sequence().elementType(), type.Sequence().at(value, i), depth + 1);
        }
    }

    void WriteHeader(Element element, const std::string& name, const Type* type)
    {
        // The kind comes first because it decides what follows the header: nothing, a number,
        // content, or a number and content.
        body.Integer(static_cast<std::uint64_t>(element), 1);
        body.Number(names.IndexOf(name));
        WriteType(type);
    }

    // With the types that it is made of.
    static bool HasName(const Type& type)
    {
        // Goes down through the arguments, so a described container of an undescribed class has no
        // name either.
        return !type.GenericName().empty()
            && std::ranges::all_of(type.GenericArguments(), [](const Type* argument) { return HasName(*argument); });
    }

    // Null stands for a type that need not be told: it is the expected one, or the element is none
    // or a reference.
    void WriteType(const Type* type)
    {
        if (type && !HasName(*type))
            throw std::logic_error(
                std::string("A type that is not described cannot be saved: ") + type->CppType().name());
        body.Number(types.IndexOf(type ? type->QualifiedName() : ""));
    }

    // A holder leaves no trace of its own: what it holds is written in its place, under its actual
    // type. The expected type is the one that the surroundings have declared, so a type is named
    // just where it differs, such as a derived class in a pointer to its base.
    void WriteElement(const Type& type, void* value, const std::string& name, const Type* expected, int depth)
    {
        CheckDepth(depth);
        if (IsHolder(type)) {
            void* object = type.Holder().dynamicObject(value);
            const Type* objectType = type.Holder().dynamicType(value);
            if (object && !objectType)
                throw std::logic_error("An object whose class is not described cannot be saved: " + name);
            if (!object)
                return WriteHeader(Element::Null, name, nullptr);
            if (type.Kind() == TypeKind::Pointer && sharedObjects[object].pointers > 1)
                return WriteShared(*objectType, object, name, expected, depth);
            return WriteElement(*objectType, object, name, expected, depth);
        }
        // Counted before the content, so an outer object has a lower number than those inside it.
        lastId += !IsSimple(type); // Every object has its number, though only shared ones show it.
        WriteHeader(KindOf(type), name, &type == expected ? nullptr : &type);
        WriteContent(type, value, depth);
    }

    // The first pointer writes the object with its number, later ones just the number. If a root
    // record has number 1 and its first field points to a shared record, that becomes 2, and a
    // second pointer to it is a reference to 2.
    void WriteShared(const Type& type, void* object, const std::string& name, const Type* expected, int depth)
    {
        int& id = sharedObjects[object].id;
        if (id != 0) {
            WriteHeader(Element::Reference, name, nullptr);
            return body.Number(id);
        }
        // Set before the content is written, so that a pointer back from inside the object finds
        // the number and becomes a reference instead of endless recursion.
        id = ++lastId;
        const Type* written = &type == expected ? nullptr : &type;
        switch (KindOf(type)) {
        case Element::Collection:
            WriteHeader(Element::CollectionWithId, name, written);
            break;
        case Element::Dictionary:
            WriteHeader(Element::DictionaryWithId, name, written);
            break;
        case Element::SingleArray:
            WriteHeader(Element::SingleArrayWithId, name, written);
            break;
        case Element::ComplexObject:
            WriteHeader(Element::ComplexObjectWithId, name, written);
            break;
        default:
            throw std::logic_error("A shared simple value cannot be saved: " + name);
        }
        body.Number(id);
        WriteContent(type, object, depth);
    }

    static Element KindOf(const Type& type)
    {
        // Asked first, because byte arrays are sequences by kind and yet are written as one simple
        // value.
        if (IsSimple(type))
            return Element::SimpleObject;
        switch (type.Kind()) {
        case TypeKind::Record:
            return Element::ComplexObject;
        case TypeKind::Map:
            return Element::Dictionary;
        case TypeKind::Sequence:
            return type.Sequence().hasFixedLength ? Element::SingleArray : Element::Collection;
        default:
            throw std::logic_error("Unknown simple type: " + type.FullName());
        }
    }

    // Calls WriteElement for each part, one level deeper. The order of counts, types and items is
    // the format itself, so a change here makes different bytes.
    void WriteContent(const Type& type, void* value, int depth)
    {
        if (IsSimple(type))
            return WriteSimple(type, value);
        if (type.Kind() == TypeKind::Record) {
            const auto& fields = type.AllFields();
            body.Number(static_cast<std::int64_t>(fields.size()));
            for (const Type::InheritedField& field : fields) {
                // The declared type may be a holder, but the object inside is what gets compared
                // and written.
                const Type& declared = field.field->ValueType();
                WriteElement(declared, field.In(value), field.field->Name(), &WithoutHolder(declared), depth + 1);
            }
        } else if (type.Kind() == TypeKind::Map) {
            const Type& keyType = type.Map().keyType();
            const Type& valueType = type.Map().valueType();
            WriteType(&keyType);
            WriteType(&WithoutHolder(valueType));
            body.Number(0); // A container has no members besides its items.
            body.Number(static_cast<std::int64_t>(type.Map().size(value)));
            type.Map().forEach(value, [&](const void* key, void* item) {
                // Keys and values alternate, both without a name; their order is that of forEach.
                WriteElement(keyType, const_cast<void*>(key), "", &keyType, depth + 1);
                WriteElement(valueType, item, "", &WithoutHolder(valueType), depth + 1);
            });
        } else {
            const Engine::SequenceOperations& sequence = type.Sequence();
            const Type& itemType = WithoutHolder(sequence.elementType());
            WriteType(&itemType);
            body.Number(0); // No members; for an array, the index of its first item.
            body.Number(static_cast<std::int64_t>(sequence.size(value)));
            for (std::size_t i = 0; i < sequence.size(value); i++)
                WriteElement(sequence.elementType(), sequence.at(value, i), "", &itemType, depth + 1);
        }
    }

    void WriteSimple(const Type& type, void* value)
    {
        body.Integer(1, 1); // Present.
        if (type.Kind() == TypeKind::Text) {
            body.Text(*static_cast<const std::string*>(value));
        } else if (type.Kind() == TypeKind::Sequence) {
            const std::size_t length = type.Sequence().size(value);
            body.Number(static_cast<std::int64_t>(length));
            // An empty array has no first item whose address could be taken. The bytes are copied
            // in one go from there, so they must lie side by side.
            if (length > 0)
                body.bytes.append(static_cast<const char*>(type.Sequence().at(value, 0)), length);
        } else if (IsTimeSpan(type)) {
            body.Integer(static_cast<std::uint64_t>(static_cast<const TimeSpan*>(value)->count()), sizeof(TimeSpan));
        } else if (IsTimePoint(type)) {
            const TimeSpan since1970 = static_cast<const TimePoint*>(value)->time_since_epoch();
            // Added without a sign, so that moments before 1970 come out right: -1 wraps round to
            // TicksBefore1970 - 1.
            body.Integer(static_cast<std::uint64_t>(since1970.count()) + TicksBefore1970, sizeof(TimeSpan));
        } else if (type.Kind() == TypeKind::Float) {
            const double number = type.ReadFloat(value);
            // Back to the width of the type before the bits are taken, as a double has another
            // layout: a float of 1 is stored as 00 00 80 3f.
            const std::uint64_t bits = type.Value().size == sizeof(float)
                ? std::bit_cast<std::uint32_t>(static_cast<float>(number))
                : std::bit_cast<std::uint64_t>(number);
            body.Integer(bits, type.Value().size);
        } else {
            // The low bytes keep a negative number intact: -2 in two bytes is fe ff.
            body.Integer(static_cast<std::uint64_t>(type.ReadInteger(value)), StoredSize(type));
        }
    }

    ByteWriter body;
    Table names;
    Table types;
    std::map<void*, SharedObject> sharedObjects;
    int lastId = 0;
};

} // namespace

std::string BinarySerializer::Serialize(const Type& type, const void* value)
{
    return BinaryWriter().Write(type, value);
}

} // namespace Halvern::Serialization
