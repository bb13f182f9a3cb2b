/*
 * Turns a C++ type into a Type object at run time, with its kind and a table of functions that
 * work on values behind a void pointer. TypeOf asks TypeMaker, which finds or makes the object in
 * an index shared by the process and fills it in when it is new. Overloads on the pointer type
 * tell lists, holders and references from plain classes. Filling a container first makes the types
 * of its template arguments, while the fields of a class are added later by its description.
 */
#pragma once

#include "Engine/Types/Type.h"

#include <array>
#include <concepts>
#include <memory>
#include <new>
#include <optional>
#include <type_traits>

// The Type of a C++ type. What is written here is made once for each value type, never for each field.
namespace Engine {

template<class T>
const Type& TypeOf();

// The described class of an object that has virtual functions; none when it was never described or asked for.
const Type* DynamicTypeOf(const std::type_info& cppType);

// Tells maps from sets, which have no mapped_type, and from multimaps, which have no []. It fits
// std::map and std::unordered_map alike.
template<class T>
concept MapLike = requires(T map, const typename T::key_type& key) {
    typename T::mapped_type;
    map[key];
    map.find(key) == map.end();
    map.clear();
};

// Containers claim to be copyable and comparable, whatever they hold.
template<class T>
constexpr bool IsCopyable()
{
    // The standard traits see no more than the container's declaration: a vector of unique_ptr
    // counts as copy constructible, yet copying it does not compile. So the question goes down to
    // the innermost element: vector<vector<unique_ptr<int>>> leads to unique_ptr<int>, which says
    // no. A map is asked for its mapped type.
    if constexpr (MapLike<T>)
        return IsCopyable<typename T::mapped_type>();
    else if constexpr (requires { typename T::value_type; })
        return IsCopyable<typename T::value_type>();
    else
        return std::is_copy_constructible_v<T>;
}
template<class T>
constexpr bool IsComparable()
{
    // A map gets no equals function, whatever its values can do.
    if constexpr (MapLike<T>)
        return false;
    else if constexpr (requires { typename T::value_type; })
        return IsComparable<typename T::value_type>();
    else
        return std::equality_comparable<T>;
}

struct TypeMaker {
    template<class T>
    static Type& Get()
    {
        // Static initialisation runs Make once for each T, even when several threads ask at the
        // same time; later calls do not touch the lock of the index.
        static Type& type = Make<T>();
        return type;
    }

private:
    // Finds the type by its C++ name first: the same class seen from two libraries is one type.
    static Type& Place(const std::type_info& cppType, bool& isNew);

    template<class T>
    static Type& Make()
    {
        bool isNew = false;
        // Place has given up the lock of the index when it returns. Fill must run without it,
        // since making the element types and SetGeneric both take it again.
        Type& type = Place(typeid(T), isNew);
        if (isNew)
            Fill<T>(type);
        return type;
    }

    template<class T>
    static void Fill(Type& type)
    {
        FillValue<T>(type);
        // bool and char16_t are integral types too, so they must be tested before the integers,
        // and std::string before the classes.
        if constexpr (std::is_same_v<T, bool>) {
            type.kind = TypeKind::Bool;
        } else if constexpr (std::is_same_v<T, char16_t>) {
            type.kind = TypeKind::Character;
        } else if constexpr (std::is_enum_v<T>) {
            type.kind = TypeKind::Enumeration;
            // Decides how ReadInteger widens a value: a byte with all bits set reads as 255 for an
            // enumeration over uint8_t, as -1 for one over int8_t.
            type.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
        } else if constexpr (std::is_integral_v<T>) {
            type.kind = TypeKind::Integer;
            type.isSigned = std::is_signed_v<T>;
        } else if constexpr (std::is_floating_point_v<T>) {
            type.kind = TypeKind::Float;
        } else if constexpr (std::is_same_v<T, std::string>) {
            type.kind = TypeKind::Text;
        } else {
            // The null pointer carries nothing but the type: overload resolution picks the most
            // specialised FillClass by it.
            FillClass(type, static_cast<T*>(nullptr));
        }
    }

