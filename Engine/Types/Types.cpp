/*
 * Holds the process-wide index of types and answers questions about them: by C++ type, by written
 * name, by former name and by base class. A name is parsed into a tree of names and arguments,
 * which Find resolves from the arguments outward. Types without arguments sit in a map by name;
 * those with arguments are searched among the types made so far. One lock guards the index and is
 * not recursive, so a method that takes it must not be called while it is held. Fields and bases
 * must be complete before the first AllFields, which keeps its result.
 */
#include "Engine/Types/Types.h"

#include "Engine/Base/Curve.h"
#include "Engine/Base/PlainLog.h"

#include <cctype>
#include <cmath>
#include <cstring>
#include <map>
#include <mutex>
#include <typeinfo>
#include <unordered_map>

namespace Engine {
namespace {

// Classes of one name in the unnamed namespaces of two files are two types, though their type_info compares equal.
struct SameCppType {
    bool operator()(const std::type_info* a, const std::type_info* b) const
    {
        // The address is compared first, so that a class in an unnamed namespace still equals
        // itself. Otherwise equal names count, as two libraries may each have a type_info for one
        // class, unless the name has the mark that the Itanium C++ ABI gives to unnamed
        // namespaces.
        return a == b || (*a == *b && !std::strstr(a->name(), "_GLOBAL__N_"));
    }
};
struct CppTypeHash {
    // Equal type_info objects have equal hash codes, as the map requires. Namesakes from unnamed
    // namespaces share a code too, which costs one more comparison.
    std::size_t operator()(const std::type_info* type) const { return type->hash_code(); }
};

struct Index {
    std::mutex lock; // Types of generic containers are made at first use, on any thread.
    std::unordered_map<const std::type_info*, Type*, CppTypeHash, SameCppType> byCppType;
    std::map<std::string, const Type*, std::less<>> byName;      // Without type arguments only.
    std::map<std::string, std::string, std::less<>> formerNames; // "Name" or "Name, Module" to the current one.
};

Index& TheIndex()
{
    // Never destroyed, so code that runs in static destructors can still ask for types.
    static auto* index = new Index;
    return *index;
}

void Trim(std::string_view& text)
{
    // std::isspace is undefined for negative values, which the bytes of UTF-8 text can be where
    // char is signed.
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.front())))
        text.remove_prefix(1);
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back())))
        text.remove_suffix(1);
}

// The place of the first "," outside brackets, or npos.
std::size_t FindComma(std::string_view text)
{
    // In "Pair`2[[A, M],[B, M]], Game" the commas inside the brackets are passed at depth 1 or 2,
    // and the result is 21, the one before the module.
    int depth = 0;
    for (std::size_t i = 0; i < text.size(); i++) {
        if (text[i] == '[')
            depth++;
        else if (text[i] == ']')
            depth--;
        else if (text[i] == ',' && depth == 0)
            return i;
    }
    return std::string_view::npos;
}

// Bounds the recursion for hostile or broken nesting: the outermost name has depth 0, depth 16 is
// still read and 17 is refused.
constexpr int DeepestName = 16;

