#pragma once

#include "Core/Logging/Log.h"
#include "Core/Trees/PropertyTree.h"
#include "Engine/Types/TypeOf.h"

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Halvern {

struct InvalidJsonFormatException : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// What the word null means for a text: nothing (its default), or the text "null".
enum class StringNullTreatment { Default, NullToString };

// A class that stands in JSON as a tree of its own making. Describe it with this as a base.
struct ICustomJsonSerialization {
    virtual ~ICustomJsonSerialization() = default;
    virtual std::shared_ptr<PropertyTree> Serialize() const = 0;
    virtual void Deserialize(const PropertyTree& tree) = 0;
};

// A class that wants to know when its fields have been read. Describe it with this as a base.
struct IDeserializationCallback {
    virtual ~IDeserializationCallback() = default;
    virtual void OnDeserialization() = 0;
};

// JSON texts, trees and described objects, turned into each other. Any thread, as long as the objects are left alone
// meanwhile.
class Json {
public:
    // Throws InvalidJsonFormatException for anything but a whole object or array; "" gives an empty tree. Numbers keep
    // their digits.
    static std::shared_ptr<PropertyTree> GetPropertyTreeFromJson(std::string_view text);
    // One level of a longer text: from 0, or from just behind an opening bracket, to the closing one, whose index `end`
    // gets. Past the text the tree is empty and `end` is `start`. Throws likewise.
    static std::shared_ptr<PropertyTree> ParseJsonToPropertyTree(
        std::string_view text, std::size_t start, std::size_t& end);
    // An array comes out with its plain values first, then its objects and arrays.
    static std::string GetJsonFromPropertyTree(const PropertyTree& tree, bool prettyPrint = false);

    // Members in the order of the description, those of the class before those of its bases.
    template<class T>
    static std::string SerializeToString(const T& value, bool prettyPrint = false)
    {
        if constexpr (std::is_polymorphic_v<T>) {
            const Engine::Type* type = Engine::DynamicTypeOf(typeid(value));
            if (type && type->Is(Engine::TypeOf<T>()))
                return SerializeToString(*type, dynamic_cast<const void*>(&value), prettyPrint);
        }
        return SerializeToString(Engine::TypeOf<T>(), &value, prettyPrint);
    }
    static std::string SerializeToString(const Engine::Type& type, const void* value, bool prettyPrint = false);
    template<class T>
    static std::shared_ptr<PropertyTree> SerializeToPropertyTree(const T& value)
    {
        return GetPropertyTreeFromJson(SerializeToString(value));
    }

    // A new object; members that the text lacks, or gives as null, keep what the class gives them. None, after an error
    // is logged, for an empty text and for a class that cannot be made. Throws InvalidJsonFormatException.
    template<class T>
    static std::unique_ptr<T> DeserializeFromString(
        std::string_view text, StringNullTreatment nulls = StringNullTreatment::Default)
    {
        if (!text.empty())
            return DeserializeFromPropertyTree<T>(*GetPropertyTreeFromJson(text), nulls);
        Log::Error("Can't deserialize as object");
        return nullptr;
    }
    template<class T>
    static std::unique_ptr<T> DeserializeFromPropertyTree(
        const PropertyTree& tree, StringNullTreatment nulls = StringNullTreatment::Default)
    {
        std::unique_ptr<T> object;
        DeserializeInto(Engine::TypeOf<std::unique_ptr<T>>(), &object, tree, nulls);
        return object;
    }
    // The value must be as its class makes it.
    static void DeserializeInto(const Engine::Type& type, void* value, const PropertyTree& tree,
        StringNullTreatment nulls = StringNullTreatment::Default);
    // Likewise, but a null never empties a pointer: a member keeps its object, and an element gets a default one.
    static void DeserializeSettingsInto(const Engine::Type& type, void* value, const PropertyTree& tree);

    // What stands between the quotes.
    static std::string Escape(std::string_view text);
    static std::string Enquote(std::string_view text); // As it is; AppendEnquoted in JsonText.h escapes it.
    // One member a line, indented by tabs.
    static std::string PrettyPrintJson(std::string_view text);
};

} // namespace Halvern