    template<class T>
    static void FillValue(Type& type)
    {
        if constexpr (std::is_destructible_v<T>)
            type.deleteObject = [](void* object) { delete static_cast<T*>(object); };
        // An abstract class keeps size 0 and empty value functions, as no object of exactly that
        // class can exist.
        if constexpr (!std::is_abstract_v<T> && std::is_object_v<T>) {
            if constexpr (std::is_default_constructible_v<T>)
                type.create = []() -> void* { return new T(); };
            type.value.size = sizeof(T);
            type.value.alignment = alignof(T);
            // The empty brackets after T matter: a number starts at 0 and not undefined. The
            // caller supplies memory of the size and alignment above, and ends the value with
            // destroy, not with deleteObject.
            if constexpr (std::is_default_constructible_v<T>)
                type.value.construct = [](void* place) { new (place) T(); };
            type.value.destroy = [](void* value) { static_cast<T*>(value)->~T(); };
            // Without IsCopyable the body would be compiled for a vector of unique_ptr too, and
            // fail there.
            if constexpr (std::is_copy_assignable_v<T> && IsCopyable<T>())
                type.value.assign = [](void* value, const void* from) {
                    *static_cast<T*>(value) = *static_cast<const T*>(from);
                };
            // The source stays a live object that must still be destroyed. A class that can be
            // copied but has no move of its own is copied here.
            if constexpr (std::is_move_assignable_v<T>)
                type.value.take = [](void* value, void* from) {
                    *static_cast<T*>(value) = std::move(*static_cast<T*>(from));
                };
            if constexpr (std::equality_comparable<T> && IsComparable<T>())
                type.value.equals = [](const void* a, const void* b) {
                    return static_cast<bool>(*static_cast<const T*>(a) == *static_cast<const T*>(b));
                };
        }
    }

    template<class T>
    static void FillClass(Type& type, T*)
    {
        // Maps are recognised by what they offer and not by an overload, so one branch serves
        // ordered and unordered ones.
        if constexpr (MapLike<T>) {
            FillMap<T>(type);
        } else {
            // Stays Opaque until a description gives it fields.
            type.isAbstract = std::is_abstract_v<T>;
            if constexpr (std::is_base_of_v<Tracked, T>) {
                // The conversion to Tracked* may shift the address, which the void pointer from
                // create does not: the results of the two must not be exchanged.
                if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>)
                    type.createTracked = []() -> Tracked* { return new T(); };
                // static_cast cannot lead down from a virtual base, so dynamic_cast serves there.
                // The static_cast checks nothing: the object must be known to be a T. The
                // dynamic_cast gives null for another class.
                if constexpr (requires(Tracked* tracked) { static_cast<T*>(tracked); })
                    type.fromTracked = [](Tracked* tracked) -> void* { return static_cast<T*>(tracked); };
                else
                    type.fromTracked = [](Tracked* tracked) -> void* { return dynamic_cast<T*>(tracked); };
            }
            // The class itself is passed on, so that a template inherited from a base judges the
            // derived class. Classes without one keep 0.
            if constexpr (requires { T::template CallsOf<T>(); })
                type.calls = T::template CallsOf<T>();
            if constexpr (requires { T::CallOrder; })
                type.callOrder = T::CallOrder;
        }
    }

    template<class T, class Allocator>
    static void FillClass(Type& type, std::vector<T, Allocator>*)
    {
        static_assert(!std::is_same_v<T, bool>, "A vector<bool> has no elements to point to: use vector<char>.");
        using List = std::vector<T, Allocator>;
        type.kind = TypeKind::Sequence;
        // The element type is made while the arguments are evaluated, so before SetGeneric takes
        // the lock of the index, which Place needs as well.
        SetGeneric(type, "List`1", {&TypeOf<T>()});
        // The index is not checked, and an element's address holds only until the list is resized.
        type.sequence = {&TypeOf<T>, [](const void* list) { return static_cast<const List*>(list)->size(); },
            [](void* list, std::size_t index) -> void* { return &(*static_cast<List*>(list))[index]; },
            [](void* list, std::size_t size) {
                // Growing needs new elements made with no arguments. Where that cannot be, the
                // list stays as it is and the answer is false, even for its present length.
                if constexpr (std::is_default_constructible_v<T>)
                    static_cast<List*>(list)->resize(size);
                return std::is_default_constructible_v<T>;
            }};
    }

    template<class T, std::size_t Length>
    static void FillClass(Type& type, std::array<T, Length>*)
    {
        using List = std::array<T, Length>;
        type.kind = TypeKind::Sequence;
        SetGeneric(type, "Array`1", {&TypeOf<T>()});
        // Resizing changes nothing and just compares: an array of 3 accepts 3 and refuses 2.
        type.sequence = {&TypeOf<T>, [](const void*) { return Length; },
            [](void* list, std::size_t index) -> void* { return &(*static_cast<List*>(list))[index]; },
            [](void*, std::size_t size) { return size == Length; }, true};
    }

    template<class T>
    static void FillMap(Type& type)
    {
        using Key = typename T::key_type;
        using Mapped = typename T::mapped_type;
        type.kind = TypeKind::Map;
        SetGeneric(type, "Map`2", {&TypeOf<Key>(), &TypeOf<Mapped>()});
        type.map = {&TypeOf<Key>, &TypeOf<Mapped>,
            [](const void* map) -> std::size_t { return static_cast<const T*>(map)->size(); },
            [](void* map, const std::function<void(const void*, void*)>& visit) {
                // Values may be changed in place, but the visitor must not add or remove entries
                // while the loop holds its iterator.
                for (auto& entry : *static_cast<T*>(map))
                    visit(&entry.first, &entry.second);
            },
            [](void* map, const void* key) -> void* {
                // Uses find, since [] would add a missing key.
                auto found = static_cast<T*>(map)->find(*static_cast<const Key*>(key));
                return found == static_cast<T*>(map)->end() ? nullptr : &found->second;
            },
            [](void* map, const void* key) -> void* { return &(*static_cast<T*>(map))[*static_cast<const Key*>(key)]; },
            [](void* map) { static_cast<T*>(map)->clear(); }};
    }