// Expects a result without name and arguments, and may leave it half filled when it returns false.
// "Box`1[[A, M]], Game" gives the name "Box`1", the module "Game" and one argument with name "A"
// and module "M".
bool ParseName(std::string_view text, TypeName& result, int depth)
{
    if (depth > DeepestName)
        return false;
    Trim(text);
    const std::size_t comma = FindComma(text);
    if (comma != std::string_view::npos) {
        std::string_view rest = text.substr(comma + 1);
        // Keeps what stands before the next comma: of "Game, Version=1" only "Game" is left.
        rest = rest.substr(0, FindComma(rest)); // Version, culture and key follow the module.
        Trim(rest);
        // A piece with "=" is such an attribute and not a module, so the module stays as it was.
        if (rest.find('=') == std::string_view::npos)
            result.module = rest;
        text = text.substr(0, comma);
        Trim(text);
    }
    if (text.ends_with("[]")) {
        TypeName element;
        // The module written after an array belongs to its element; the list itself gets the
        // module that SetGeneric gives to lists. "A[], M" becomes "List`1" of "Vantor" with the
        // argument "A" of "M". "A[][]" takes this branch twice, from the outside in.
        element.module = std::exchange(result.module, "Vantor");
        text.remove_suffix(2);
        result.name = "List`1";
        result.arguments.push_back(std::move(element));
        return ParseName(text, result.arguments.front(), depth + 1);
    }
    const std::size_t bracket = text.find('[');
    result.name = text.substr(0, bracket);
    if (result.name.empty())
        return false;
    // Without an argument list, a stray closing bracket makes the name invalid.
    if (bracket == std::string_view::npos)
        return result.name.find(']') == std::string::npos;

    std::string_view list = text.substr(bracket);
    if (list.size() < 2 || list.back() != ']')
        return false;
    list = list.substr(1, list.size() - 2);
    // Each argument must stand in its own brackets, because it may contain a comma before its
    // module. A trailing comma leaves an empty argument, which is refused.
    while (true) {
        const std::size_t end = FindComma(list);
        std::string_view argument = list.substr(0, end);
        Trim(argument);
        if (argument.size() < 2 || argument.front() != '[' || argument.back() != ']')
            return false;
        // The reference to the new argument stays valid during the call, since the recursion adds
        // to that argument's own list and not to this one.
        if (!ParseName(argument.substr(1, argument.size() - 2), result.arguments.emplace_back(), depth + 1))
            return false;
        if (end == std::string_view::npos)
            return true;
        list = list.substr(end + 1);
    }
}

} // namespace

bool TypeName::Parse(std::string_view text, TypeName& result)
{
    // Old content is dropped first, even when the text then proves invalid.
    result = {};
    return ParseName(text, result, 0);
}

std::string TypeName::Text(bool withModule) const
{
    // Writes the form that Parse reads, with uniform spacing, so texts of equal names can be
    // compared. withModule concerns the outermost name alone.
    std::string text = name;
    if (!arguments.empty()) {
        text += '[';
        for (const TypeName& argument : arguments) {
            if (&argument != &arguments.front())
                text += ',';
            text += '[' + argument.Text() + ']';
        }
        text += ']';
    }
    if (withModule && !module.empty())
        text += ", " + module;
    return text;
}

Type& TypeMaker::Place(const std::type_info& cppType, bool& isNew)
{
    std::scoped_lock guard(TheIndex().lock);
    // [] adds an empty entry for an unknown type, and that null marks it as new. The caller must
    // then fill the type in, as it has no more than its C++ type here.
    Type*& type = TheIndex().byCppType[&cppType];
    isNew = !type;
    if (isNew) {
        type = new Type;
        type->cppType = &cppType;
    }
    return *type;
}

void TypeMaker::SetGeneric(Type& type, const char* name, std::vector<const Type*> arguments)
{
    // Find reads the name, module and arguments of types while it holds this lock, so they are
    // changed under it.
    std::scoped_lock guard(TheIndex().lock);
    type.name = name;
    type.module = "Vantor";
    type.arguments = std::move(arguments);
}

const Type* DynamicTypeOf(const std::type_info& cppType)
{
    std::scoped_lock guard(TheIndex().lock);
    // Uses find and not [], which would leave a null entry behind for the loop in Find to run
    // into.
    const auto found = TheIndex().byCppType.find(&cppType);
    return found == TheIndex().byCppType.end() ? nullptr : found->second;
}

std::string Type::FullName() const
{
    if (arguments.empty())
        return name;
    std::string text = name + '[';
    for (const Type* argument : arguments) {
        // A closing bracket at the end means that an argument was written already, as the text
        // starts out ending in "[". Two arguments give "Map`2[[A, M],[B, M]]".
        if (text.back() == ']')
            text += ',';
        text += '[' + argument->QualifiedName() + ']';
    }
    return text + ']';
}

