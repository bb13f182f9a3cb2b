#include "Core/Configuration/SettingsCheck.h"

#include "Core/Configuration/ConfigNode.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Core/Serialization/JsonMarks.h"
#include "Engine/Base/Json.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace {

using Engine::JsonMember;
using Engine::Type;
using Engine::TypeKind;

struct Document {
    std::string path;
    Engine::JsonValue value;
};

void Report(const Document& document, const JsonMember& member, std::string_view problem)
{
    Log::WarningFormat("{0}.json:{1}: \"{2}\" {3}.", document.path, member.value.line, member.name, problem);
}

// None of a file that is missing or broken, which is told when the configuration is loaded.
std::optional<Document> Read(const std::string& path)
{
    Document document{.path = path};
    Engine::JsonError error;
    const auto text = Engine::Resources::Read(path, {".json"});
    return text && Engine::ReadJson(*text, document.value, error) ? std::optional(std::move(document)) : std::nullopt;
}

std::optional<Document> ReadNamed(const Engine::JsonValue& value)
{
    constexpr std::string_view mark = "file:";
    return value.text.starts_with(mark) ? Read(value.text.substr(mark.size())) : std::nullopt;
}

// One file for each language.
void CheckTexts(const Engine::JsonValue& collection)
{
    std::vector<Document> languages;
    std::unordered_map<std::string_view, int> uses;
    for (const JsonMember& member : collection.members) {
        if (auto language = ReadNamed(member.value))
            languages.push_back(std::move(*language));
    }
    for (const Document& language : languages) {
        for (const JsonMember& text : language.value.members)
            uses[text.name]++;
    }
    for (const Document& language : languages) {
        for (const JsonMember& text : language.value.members) {
            if (uses[text.name] == 1 && languages.size() > 1)
                Report(language, text, "stands in no other language");
        }
    }
}

void Check(const Type& type, const Engine::JsonValue& value, const Document& document)
{
    if (const auto named = ReadNamed(value))
        return Check(type, named->value, *named);
    switch (type.Kind()) {
    case TypeKind::Record:
        if (type.Is(Engine::TypeOf<ICustomJsonSerialization>()))
            return CheckTexts(value);
        for (const JsonMember& member : value.members) {
            if (const Type::InheritedField* field = FindJsonField(type, member.name))
                Check(field->field->ValueType(), member.value, document);
            else if (member.name != "core_InstanceType" && &type != &Engine::TypeOf<PropertyTree>())
                Report(document, member, "is no field of " + type.ShortName());
        }
        return;
    case TypeKind::Pointer:
    case TypeKind::Optional: {
        const Engine::JsonValue* name = value.Find("core_InstanceType");
        const Type* named = name ? Engine::Types::Registry().FindIncludingFormerNames(name->text) : nullptr;
        return Check(named ? *named : type.Holder().heldType(), value, document);
    }
    case TypeKind::Sequence:
        for (const Engine::JsonValue& element : value.elements)
            Check(type.Sequence().elementType(), element, document);
        return;
    case TypeKind::Map:
        for (const JsonMember& member : value.members)
            Check(type.Map().valueType(), member.value, document);
        return;
    default:
        return;
    }
}

const Type* SettingsUnder(std::string_view key)
{
    for (const Type* type : Engine::Types::Registry().Deriving(Engine::TypeOf<ConfigNode>())) {
        if (const auto* mark = type->FindMark<ConfigKeyMark>(); mark && mark->key() == key)
            return type;
    }
    return nullptr;
}

} // namespace

void CheckSettings()
{
    const auto config = Read("Core/config");
    if (!config)
        return;
    for (const JsonMember& member : config->value.members) {
        if (const Type* settings = SettingsUnder(member.name))
            Check(*settings, member.value, *config);
        else
            Report(*config, member, "is the key of no described settings");
    }
}

} // namespace Halvern
