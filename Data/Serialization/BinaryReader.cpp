/*
 * Reads a binary save into a value whose type is known only at run time. Deserialize makes a
 * BinaryReader, which loads the tables of names and types and then one root element. ReadElement
 * matches an element to its destination, ReadContent picks the method for its kind, and those for
 * members, maps and sequences call ReadElement again for what is inside. They share one ByteReader
 * as their cursor, so the order of reads has to be that of the format. A mismatch throws, and the
 * value may then be filled in part.
 */
#include "Data/Serialization/BinaryFormat.h"
#include "Data/Serialization/BinarySerializer.h"

#include "Core/Serialization/Json.h"
#include "Engine/Types/Types.h"

#include <bit>
#include <map>
#include <memory>
#include <new>
#include <vector>

namespace Halvern::Serialization {
namespace {

using Engine::Type;
using Engine::TypeKind;

[[noreturn]] void Fail(const std::string& reason)
{
    throw BinaryFormatException("An error occured during the deserialization: " + reason);
}

// Never reads past the end, and never believes a count that the bytes left cannot hold.
class ByteReader {
public:
    explicit ByteReader(std::string_view bytes)
        : rest(bytes)
    {
    }

    std::string_view Bytes(std::size_t count)
    {
        if (count > rest.size())
            Fail("The data ends too early.");
        const std::string_view taken = rest.substr(0, count);
        rest.remove_prefix(count);
        return taken;
    }
    std::uint64_t Integer(std::size_t size)
    {
        std::uint64_t value = 0;
        int shift = 0;
        for (const char byte : Bytes(size)) {
            // Lowest byte first: the bytes 34 12 give 0x34 | 0x12 << 8 = 0x1234. The cast keeps a
            // byte such as FF from setting all higher bits. A size above 8 would shift past the 64
            // bits.
            value |= std::uint64_t(static_cast<unsigned char>(byte)) << shift;
            shift += 8;
        }
        return value;
    }
    std::int32_t Number()
    {
        // The first byte tells the width of what follows. 00 is the value 0 by itself, 01 C8 gives
        // 200 since a single byte has no sign, 02 FF FF gives -1, and anything else is followed by
        // four bytes.
        switch (Integer(1)) {
        case 0:
            return 0;
        case 1:
            return static_cast<std::int32_t>(Integer(1));
        case 2:
            return static_cast<std::int16_t>(Integer(2));
        default:
            return static_cast<std::int32_t>(Integer(4));
        }
    }
    // Of things that take one byte at least.
    std::size_t Count()
    {
        const std::int32_t count = Number();
        if (count < 0 || static_cast<std::size_t>(count) > rest.size())
            Fail("More items than the data can hold.");
        return static_cast<std::size_t>(count);
    }
    std::string_view Text()
    {
        std::uint64_t length = 0;
        // Each byte holds seven bits of the length, lowest first, and its high bit says that more
        // follow: AC 02 gives 44 + (2 << 7) = 300. The fifth byte has shift 28, and a sixth is
        // refused.
        for (int shift = 0;; shift += 7) {
            const std::uint64_t part = Integer(1);
            if (shift > 28)
                Fail("A text of impossible length.");
            length |= (part & 0x7f) << shift;
            if (part < 0x80)
                return Bytes(length);
        }
    }
    std::vector<std::string> Table()
    {
        std::vector<std::string> entries(Count());
        for (std::string& entry : entries) {
            if (Flag())
                entry = Text();
        }
        return entries;
    }
    bool Flag()
    {
        const std::uint64_t flag = Integer(1);
        if (flag > 1)
            Fail("A flag that is neither set nor unset.");
        return flag;
    }
    bool IsAtEnd() const { return rest.empty(); }

private:
    std::string_view rest;
};

// A value of a type known at run time.
class AnyValue {
public:
    explicit AnyValue(const Type& type)
        : type(type)
    {
        // Checked before the allocation, because no destructor runs for a constructor that throws,
        // and the memory would stay taken.
        if (!type.Value().construct)
            Fail("No value can be made of type " + type.FullName() + ".");
        place = ::operator new(type.Value().size, std::align_val_t(type.Value().alignment));
        type.Value().construct(place);
    }
    AnyValue(const AnyValue&) = delete;
    AnyValue& operator=(const AnyValue&) = delete;
    ~AnyValue()
    {
        type.Value().destroy(place);
        ::operator delete(place, std::align_val_t(type.Value().alignment));
    }