std::string Type::ShortName() const
{
    // The part from the backquote on is cut off first: "Halvern.SmartProperty`1" becomes
    // "Halvern.SmartProperty" and then "SmartProperty".
    const std::string_view plain = std::string_view(name).substr(0, name.find('`'));
    const std::size_t dot = plain.rfind('.');
    return std::string(dot == std::string_view::npos ? plain : plain.substr(dot + 1));
}

std::string Type::QualifiedName() const
{
    return module.empty() ? FullName() : FullName() + ", " + module;
}

void Type::AddBase(const Type& base, void* (*cast)(void* object))
{
    // The order of the bases counts: the searches for fields and operations take the first base
    // that fits.
    bases.push_back({&base, cast});
}

Field& Type::AddField(std::string_view fieldName, std::uint32_t offset, const Type& (*typeOf)())
{
    // The returned reference holds until the next field is added, which may move the vector.
    Field& field = fields.emplace_back();
    field.name = fieldName;
    field.offset = offset;
    field.typeOf = typeOf;
    return field;
}

Operation& Type::AddOperation(
    std::string_view operationName, bool takesArgument, bool isStatic, std::function<bool(void*, const Argument&)> call)
{
    Operation& operation = operations.emplace_back();
    operation.name = operationName;
    operation.takesArgument = takesArgument;
    operation.isStatic = isStatic;
    operation.call = std::move(call);
    return operation;
}

const std::vector<Type::InheritedField>& Type::AllFields() const
{
    // Built once, also when several threads ask. The entries point into the vectors of fields, so
    // a field added afterwards would be missing here and could leave those pointers invalid.
    std::call_once(hasAllFields, [this] {
        for (const Field& field : fields)
            allFields.push_back({&field, this, 0});
        // Any address serves to measure where a base lies; it is never read. A virtual base could not be found this
        // way, so described types have none.
        alignas(std::max_align_t) static std::byte place[1];
        for (const Base& base : bases) {
            const std::ptrdiff_t offset = static_cast<std::byte*>(base.cast(place)) - place;
            // Taken by copy, since the offset is changed for this type while the base keeps its
            // own list. If a base lies at 16 and that base's own base at 8 within it, the field's
            // owner is found at 24.
            for (InheritedField inherited : base.type->AllFields()) {
                inherited.offset += offset;
                allFields.push_back(inherited);
            }
        }
    });
    return allFields;
}

const Type::InheritedField* Type::FindField(std::string_view fieldName) const
{
    // Own fields come first in the list, so they hide those of a base with the same name.
    for (const InheritedField& inherited : AllFields()) {
        if (inherited.field->Name() == fieldName)
            return &inherited;
    }
    // A second pass, so that a current name anywhere wins over a former one: if a type renamed its
    // "speed" and a base still has a "speed", the base's field is found.
    for (const InheritedField& inherited : AllFields()) {
        for (const FormerName* former : inherited.field->FieldMarks().All<FormerName>()) {
            if (former->name == fieldName)
                return &inherited;
        }
    }
    return nullptr;
}

const Operation* Type::FindOperation(std::string_view operation) const
{
    for (const Operation& own : operations) {
        if (own.Name() == operation)
            return &own;
    }
    // Goes depth first: the first base is searched with all its own bases before the second one.
    for (const Base& base : bases) {
        if (const Operation* inherited = base.type->FindOperation(operation))
            return inherited;
    }
    return nullptr;
}

bool Type::Call(void* object, std::string_view operation, const Argument& argument) const
{
    // The first operation of that name decides: when its argument does not fit, no base is tried.
    for (const Operation& own : operations) {
        if (own.Name() == operation)
            return own.Call(object, argument);
    }
    for (const Base& base : bases) {
        // Goes down one base at a time instead of calling what FindOperation returns, because the
        // object's address must be cast at each step. A null object, enough for a static
        // operation, is passed on without a cast.
        if (base.type->FindOperation(operation))
            return base.type->Call(object ? base.cast(object) : nullptr, operation, argument);
    }
    return false;
}