    template<class T>
    static void FillClass(Type& type, std::optional<T>*)
    {
        using Holder = std::optional<T>;
        type.kind = TypeKind::Optional;
        SetGeneric(type, "Optional`1", {&TypeOf<T>()});
        type.holder = {&TypeOf<T>,
            [](void* holder) -> void* {
                auto& optional = *static_cast<Holder*>(holder);
                return optional ? &*optional : nullptr;
            },
            [](void* holder) { static_cast<Holder*>(holder)->reset(); },
            [](void* holder, const Type& wanted) -> void* {
                // An optional stores its value inside itself and has no room for a derived class,
                // so exactly the held type is accepted.
                if (&wanted != &TypeOf<T>())
                    return nullptr;
                // Destroys a value already held before it makes the new one.
                return &static_cast<Holder*>(holder)->emplace();
            },
            [](const void* holder) -> const Type* {
                return *static_cast<const Holder*>(holder) ? &TypeOf<T>() : nullptr;
            },
            [](void* holder) -> void* {
                auto& optional = *static_cast<Holder*>(holder);
                return optional ? &*optional : nullptr;
            }};
    }

    template<class Holder, class T>
    static void FillPointer(Type& type)
    {
        type.kind = TypeKind::Pointer;
        SetGeneric(type, "Pointer`1", {&TypeOf<T>()});
        type.holder = {&TypeOf<T>, [](void* holder) -> void* { return static_cast<Holder*>(holder)->get(); },
            [](void* holder) { static_cast<Holder*>(holder)->reset(); },
            [](void* holder, const Type& wanted) -> void* {
                const Type& declared = TypeOf<T>();
                // Tested before anything is made, so a refusal leaves the holder with its old
                // object.
                if (!wanted.CanCreate() || !wanted.Is(declared))
                    return nullptr;
                void* object = wanted.Create();
                // With several bases the part that is a T may begin at another address than the
                // whole object, hence the Cast before the static_cast. The holder owns the object
                // from here on. It deletes it as a T, so T needs a virtual destructor when the
                // wanted class derives from it.
                static_cast<Holder*>(holder)->reset(static_cast<T*>(wanted.Cast(object, declared)));
                return object;
            },
            [](const void* holder) -> const Type* {
                const T* object = static_cast<const Holder*>(holder)->get();
                // An empty holder must leave first: typeid of a dereferenced null pointer throws
                // std::bad_typeid.
                if (!object)
                    return nullptr;
                if constexpr (std::is_polymorphic_v<T>)
                    return DynamicTypeOf(typeid(*object));
                else
                    return &TypeOf<T>();
            },
            [](void* holder) -> void* {
                T* object = static_cast<Holder*>(holder)->get();
                // Gives the start of the whole object, the address that fits the class from
                // dynamicType; a T pointer may point into its middle.
                if constexpr (std::is_polymorphic_v<T>)
                    return object ? dynamic_cast<void*>(object) : nullptr;
                else
                    return object;
            }};
    }
    template<class T>
    static void FillClass(Type& type, std::shared_ptr<T>*)
    {
        FillPointer<std::shared_ptr<T>, T>(type);
    }
    template<class T>
    static void FillClass(Type& type, std::unique_ptr<T>*)
    {
        FillPointer<std::unique_ptr<T>, T>(type);
    }

    template<class T>
    static void FillClass(Type& type, Ref<T>*)
    {
        type.kind = TypeKind::Reference;
        SetGeneric(type, "Reference`1", {&TypeOf<T>()});
        type.reference = {&TypeOf<T>,
            [](const void* reference) -> Tracked* {
                T* target = static_cast<const Ref<T>*>(reference)->Get();
                // An interface need not derive from Tracked; the way from it to the object's
                // Tracked part is then found at run time.
                if constexpr (std::is_base_of_v<Tracked, T>)
                    return target;
                else
                    return dynamic_cast<Tracked*>(target);
            },
            [](void* reference, Tracked* target) {
                T* fitting = dynamic_cast<T*>(target);
                *static_cast<Ref<T>*>(reference) = fitting;
                // A null target clears the reference and counts as success.
                return fitting || !target;
            }};
    }

    static void SetGeneric(Type& type, const char* name, std::vector<const Type*> arguments);
};

template<class T>
const Type& TypeOf()
{
    // const float and float share one Type.
    return TypeMaker::Get<std::remove_cv_t<T>>();
}

} // namespace Engine