    const Type& type;
    void* place;
};

// Containers of one kind are the same to a save, whichever classes the program has for them.
bool IsSame(const Type& a, const Type& b)
{
    return &a == &b
        || (a.Kind() == b.Kind() && !a.GenericArguments().empty() && a.QualifiedName() == b.QualifiedName());
}

class BinaryReader {
public:
    explicit BinaryReader(std::string_view bytes)
        : reader(bytes)
    {
    }

    void Read(const Type& type, void* value)
    {
        names = reader.Table();
        // A type that is no longer there gets a null pointer and no failure yet. It matters only
        // when an element cannot be read without it.
        for (const std::string& name : reader.Table())
            types.push_back({name, name.empty() ? nullptr : Engine::Types::Registry().FindIncludingFormerNames(name)});
        ReadElement(type, value, nullptr, 0);
        if (!reader.IsAtEnd())
            Fail("Bytes are left over.");
    }

private:
    struct StoredType {
        std::string name;
        const Type* type; // None also for one that no longer exists.
        bool IsUnknown() const { return !type && !name.empty(); }
    };

    template<class T>
    T Entry(const std::vector<T>& table)
    {
        const std::int32_t index = reader.Number();
        if (index < 0 || static_cast<std::size_t>(index) >= table.size())
            Fail("An index outside its table.");
        return table[static_cast<std::size_t>(index)];
    }

    // Into a value of the given type, or past the element when there is none.
    void ReadElement(const Type* destination, void* value, const Type* expected, int depth)
    {
        // The root has depth 0, so depth 64 is still read and 65 is refused, which bounds the
        // recursion.
        if (depth > DeepestElement)
            Fail("Objects are nested too deeply.");
        const auto element = static_cast<Element>(reader.Integer(1));
        const std::string name = Entry(names);
        const StoredType stored = Entry(types);
        // The expected type steps in both when none was stored and when the stored one no longer
        // exists.
        const Type* type = stored.type ? stored.type : expected;
        // The value keeps what it held before.
        if (element == Element::Null)
            return;
        // Comes before the check for a type, since only an id follows and the object was given its
        // type earlier.
        if (element == Element::Reference)
            return ReadReference(destination, value);
        if (!type)
            FailToResolve(name, stored);
        // There is no destination for a member that the program no longer has. A value is made
        // just to read into, and it is kept until the reader is gone.
        if (!destination) {
            // Read all the same: later elements may refer to what is inside.
            skipped.push_back(std::make_unique<AnyValue>(*type));
            destination = type;
            value = skipped.back()->place;
        }
        const int id = HasId(element) ? reader.Number() : 0;
        if (IsHolder(*destination)) {
            void* object = destination->Holder().create(value, *type);
            // The holder refused the type. If the stored type is unknown, it was the expected one
            // that was tried, so the message names the missing type instead.
            if (!object && stored.IsUnknown())
                FailToResolve(name, stored);
            if (!object)
                Fail("Member '" + name + "' cannot hold an object of type " + type->FullName() + ".");
            // Done before the content is read, so that something inside can refer back to the
            // object that holds it.
            if (id != 0)
                Remember(id, *destination, value);
            return ReadContent(element, *type, object, depth);
        }
        if (!IsSame(*type, *destination))
            Fail("Member '" + name + "' is no longer of type " + type->FullName() + ".");
        ReadContent(element, *destination, value, depth);
    }
    void ReadElement(const Type& destination, void* value, const Type* expected, int depth)
    {
        ReadElement(&destination, value, expected, depth);
    }