bool Type::Is(const Type& base) const
{
    if (this == &base)
        return true;
    for (const Base& own : bases) {
        if (own.type->Is(base))
            return true;
    }
    return false;
}

void* Type::Cast(void* object, const Type& base) const
{
    if (this == &base)
        return object;
    for (const Base& own : bases) {
        // The way is checked before the object is cast, and the address may change at each step.
        // The first base that leads to the wanted one is taken.
        if (own.type->Is(base))
            return own.type->Cast(own.cast(object), base);
    }
    return nullptr;
}

std::int64_t Type::ReadInteger(const void* from) const
{
    // Little-endian: the low bytes come first.
    std::uint64_t bits = 0;
    // Copies as many bytes as the value has into zeroed bits, which assumes a size of at most 8.
    std::memcpy(&bits, from, value.size);
    // Shifting up and back down copies the sign bit into the upper bits. For one byte with all
    // bits set, unused is 56 and the result is -1; the unsigned way gives 255. A uint64_t above
    // the signed range comes out negative, with the same bits.
    const unsigned unused = 64 - 8 * static_cast<unsigned>(value.size);
    return isSigned ? static_cast<std::int64_t>(bits << unused) >> unused : static_cast<std::int64_t>(bits);
}

void Type::WriteInteger(void* to, std::int64_t number) const
{
    // Must come before the copy: 256 has a low byte of 0 and would be stored as false, and 2 is no
    // valid content for a bool.
    if (kind == TypeKind::Bool)
        number = number != 0;
    // Upper bytes are dropped without notice: 300 written to a uint8_t becomes 44. CanHold tells
    // beforehand.
    std::memcpy(to, &number, value.size);
}

bool Type::CanHold(double number) const
{
    const int bits = 8 * static_cast<int>(value.size);
    // The first number above the range: 128 for int8_t, 256 for uint8_t. As a power of two it is
    // exact in a double, which the largest 64-bit integers are not, hence the comparison with
    // "less than" below.
    const double end = std::ldexp(1.0, isSigned ? bits - 1 : bits);
    // NaN fails the first test, as it is unequal to itself, and the infinities fail the range.
    return std::nearbyint(number) == number && number < end && number >= (isSigned ? -end : 0);
}

double Type::ReadFloat(const void* from) const
{
    return value.size == sizeof(float) ? static_cast<double>(*static_cast<const float*>(from))
                                       : *static_cast<const double*>(from);
}

void Type::WriteFloat(void* to, double number) const
{
    if (value.size == sizeof(float))
        *static_cast<float*>(to) = static_cast<float>(number);
    else
        *static_cast<double*>(to) = number;
}

const EnumerationMember* Type::MemberOf(std::int64_t number) const
{
    // When two members share a value, the one described first is returned.
    for (const EnumerationMember& member : members) {
        if (member.value == number)
            return &member;
    }
    return nullptr;
}

const EnumerationMember* Type::MemberNamed(std::string_view memberName) const
{
    for (const EnumerationMember& member : members) {
        if (member.name == memberName)
            return &member;
    }
    return nullptr;
}

