#pragma once

#include "Engine/Types/TypeOf.h"

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

template<class T>
class TypeBuilder;

// The register of described types. Filled once, before start-up, by one function for each module; afterwards it only
// answers, from any thread.
//
// A type describes itself beside its code, in its .cpp:
//
//     void DescribeWheel(Types& types)
//     {
//         types.Add<Wheel>("Wheel")
//             .Base<Component>()
//             .Field("radius", &Wheel::radius)
//             .Operation("Deflate", &Wheel::Deflate);
//     }
//
// and its folder's Describe.cpp has the line `DESCRIBE(Wheel);`.
class Types {
public:
    static Types& Registry();

    // Types added from now on belong to this module ("Core", "Data", "Game" ...).
    void SetModule(std::string name) { module = std::move(name); }

    // The name with its namespace. Adding a type again does nothing new: its description is kept.
    template<class T>
    TypeBuilder<T> Add(std::string name);
    // "Halvern.SmartProperty`1" and the type arguments.
    template<class T>
    TypeBuilder<T> AddGeneric(std::string name, std::vector<const Type*> arguments);
    template<class T>
    void AddEnumeration(std::string name, std::initializer_list<std::pair<const char*, T>> members);

    // In order of registration.
    const std::vector<const Type*>& All() const { return listed; }
    // By full name, with or without module. None when there is no such type.
    const Type* Find(std::string_view name) const;
    // The same, and former names too, inside type arguments as well.
    const Type* FindIncludingFormerNames(std::string_view name) const;
    // Concrete types that derive from the base or implement it, in order of registration.
    std::vector<const Type*> Deriving(const Type& base, bool withAbstract = false) const;

    // False when the former name already stands for another type: that one stays.
    bool AddFormerName(std::string formerName, std::string currentName);

private:
    template<class T>
    friend class TypeBuilder;

    // False when the type was described before.
    bool Begin(Type& type, std::string name, std::vector<const Type*> arguments);

    std::string module = "Vantor";
    std::vector<const Type*> listed;
};

// A name as the registry reads it: "Name`1[[Argument, Module]], Module". An array, "Name[]", is a list.
struct TypeName {
    std::string name; // Without arguments.
    std::string module;
    std::vector<TypeName> arguments;

    // False for a text that is not a name. Version, culture and key parts are dropped.
    static bool Parse(std::string_view text, TypeName& result);
    std::string Text(bool withModule = true) const;
};

template<class T>
class TypeBuilder {
public:
    TypeBuilder(Types& types, Type* type)
        : types(types)
        , type(type)
    {
    }

    // A base class or an interface. Describe it first. Its MarkFor<T>() marks all that derive from it.
    template<class B>
    TypeBuilder& Base()
    {
        static_assert(std::is_base_of_v<B, T>);
        if (type)
            type->AddBase(TypeOf<B>(), [](void* object) -> void* { return static_cast<B*>(static_cast<T*>(object)); });
        if constexpr (requires { B::template MarkFor<T>(); })
            With(B::template MarkFor<T>());
        return *this;
    }

    template<class Owner, class Value, class... FieldMarks>
    TypeBuilder& Field(std::string_view name, Value Owner::* member, FieldMarks... marks)
    {
        static_assert(std::is_base_of_v<Owner, T>);
        return AddField(name, OffsetOf(static_cast<Value T::*>(member)), &TypeOf<Value>, std::move(marks)...);
    }
    template<class Owner, class Member, class Value, class... FieldMarks>
    TypeBuilder& Field(std::string_view name, InnerField<Owner, Member, Value> inner, FieldMarks... marks)
    {
        const std::uint32_t offset = OffsetOf(static_cast<Member T::*>(inner.member)) + OffsetOf(inner.value);
        return AddField(name, offset, &TypeOf<Value>, std::move(marks)...);
    }

    template<class Owner, class Result, class... OperationMarks>
    TypeBuilder& Operation(std::string_view name, Result (Owner::*function)(), OperationMarks... marks)
    {
        Add(
            name, false, false,
            [function](void* object, const Argument&) { return (static_cast<T*>(object)->*function)(), true; },
            marks...);
        return *this;
    }
    template<class Owner, class Result, class Value, class... OperationMarks>
    TypeBuilder& Operation(std::string_view name, Result (Owner::*function)(Value), OperationMarks... marks)
    {
        Add(
            name, true, false,
            [function](void* object, const Argument& argument) {
                std::remove_cvref_t<Value> value{};
                if (!Read(argument, value))
                    return false;
                (static_cast<T*>(object)->*function)(value);
                return true;
            },
            marks...);
        return *this;
    }
    template<class Result, class... OperationMarks>
    TypeBuilder& Operation(std::string_view name, Result (*function)(), OperationMarks... marks)
    {
        Add(name, false, true, [function](void*, const Argument&) { return function(), true; }, marks...);
        return *this;
    }
    template<class Result, class Value, class... OperationMarks>
    TypeBuilder& Operation(std::string_view name, Result (*function)(Value), OperationMarks... marks)
    {
        Add(
            name, true, true,
            [function](void*, const Argument& argument) {
                std::remove_cvref_t<Value> value{};
                if (!Read(argument, value))
                    return false;
                function(value);
                return true;
            },
            marks...);
        return *this;
    }

