#pragma once

#include "Engine/Base/Ref.h"
#include "Engine/Base/Vectors.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>
#include <vector>

namespace Engine {

class SceneObject;
class Component;
class Type;

enum class TypeKind {
    Opaque, // Not described: can be copied at most.
    Bool,
    Integer,   // 8 to 64 bits, signed or not.
    Float,     // 32 or 64 bits.
    Character, // One UTF-16 code unit.
    Text,      // UTF-8.
    Enumeration,
    Record,    // Fields by name. Classes, components and assets too.
    Reference, // Ref<T>.
    Pointer,   // Owns or shares an object whose class may be derived.
    Optional,
    Sequence,
    Map,
};

// A note that a description puts on a type or a field, found again by its class.
struct Mark {
    Mark() = default;
    Mark(const Mark&) = default;
    Mark& operator=(const Mark&) = default;
    virtual ~Mark() = default;
};

// On a field: the name that it had in older files.
struct FormerName : Mark {
    explicit FormerName(std::string name)
        : name(std::move(name))
    {
    }
    std::string name;
};

// On a field: belongs to the running state; listed, but neither written to nor read from scenes and templates.
struct NotAuthored : Mark { };

class Marks {
public:
    void Add(std::shared_ptr<const Mark> mark) { marks.push_back(std::move(mark)); }
    template<class T>
    const T* Find() const
    {
        for (const auto& mark : marks) {
            if (auto* found = dynamic_cast<const T*>(mark.get()))
                return found;
        }
        return nullptr;
    }
    template<class T>
    std::vector<const T*> All() const
    {
        std::vector<const T*> all;
        for (const auto& mark : marks) {
            if (auto* found = dynamic_cast<const T*>(mark.get()))
                all.push_back(found);
        }
        return all;
    }
    const std::vector<std::shared_ptr<const Mark>>& List() const { return marks; }

private:
    std::vector<std::shared_ptr<const Mark>> marks;
};

// One described member variable: a place inside the object and the type of what lies there.
class Field {
public:
    const std::string& Name() const { return name; }
    const Type& ValueType() const { return typeOf(); }
    const Marks& FieldMarks() const { return marks; }
    void* In(void* object) const { return static_cast<std::byte*>(object) + offset; }
    const void* In(const void* object) const { return static_cast<const std::byte*>(object) + offset; }

private:
    friend class Type;
    template<class T>
    friend class TypeBuilder;

    std::string name;
    std::uint32_t offset = 0;
    const Type& (*typeOf)() = nullptr;
    Marks marks;
};

// Describes a member as the value that lies inside it.
template<class Owner, class Member, class Value>
struct InnerField {
    Member Owner::* member;
    Value Member::* value;
};

// What an operation that is called by name may be given.
using Argument = std::variant<std::monostate, bool, int, float, std::string, Vector3, Ref<SceneObject>, Ref<Component>>;

// An operation that scenes and messages call by name. The result of the call is dropped.
class Operation {
public:
    const std::string& Name() const { return name; }
    bool TakesArgument() const { return takesArgument; }
    bool IsStatic() const { return isStatic; }
    const Marks& OperationMarks() const { return marks; }
    // False when the argument does not fit: nothing was called then. The object is of the type that lists this
    // operation; a static operation ignores it.
    bool Call(void* object, const Argument& argument = {}) const { return call(object, argument); }

private:
    friend class Type;
    template<class T>
    friend class TypeBuilder;