Types& Types::Registry()
{
    // Runs at the first request. The descriptions go through the local pointer, because a call of
    // Registry() from in here would enter the same static initialisation again.
    static auto* types = [] {
        auto* registry = new Types;
        // Uses TypeMaker::Get, since Begin changes the type and TypeOf gives only const access.
        registry->Begin(TypeMaker::Get<bool>(), "Bool", {});
        registry->Begin(TypeMaker::Get<std::int8_t>(), "Int8", {});
        registry->Begin(TypeMaker::Get<std::uint8_t>(), "UInt8", {});
        registry->Begin(TypeMaker::Get<std::int16_t>(), "Int16", {});
        registry->Begin(TypeMaker::Get<std::uint16_t>(), "UInt16", {});
        registry->Begin(TypeMaker::Get<std::int32_t>(), "Int32", {});
        registry->Begin(TypeMaker::Get<std::uint32_t>(), "UInt32", {});
        registry->Begin(TypeMaker::Get<std::int64_t>(), "Int64", {});
        registry->Begin(TypeMaker::Get<std::uint64_t>(), "UInt64", {});
        registry->Begin(TypeMaker::Get<float>(), "Float", {});
        registry->Begin(TypeMaker::Get<double>(), "Double", {});
        registry->Begin(TypeMaker::Get<char16_t>(), "Character", {});
        registry->Begin(TypeMaker::Get<std::string>(), "Text", {});
        registry->Add<Vector2>("Vector2").Compact().Field("x", &Vector2::x).Field("y", &Vector2::y);
        registry->Add<Vector3>("Vector3")
            .Compact()
            .Field("x", &Vector3::x)
            .Field("y", &Vector3::y)
            .Field("z", &Vector3::z);
        registry->Add<Vector4>("Vector4")
            .Compact()
            .Field("x", &Vector4::x)
            .Field("y", &Vector4::y)
            .Field("z", &Vector4::z)
            .Field("w", &Vector4::w);
        registry->Add<Quaternion>("Quaternion")
            .Field("x", &Quaternion::x)
            .Field("y", &Quaternion::y)
            .Field("z", &Quaternion::z)
            .Field("w", &Quaternion::w);
        registry->Add<Color>("Color")
            .Compact()
            .Field("r", &Color::r)
            .Field("g", &Color::g)
            .Field("b", &Color::b)
            .Field("a", &Color::a);
        registry->Add<Rect>("Rect")
            .Compact()
            .Field("x", &Rect::x)
            .Field("y", &Rect::y)
            .Field("width", &Rect::width)
            .Field("height", &Rect::height);
        registry->Add<Bounds>("Bounds").Field("center", &Bounds::center).Field("extents", &Bounds::extents);
        registry->Add<CurveKey>("CurveKey")
            .Compact()
            .Field("time", &CurveKey::time)
            .Field("value", &CurveKey::value)
            .Field("inTangent", &CurveKey::inTangent)
            .Field("outTangent", &CurveKey::outTangent);
        registry->AddEnumeration<CurveWrap>(
            "CurveWrap", {{"Clamp", CurveWrap::Clamp}, {"Loop", CurveWrap::Loop}, {"PingPong", CurveWrap::PingPong}});
        registry->Add<Curve>("Curve")
            .Field("keys", &Curve::keys)
            .Field("before", &Curve::before)
            .Field("after", &Curve::after);
        return registry;
    }();
    return *types;
}

bool Types::Begin(Type& type, std::string name, std::vector<const Type*> arguments)
{
    // A second description of the same type is turned away here, before it can change the name or
    // the module.
    if (type.isListed)
        return false;
    type.isListed = true;
    type.name = std::move(name);
    type.module = module;
    type.arguments = std::move(arguments);
    // Types whose kind was already set when they were made, such as numbers and texts, keep it.
    if (type.kind == TypeKind::Opaque)
        type.kind = TypeKind::Record;
    std::scoped_lock guard(TheIndex().lock);
    // A type with arguments is left out of the map, as all variants of one generic type share the
    // same name. A second type of a taken name is still listed, so Deriving can return it though
    // Find does not.
    if (type.arguments.empty() && !TheIndex().byName.emplace(type.name, &type).second)
        PlainLog::Error("Two types are registered under the name \"" + type.name + "\"; the first one keeps it.");
    listed.push_back(&type);
    return true;
}