    template<class M>
    TypeBuilder& With(M mark)
    {
        if (type)
            type->marks.Add(std::make_shared<M>(std::move(mark)));
        return *this;
    }
    TypeBuilder& FormerlyKnownAs(std::string name)
    {
        if (type) {
            type->formerNames.push_back(name);
            types.AddFormerName(std::move(name), type->QualifiedName());
        }
        return *this;
    }
    TypeBuilder& Interface()
    {
        if (type)
            type->isInterface = type->isAbstract = true;
        return *this;
    }
    // Text files may write it as a list of its fields.
    TypeBuilder& Compact()
    {
        if (type)
            type->isCompact = true;
        return *this;
    }

private:
    template<class Object, class Value>
    static std::uint32_t OffsetOf(Value Object::* member)
    {
        alignas(Object) static std::byte place[sizeof(Object)];
        const Object* object = reinterpret_cast<const Object*>(place);
        return static_cast<std::uint32_t>(reinterpret_cast<const std::byte*>(&(object->*member)) - place);
    }

    template<class... FieldMarks>
    TypeBuilder& AddField(std::string_view name, std::uint32_t offset, const Type& (*typeOf)(), FieldMarks... marks)
    {
        if (type) {
            [[maybe_unused]] Engine::Field& field = type->AddField(name, offset, typeOf);
            (field.marks.Add(std::make_shared<FieldMarks>(std::move(marks))), ...);
        }
        return *this;
    }

    template<class Call, class... OperationMarks>
    void Add(std::string_view name, bool takesArgument, bool isStatic, Call call, OperationMarks... marks)
    {
        if (!type)
            return;
        [[maybe_unused]] Engine::Operation& operation =
            type->AddOperation(name, takesArgument, isStatic, std::move(call));
        (operation.marks.Add(std::make_shared<OperationMarks>(std::move(marks))), ...);
    }

    template<class Value>
    static bool Read(const Argument& argument, Value& value)
    {
        if constexpr (std::is_pointer_v<Value>) {
            using Target = std::remove_cv_t<std::remove_pointer_t<Value>>;
            if (std::holds_alternative<std::monostate>(argument))
                return true;
            if constexpr (std::is_same_v<Target, SceneObject>) {
                if (auto* object = std::get_if<Ref<SceneObject>>(&argument))
                    return value = object->Get(), true;
            } else if (auto* component = std::get_if<Ref<Component>>(&argument)) {
                value = dynamic_cast<Value>(component->Get());
                return value || !component->Get();
            }
            return false;
        } else if constexpr (std::is_enum_v<Value>) {
            auto* number = std::get_if<int>(&argument);
            return number && (value = static_cast<Value>(*number), true);
        } else if constexpr (std::is_same_v<Value, float>) {
            if (auto* number = std::get_if<int>(&argument))
                return value = static_cast<float>(*number), true;
            auto* number = std::get_if<float>(&argument);
            return number && (value = *number, true);
        } else if constexpr (std::is_same_v<Value, Argument>) {
            return value = argument, true;
        } else {
            auto* given = std::get_if<Value>(&argument);
            return given && (value = *given, true);
        }
    }

    Types& types;
    Type* type; // None when the type was described before: every call does nothing then.
};

template<class T>
TypeBuilder<T> Types::Add(std::string name)
{
    return AddGeneric<T>(std::move(name), {});
}

template<class T>
TypeBuilder<T> Types::AddGeneric(std::string name, std::vector<const Type*> arguments)
{
    Type& type = TypeMaker::Get<T>();
    const bool isNew = Begin(type, std::move(name), std::move(arguments));
    return {*this, isNew ? &type : nullptr};
}

template<class T>
void Types::AddEnumeration(std::string name, std::initializer_list<std::pair<const char*, T>> members)
{
    Type& type = TypeMaker::Get<T>();
    if (!Begin(type, std::move(name), {}))
        return;
    for (const auto& [memberName, value] : members)
        type.members.push_back({memberName, static_cast<std::int64_t>(value)});
}

} // namespace Engine