    [[noreturn]] static void FailToResolve(const std::string& member, const StoredType& stored)
    {
        Fail("Unable to resolve type of member '" + member
            + "'. It is possible that it was removed. Removing members will break backwards compatibility with old "
              "data. The type was '"
            + stored.name + "'.");
    }

    static bool HasId(Element element)
    {
        // Relies on the numbers of the kinds: 8 and those from 10 on have an id, while 9 is a
        // Reference and is dealt with earlier. A number above 13 counts too, and ReadContent
        // refuses it at the latest.
        return element == Element::ComplexObjectWithId || element >= Element::CollectionWithId;
    }

    void Remember(int id, const Type& holderType, const void* holder)
    {
        // Without a way to assign the holder there can be no second one for the same object, so
        // nothing is kept for the id.
        if (!holderType.Value().assign)
            return;
        auto& kept = sharedObjects[id];
        kept = std::make_unique<AnyValue>(holderType);
        holderType.Value().assign(kept->place, holder);
    }

    void ReadReference(const Type* destination, void* value)
    {
        const auto found = sharedObjects.find(reader.Number());
        if (found == sharedObjects.end())
            Fail("A reference to an object that was not read before.");
        if (!destination)
            return;
        // Assigning needs the very same holder type on both sides. Remember keeps only holders
        // that have assign, so it can be called here.
        if (&found->second->type != destination)
            Fail("A reference to an object of another type.");
        destination->Value().assign(value, found->second->place);
    }

    void ReadContent(Element element, const Type& type, void* value, int depth)
    {
        switch (element) {
        case Element::SimpleObject:
            if (IsSimple(type))
                return ReadSimple(type, value);
            break;
        case Element::ComplexObject:
        case Element::ComplexObjectWithId:
            if (type.Kind() == TypeKind::Record)
                return ReadMembers(type, value, depth);
            break;
        case Element::Dictionary:
        case Element::DictionaryWithId:
            if (type.Kind() == TypeKind::Map)
                return ReadMap(type, value, depth);
            break;
        case Element::Collection:
        case Element::CollectionWithId:
        case Element::SingleArray:
        case Element::SingleArrayWithId:
            if (type.Kind() == TypeKind::Sequence)
                return ReadSequence(element, type, value, depth);
            break;
        // The MultiArray kinds have no method to read them and end in the failure below, as do
        // unknown numbers.
        default:
            break;
        }
        Fail("An element of kind " + std::to_string(static_cast<int>(element)) + " for type " + type.FullName() + ".");
    }

    void ReadMembers(const Type& type, void* object, int depth)
    {
        for (std::size_t left = reader.Count(); left > 0; left--) {
            // A look ahead: the name is needed to find the field, and then the cursor goes back
            // because ReadElement reads kind and name again.
            const ByteReader start = reader;
            reader.Integer(1);
            const std::string name = Entry(names);
            reader = start;
            // Found by name, so fields may change their order, and a field that the data lacks
            // keeps its value.
            const Type::InheritedField* field = type.FindField(name);
            if (!field)
                ReadElement(nullptr, nullptr, nullptr, depth + 1);
            else
                ReadElement(
                    field->field->ValueType(), field->In(object), &WithoutHolder(field->field->ValueType()), depth + 1);
        }
        // Called only when all members have been read, with the objects inside them.
        if (const Type& callback = Engine::TypeOf<IDeserializationCallback>(); type.Is(callback))
            static_cast<IDeserializationCallback*>(type.Cast(object, callback))->OnDeserialization();
    }