const Type* Types::Find(std::string_view name) const
{
    TypeName parsed;
    if (!TypeName::Parse(name, parsed))
        return nullptr;
    std::vector<const Type*> arguments;
    for (const TypeName& argument : parsed.arguments) {
        // Resolved before the lock is taken, because the recursive call takes it too. One unknown
        // argument makes the whole name unknown.
        arguments.push_back(Find(argument.Text()));
        if (!arguments.back())
            return nullptr;
    }
    // A name without a module fits a type of any module.
    const auto fits = [&](const Type& type) { return parsed.module.empty() || parsed.module == type.module; };
    std::scoped_lock guard(TheIndex().lock);
    if (arguments.empty()) {
        const auto found = TheIndex().byName.find(parsed.name);
        return found != TheIndex().byName.end() && fits(*found->second) ? found->second : nullptr;
    }
    // Comparing the pointers of the arguments is enough, as a C++ type has one Type. Only types
    // already made can be found: a list that no code has asked for yields none, even if its
    // element is known.
    for (const auto& [cppType, type] : TheIndex().byCppType) {
        if (type->name == parsed.name && type->arguments == arguments && fits(*type))
            return type;
    }
    return nullptr;
}

namespace {

// Replaces former names at each node; the current name brings its own module.
void ReplaceFormerNames(TypeName& name)
{
    // Arguments first: a list of a renamed class is found by the next test as soon as its argument
    // is current, and its own name then stays untouched.
    for (TypeName& argument : name.arguments)
        ReplaceFormerNames(argument);
    // Find takes the lock itself, so it must be called before the guard below.
    if (Types::Registry().Find(name.Text()))
        return;
    std::scoped_lock guard(TheIndex().lock);
    const auto& formerNames = TheIndex().formerNames;
    // A generic type may have been renamed under its name with or without the number of its arguments.
    const std::string bare = name.name.substr(0, name.name.find('`'));
    // From the most exact key to the least: "Box`1, Game", "Box, Game", "Box`1", "Box". The first
    // hit ends the search.
    for (const std::string& key : {name.name + ", " + name.module, bare + ", " + name.module, name.name, bare}) {
        const auto found = formerNames.find(key);
        if (found == formerNames.end())
            continue;
        TypeName current;
        if (!TypeName::Parse(found->second, current))
            return;
        // The arguments stay, as they were replaced above. One step is taken and no chain is
        // followed, so a former name has to lead straight to the current one.
        name.name = current.name;
        name.module = current.module;
        return;
    }
}

} // namespace

const Type* Types::FindIncludingFormerNames(std::string_view name) const
{
    // A name in use today wins over the same text registered as a former name.
    if (const Type* type = Find(name))
        return type;
    TypeName parsed;
    if (!TypeName::Parse(name, parsed))
        return nullptr;
    ReplaceFormerNames(parsed);
    return Find(parsed.Text());
}

std::vector<const Type*> Types::Deriving(const Type& base, bool withAbstract) const
{
    std::vector<const Type*> deriving;
    // Goes through described types alone, in the order in which they were begun; the base itself
    // is left out.
    for (const Type* type : listed) {
        if (type != &base && type->Is(base) && (withAbstract || !type->IsAbstract()))
            deriving.push_back(type);
    }
    return deriving;
}

bool Types::AddFormerName(std::string formerName, std::string currentName)
{
    // Both are brought into the spelling of TypeName::Text, so that differences in spacing do not
    // keep a key from being found.
    for (std::string* name : {&formerName, &currentName}) {
        TypeName parsed;
        if (!TypeName::Parse(*name, parsed))
            return false;
        *name = parsed.Text();
    }
    std::scoped_lock guard(TheIndex().lock);
    // An existing entry is not replaced. Registering the same pair again succeeds, while another
    // current name for a taken former one gives false and leaves the first in place.
    const auto [place, isNew] = TheIndex().formerNames.emplace(std::move(formerName), currentName);
    return isNew || place->second == currentName;
}

} // namespace Engine