    std::string name;
    bool takesArgument = false;
    bool isStatic = false;
    std::function<bool(void*, const Argument&)> call;
    Marks marks;
};

// What can be done with a value of a type whose C++ class is not known to the caller. Where an entry is empty, the
// type does not offer it.
struct ValueOperations {
    std::size_t size = 0;
    std::size_t alignment = 1;
    void (*construct)(void* place) = nullptr;
    void (*destroy)(void* value) = nullptr;
    void (*assign)(void* value, const void* from) = nullptr;
    void (*take)(void* value, void* from) = nullptr; // Moves the content over.
    bool (*equals)(const void* a, const void* b) = nullptr;
};

struct SequenceOperations {
    const Type& (*elementType)() = nullptr;
    std::size_t (*size)(const void* sequence) = nullptr;
    void* (*at)(void* sequence, std::size_t index) = nullptr;
    // False for an array of fixed length that has another one.
    bool (*resize)(void* sequence, std::size_t size) = nullptr;
    bool hasFixedLength = false;
};

struct MapOperations {
    const Type& (*keyType)() = nullptr;
    const Type& (*valueType)() = nullptr;
    std::size_t (*size)(const void* map) = nullptr;
    void (*forEach)(void* map, const std::function<void(const void* key, void* value)>& visit) = nullptr;
    void* (*find)(void* map, const void* key) = nullptr; // None when the key is missing.
    void* (*findOrAdd)(void* map, const void* key) = nullptr;
    void (*clear)(void* map) = nullptr;
};

// For Pointer and Optional.
struct HolderOperations {
    const Type& (*heldType)() = nullptr;
    void* (*get)(void* holder) = nullptr; // None when empty. For a Pointer: as its declared class.
    void (*reset)(void* holder) = nullptr;
    // Makes the held object anew, with no arguments, and returns it as an object of the given type, which must be the
    // held type or, for a Pointer, one that derives from it. None when that cannot be.
    void* (*create)(void* holder, const Type& type) = nullptr;
    // The class of the object now held, none when it is empty or not described.
    const Type* (*dynamicType)(const void* holder) = nullptr;
    // The address of the object now held, as its own class.
    void* (*dynamicObject)(void* holder) = nullptr;
};

struct ReferenceOperations {
    const Type& (*targetType)() = nullptr;
    Tracked* (*get)(const void* reference) = nullptr;
    // False when the target is of another class: the reference is none then.
    bool (*set)(void* reference, Tracked* target) = nullptr;
};

struct EnumerationMember {
    std::string name;
    std::int64_t value = 0;
};

// What a program knows of one of its types. One object for each C++ type, made at the first request and never freed;
// descriptions (see Types) fill it in.
class Type {
public:
    // With its namespace: "Halvern.Data.DataService"; with type arguments "Halvern.SmartProperty`1[[Float, Vantor]]".
    // Empty for a type that was never given a name.
    std::string FullName() const;
    // The part after the last "." of the name, without type arguments.
    std::string ShortName() const;
    const std::string& Module() const { return module; }
    // "FullName, Module".
    std::string QualifiedName() const;
    // Of a type with arguments: its name without them ("Halvern.SmartProperty`1"), and the arguments.
    const std::string& GenericName() const { return name; }
    const std::vector<const Type*>& GenericArguments() const { return arguments; }

    TypeKind Kind() const { return kind; }
    bool IsAbstract() const { return isAbstract; }
    bool IsInterface() const { return isInterface; }
    bool IsSigned() const { return isSigned; }
    // A record that text files may also write as a plain list of its fields: [1, 2, 3] for a vector.
    bool IsCompact() const { return isCompact; }

    const Marks& TypeMarks() const { return marks; }
    template<class T>
    const T* FindMark() const
    {
        return marks.Find<T>();
    }

    // Its own, in the order of the description; those of the bases are theirs.
    const std::vector<Field>& Fields() const { return fields; }
    const std::vector<Operation>& Operations() const { return operations; }
    const std::vector<EnumerationMember>& Members() const { return members; }
    struct Base {
        const Type* type = nullptr;
        void* (*cast)(void* object) = nullptr;
    };
    // Base classes and interfaces that were described.
    const std::vector<Base>& Bases() const { return bases; }