    void ReadMap(const Type& type, void* map, int depth)
    {
        const Type* keyType = Entry(types).type;
        const Type* valueType = Entry(types).type;
        ReadNoMembers();
        for (std::size_t left = reader.Count(); left > 0; left--) {
            const AnyValue key(type.Map().keyType());
            ReadElement(key.type, key.place, keyType, depth + 1);
            try {
                // Read where it lies in the map, so a key that occurs twice fills the same value
                // again.
                ReadElement(type.Map().valueType(), type.Map().findOrAdd(map, key.place), valueType, depth + 1);
            } catch (const BinaryFormatException& problem) {
                // Adds the key to the message on the way out. In nested maps each level with text
                // keys adds its own, the innermost first.
                if (key.type.Kind() != TypeKind::Text)
                    throw;
                throw BinaryFormatException(
                    std::string(problem.what()) + " It belongs to '" + *static_cast<std::string*>(key.place) + "'.");
            }
        }
    }

    void ReadSequence(Element element, const Type& type, void* sequence, int depth)
    {
        const Type* itemType = Entry(types).type;
        // Both forms have a number in this place, a first index for arrays and a count of members
        // for collections. It has to be taken before the count of items.
        if (element == Element::SingleArray || element == Element::SingleArrayWithId)
            reader.Number(); // The index of its first item, which is 0 here whatever it was.
        else
            ReadNoMembers();
        const std::size_t count = reader.Count();
        if (!type.Sequence().resize(sequence, count))
            Fail("A list of the wrong length.");
        for (std::size_t i = 0; i < count; i++)
            ReadElement(type.Sequence().elementType(), type.Sequence().at(sequence, i), itemType, depth + 1);
    }

    void ReadNoMembers()
    {
        if (reader.Number() != 0)
            Fail("A container with members.");
    }

    void ReadSimple(const Type& type, void* value)
    {
        // An unset flag means that no content follows, and the value stays as it is.
        if (!reader.Flag())
            return;
        if (type.Kind() == TypeKind::Text) {
            *static_cast<std::string*>(value) = reader.Text();
        } else if (type.Kind() == TypeKind::Sequence) {
            const std::string_view bytes = reader.Bytes(reader.Count());
            type.Sequence().resize(value, bytes.size());
            if (!bytes.empty())
                bytes.copy(static_cast<char*>(type.Sequence().at(value, 0)), bytes.size());
        } else if (IsTimeSpan(type)) {
            *static_cast<TimeSpan*>(value) = TimeSpan(static_cast<std::int64_t>(reader.Integer(sizeof(TimeSpan))));
        } else if (IsTimePoint(type)) {
            // Unsigned, so that an earlier time wraps round and the cast makes it negative: one
            // tick less than TicksBefore1970 gives -1.
            const std::uint64_t ticks = reader.Integer(sizeof(TimeSpan)) - TicksBefore1970;
            *static_cast<TimePoint*>(value) = TimePoint(TimeSpan(static_cast<std::int64_t>(ticks)));
        } else if (type.Kind() == TypeKind::Float) {
            const std::uint64_t bits = reader.Integer(type.Value().size);
            type.WriteFloat(value,
                type.Value().size == sizeof(float) ? std::bit_cast<float>(static_cast<std::uint32_t>(bits))
                                                   : std::bit_cast<double>(bits));
        } else {
            type.WriteInteger(value, static_cast<std::int64_t>(reader.Integer(StoredSize(type))));
        }
    }

    ByteReader reader;
    std::vector<std::string> names;
    std::vector<StoredType> types;
    // By id. These copies of the holders live until the reader is gone, so a reference can come at
    // any later point in the data.
    std::map<int, std::unique_ptr<AnyValue>> sharedObjects;
    std::vector<std::unique_ptr<AnyValue>> skipped;
};

} // namespace

void BinarySerializer::Deserialize(const Type& type, void* value, std::string_view bytes)
{
    BinaryReader(bytes).Read(type, value);
}

} // namespace Halvern::Serialization