    // Own fields first, then those of the bases. An inherited one is found in the object only after a cast: use In.
    struct InheritedField {
        const Field* field = nullptr;
        const Type* owner = nullptr;
        std::ptrdiff_t offset = 0; // From the object to the owner's part of it.
        void* In(void* object) const { return field->In(static_cast<std::byte*>(object) + offset); }
        const void* In(const void* object) const { return field->In(static_cast<const std::byte*>(object) + offset); }
    };
    const std::vector<InheritedField>& AllFields() const;
    // By name, then by a former name; in the type itself, then in its bases.
    const InheritedField* FindField(std::string_view fieldName) const;
    // Calls the operation of that name, the type's own or a base's. False when there is none or the argument does not
    // fit.
    bool Call(void* object, std::string_view operation, const Argument& argument = {}) const;
    const Operation* FindOperation(std::string_view operation) const;

    // Is it this type or does it derive from it?
    bool Is(const Type& base) const;
    // The same object seen as one of its bases; none when it has no such base.
    void* Cast(void* object, const Type& base) const;

    bool CanCreate() const { return create != nullptr; }
    // A new object, none for an abstract type or one without a constructor that needs no arguments.
    void* Create() const { return create ? create() : nullptr; }
    void Delete(void* object) const { deleteObject(object); }
    // Only for classes that can be tracked (components, assets, scene objects).
    Tracked* CreateTracked() const { return createTracked ? createTracked() : nullptr; }
    void* FromTracked(Tracked* tracked) const { return fromTracked ? fromTracked(tracked) : nullptr; }

    const std::type_info& CppType() const { return *cppType; }
    // For components: which of the engine's calls the class answers.
    std::uint32_t Calls() const { return calls; }
    int CallOrder() const { return callOrder; }

    const ValueOperations& Value() const { return value; }
    const SequenceOperations& Sequence() const { return sequence; }
    const MapOperations& Map() const { return map; }
    const HolderOperations& Holder() const { return holder; }
    const ReferenceOperations& Reference() const { return reference; }

    // For Bool, Integer, Character and Enumeration.
    std::int64_t ReadInteger(const void* from) const;
    void WriteInteger(void* to, std::int64_t number) const;
    // Is it a whole number within the range of this type?
    bool CanHold(double number) const;
    // For Float.
    double ReadFloat(const void* from) const;
    void WriteFloat(void* to, double number) const;
    const EnumerationMember* MemberOf(std::int64_t number) const;
    const EnumerationMember* MemberNamed(std::string_view memberName) const;

private:
    friend class Types;
    friend struct TypeMaker;
    template<class T>
    friend class TypeBuilder;

    // Code that is here once, not in every file that describes a type.
    void AddBase(const Type& base, void* (*cast)(void* object));
    Field& AddField(std::string_view fieldName, std::uint32_t offset, const Type& (*typeOf)());
    Operation& AddOperation(std::string_view operationName, bool takesArgument, bool isStatic,
        std::function<bool(void*, const Argument&)> call);

    std::string name;
    std::string module;
    std::vector<const Type*> arguments;
    std::vector<std::string> formerNames;
    TypeKind kind = TypeKind::Opaque;
    bool isAbstract = false;
    bool isInterface = false;
    bool isSigned = false;
    bool isCompact = false;
    bool isListed = false;
    std::uint32_t calls = 0;
    int callOrder = 0;
    const std::type_info* cppType = nullptr;
    Marks marks;
    std::vector<Field> fields;
    std::vector<Operation> operations;
    std::vector<EnumerationMember> members;
    std::vector<Base> bases;
    mutable std::vector<InheritedField> allFields;
    mutable std::once_flag hasAllFields;
    void* (*create)() = nullptr;
    void (*deleteObject)(void* object) = nullptr;
    Tracked* (*createTracked)() = nullptr;
    void* (*fromTracked)(Tracked*) = nullptr;
    ValueOperations value;
    SequenceOperations sequence;
    MapOperations map;
    HolderOperations holder;
    ReferenceOperations reference;
};

} // namespace Engine
