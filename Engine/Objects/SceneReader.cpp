#include "Engine/Objects/SceneReader.h"

#include "Engine/Base/Maths.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/Layers.h"
#include "Engine/Objects/ObjectShorthand.h"
#include "Engine/Objects/Palette.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace Engine {
namespace {

constexpr std::string_view TemplatePrefix = "template:";
constexpr std::string_view TemplateFolder = "Templates/";

const char* NameOf(JsonValue::Kind kind)
{
    constexpr const char* names[] = {"nothing", "true or false", "a number", "a text", "a list", "an object"};
    return names[static_cast<int>(kind)];
}

const Type* TypeWrittenAs(std::string_view key)
{
    for (const Type* type : Types::Registry().All()) {
        if (const auto* shorthand = type->FindMark<ObjectShorthand>(); shorthand && shorthand->key == key)
            return type;
    }
    return nullptr;
}

// Holds the templates of a world. Nothing wakes there.
struct TemplateScene {
    Scene scene{"Templates"};
};

} // namespace

bool SceneReader::Parse(std::string_view path, JsonValue& document)
{
    const auto content = Resources::Read(path, {".json"});
    if (!content) {
        PlainLog::Error("There is no \"" + std::string(path) + ".json\" in the content folder.");
        return false;
    }
    return Parse(path, *content, document);
}

bool SceneReader::Parse(std::string_view path, const std::string& content, JsonValue& document)
{
    JsonError error;
    JsonOptions options;
    options.onDoubledName = [&](std::string_view name) {
        PlainLog::Warning(std::string(path) + ".json: \"" + std::string(name)
            + "\" stands twice in one object; the first one counts.");
    };
    if (ReadJson(content, document, error, options) && document.IsObject())
        return true;
    PlainLog::Error(std::string(path) + ".json:" + std::to_string(error.line) + ": "
        + (error.message.empty() ? "the file must hold an object" : error.message) + ".");
    return false;
}

SceneReader::SceneReader(std::string path, Scene& scene)
    : path(std::move(path))
    , scene(scene)
{
}

bool SceneReader::BuildNext(const JsonValue& document)
{
    const JsonValue* objects = document.Find("objects");
    if (!objects || !objects->IsArray()) {
        Report(document.line, nullptr, "\"objects\" must be a list");
        return false;
    }
    if (nextRoot < objects->elements.size()) {
        const JsonValue& value = objects->elements[nextRoot++];
        if (SceneObject* root = BuildObject(value, nullptr)) {
            roots.push_back(root);
            if (!rootNames.insert(root->Name()).second)
                Report(value.line, root, "this name stands twice here");
        }
    }
    return nextRoot < objects->elements.size();
}

SceneObject* SceneReader::ReadTemplate(std::string_view name)
{
    const std::string path = std::string(TemplateFolder) + std::string(name);
    JsonValue document;
    if (!Parse(path, document))
        return nullptr;
    Scene& scene = World::Current().Room<TemplateScene>().scene;
    scene.isAsleep = true;
    SceneReader reader(path, scene);
    SceneObject* root = reader.BuildObject(document, nullptr);
    if (!root)
        return nullptr;
    reader.roots.push_back(root);
    reader.Finish();
    return root;
}

bool SceneReader::ReadAsset(const std::string& path, const std::string& content, const Type& type, void* record)
{
    JsonValue document;
    if (!Parse(path, content, document))
        return false;
    SceneReader reader(path, World::Current().Room<TemplateScene>().scene);
    SceneObject holder("");
    const Type& named = type.Kind() == TypeKind::Pointer ? type.Holder().heldType() : type;
    reader.ReadValue(type, record, document, holder, named.ShortName());
    std::erase_if(reader.references, [&](const PendingReference& reference) {
        if (reference.target.starts_with(TemplatePrefix))
            return false;
        reader.Report(reference.line, &holder, "an asset cannot refer to the object \"" + reference.target + "\"");
        return true;
    });
    reader.Finish();
    return true;
}

SceneObject* SceneReader::BuildObject(const JsonValue& value, SceneObject* parent)
{
    if (!value.IsObject()) {
        Report(value.line, parent, "an object was expected, not " + std::string(NameOf(value.kind)));
        return nullptr;
    }
    const JsonValue* name = value.Find("name");
    const std::string ownName = name && name->IsText() ? name->text.substr(name->text.rfind('/') + 1) : "";
    SceneObject* object = nullptr;
    if (const JsonValue* original = value.Find("template")) {
        const SceneObject* found = original->IsText() ? Resources::Load<SceneObject>(original->text) : nullptr;
        if (found) {
            object = &Clone(*found, {.parent = parent, .scene = &scene});
            if (!ownName.empty())
                object->SetName(ownName);
        } else {
            Report(original->line, parent, "the template \"" + original->text + "\" is missing");
        }
    }
    const bool isNew = !object;
    if (isNew) {
        object = new SceneObject(ownName);
        object->parent = parent;
        if (parent)
            parent->children.push_back(object);
        else
            scene.roots.push_back(object), object->scene = &scene;
        if (ownName.empty())
            Report(value.line, object, "an object has no name");
    }
    builtObjects++;
    Change(*object, value, isNew);
    return object;
}

void SceneReader::Change(SceneObject& object, const JsonValue& value, bool isNew)
{
    std::vector<const Component*> changed;
    for (const auto& [key, member] : value.members) {
        if (key == "name" || key == "template")
            continue;
        if (key == "tag") {
            ReadValue(TypeOf<std::string>(), &object.tag, member, object, key);
        } else if (key == "layer") {
            const int layer = Layers::Find(member.text);
            if (layer < 0)
                Report(member.line, &object, "there is no layer \"" + member.text + "\"");
            else
                object.layer = layer;
        } else if (key == "active") {
            ReadValue(TypeOf<bool>(), &object.isActive, member, object, key);
        } else if (key == "position") {
            ReadValue(TypeOf<Vector3>(), &object.localPosition, member, object, key);
        } else if (key == "rotation") {
            Vector3 degrees;
            ReadValue(TypeOf<Vector3>(), &degrees, member, object, key);
            object.localRotation = Quaternion::Euler(degrees);
        } else if (key == "scale") {
            if (member.IsNumber())
                object.localScale = Vector3::One() * static_cast<float>(member.Number());
            else
                ReadValue(TypeOf<Vector3>(), &object.localScale, member, object, key);
        } else if (key == "components" && member.IsArray()) {
            for (const JsonValue& component : member.elements)
                ReadComponent(object, component, !isNew, changed);
        } else if (key == "children" && member.IsArray()) {
            ReadChildren(object, member, !isNew);
        } else if (const Type* type = TypeWrittenAs(key)) {
            const auto own =
                std::ranges::find(object.components, type, [](const auto& component) { return component->type; });
            const auto& shorthand = *type->FindMark<ObjectShorthand>();
            if (!shorthand.read(own == object.components.end() ? *object.Attach(*type) : **own, member))
                Report(member.line, &object, "\"" + key + "\" must be " + shorthand.form);
        } else if (key != "note") {
            Report(member.line, &object, "an object has no \"" + key + "\"");
        }
    }
    object.PoseChanged();
}

void SceneReader::ReadChildren(SceneObject& object, const JsonValue& value, bool mayExist)
{
    std::set<std::string> names;
    for (const JsonValue& child : value.elements) {
        const JsonValue* name = child.Find("name");
        if (name && !names.insert(name->text).second)
            Report(child.line, &object, "the name \"" + name->text + "\" stands twice below it");
        const std::string way = name ? name->text : "";
        const std::size_t slash = way.rfind('/');
        const bool isPath = slash != std::string::npos;
        SceneObject* parent = isPath ? object.Find(way.substr(0, slash)) : &object;
        if (!parent)
            Report(child.line, &object, "there is no \"" + way.substr(0, slash) + "\" below it");
        else if (SceneObject* existing = name && (mayExist || isPath) ? object.Find(way) : nullptr)
            Change(*existing, child, false);
        else
            BuildObject(child, parent);
    }
}

void SceneReader::ReadComponent(
    SceneObject& object, const JsonValue& value, bool mayExist, std::vector<const Component*>& changed)
{
    const JsonValue* typeName = value.Find("type");
    const Type* type = typeName ? Types::Registry().FindIncludingFormerNames(typeName->text) : nullptr;
    if (!type || !type->Is(TypeOf<Component>())) {
        Report(value.line, &object,
            typeName ? "there is no component \"" + typeName->text + "\", or its folder's Describe.cpp lacks it"
                     : "a component has no type");
        return;
    }
    mayExist |= type->FindMark<ObjectShorthand>() != nullptr;
    Component* component = nullptr;
    for (const auto& own : object.components) {
        if (mayExist && !component && own->type == type
            && std::find(changed.begin(), changed.end(), own.get()) == changed.end())
            component = own.get();
    }
    if (!component)
        component = object.Attach(*type);
    if (!component)
        return;
    changed.push_back(component);

    if (const JsonValue* enabled = value.Find("enabled"))
        ReadValue(TypeOf<bool>(), &component->isEnabled, *enabled, object, "enabled");
    ReadFields(*type, type->FromTracked(component), value, object, type->ShortName());
}

void SceneReader::ReadValue(
    const Type& type, void* place, const JsonValue& value, SceneObject& object, const std::string& name)
{
    const auto misfit = [&](const std::string& expected) {
        Report(value.line, &object, "\"" + name + "\" must be " + expected + ", not " + NameOf(value.kind));
    };
    if (&type == &TypeOf<LayerMask>()) {
        LayerMask& mask = *static_cast<LayerMask*>(place);
        mask = {};
        if (value.text == "Everything")
            mask = LayerMask::Everything();
        for (const JsonValue& layer : value.elements) {
            if (const int number = Layers::Find(layer.text); number >= 0)
                mask.bits |= 1u << number;
            else
                Report(layer.line, &object, "there is no layer \"" + layer.text + "\"");
        }
        return;
    }
    switch (type.Kind()) {
    case TypeKind::Bool:
        if (value.kind != JsonValue::Kind::Boolean)
            return misfit("true or false");
        type.WriteInteger(place, value.IsTrue());
        return;
    case TypeKind::Integer:
    case TypeKind::Character:
        if (!value.IsNumber() || !type.CanHold(value.Number()))
            return misfit("a whole number that fits");
        type.WriteInteger(place, static_cast<std::int64_t>(value.Number()));
        return;
    case TypeKind::Float:
        if (!value.IsNumber())
            return misfit("a number");
        type.WriteFloat(place, value.Number());
        return;
    case TypeKind::Text:
        if (!value.IsText())
            return misfit("a text");
        *static_cast<std::string*>(place) = value.text;
        return;
    case TypeKind::Enumeration:
        if (const EnumerationMember* member = type.MemberNamed(value.text); member && value.IsText())
            type.WriteInteger(place, member->value);
        else
            Report(value.line, &object, "\"" + name + "\": " + type.ShortName() + " has no \"" + value.text + "\"");
        return;
    case TypeKind::Record:
        return ReadRecord(type, place, value, object, name);
    case TypeKind::Reference:
        return ReadReference(type, place, value, object, name);
    case TypeKind::Sequence: {
        if (!value.IsArray())
            return misfit("a list");
        const SequenceOperations& list = type.Sequence();
        if (!list.resize(place, value.elements.size())) {
            Report(value.line, &object, "\"" + name + "\" must have " + std::to_string(list.size(place)) + " entries");
            return;
        }
        for (std::size_t i = 0; i < value.elements.size(); i++)
            ReadValue(
                list.elementType(), list.at(place, i), value.elements[i], object, name + "[" + std::to_string(i) + "]");
        return;
    }
    case TypeKind::Map:
        if (!value.IsObject() || type.Map().keyType().Kind() != TypeKind::Text)
            return misfit("an object");
        type.Map().clear(place);
        for (const auto& [key, member] : value.members)
            ReadValue(type.Map().valueType(), type.Map().findOrAdd(place, &key), member, object, name + "." + key);
        return;
    case TypeKind::Optional:
    case TypeKind::Pointer: {
        type.Holder().reset(place);
        if (value.kind == JsonValue::Kind::Null)
            return;
        const JsonValue* typeName = type.Kind() == TypeKind::Pointer ? value.Find("type") : nullptr;
        const Type* held =
            typeName ? Types::Registry().FindIncludingFormerNames(typeName->text) : &type.Holder().heldType();
        void* created = held ? type.Holder().create(place, *held) : nullptr;
        if (!created)
            Report(value.line, &object,
                "\"" + name + "\" cannot hold " + (typeName ? "\"" + typeName->text + "\"" : "this"));
        else
            ReadValue(*held, created, value, object, name);
        return;
    }
    case TypeKind::Opaque:
        Report(value.line, &object, "\"" + name + "\" cannot be written in a file");
        return;
    }
}

void SceneReader::ReadRecord(
    const Type& type, void* place, const JsonValue& value, SceneObject& object, const std::string& name)
{
    if (&type == &TypeOf<Color>() && value.IsText()) {
        if (!Palette::Read(value.text, *static_cast<Color*>(place)))
            Report(value.line, &object, "\"" + name + "\": \"" + value.text + "\" is no colour");
        return;
    }
    if (value.IsArray() && type.IsCompact()) {
        const auto& fields = type.Fields();
        // A colour may leave its opacity out.
        const bool fits =
            value.elements.size() == fields.size() || (&type == &TypeOf<Color>() && value.elements.size() == 3);
        if (!fits) {
            Report(value.line, &object, "\"" + name + "\" must have " + std::to_string(fields.size()) + " numbers");
            return;
        }
        for (std::size_t i = 0; i < value.elements.size(); i++)
            ReadValue(fields[i].ValueType(), fields[i].In(place), value.elements[i], object, name);
        return;
    }
    if (!value.IsObject()) {
        Report(value.line, &object,
            "\"" + name + "\" must be " + (type.IsCompact() ? "a list of numbers" : "an object") + ", not "
                + NameOf(value.kind));
        return;
    }
    ReadFields(type, place, value, object, name);
}

void SceneReader::ReadFields(
    const Type& type, void* place, const JsonValue& value, SceneObject& object, const std::string& name)
{
    std::vector<const Field*> known;
    for (const auto& [key, member] : value.members) {
        const Type::InheritedField* found = type.FindField(key);
        const Field* field = found && !found->field->FieldMarks().Find<NotAuthored>() ? found->field : nullptr;
        if (!field) {
            if (key != "type" && key != "note" && key != "enabled")
                Report(member.line, &object, "\"" + name + "\" has no field \"" + key + "\"");
        } else if (std::find(known.begin(), known.end(), field) != known.end()) {
            // References may already wait for a place inside the first value.
            Report(member.line, &object, "\"" + name + "." + key + "\" stands there under a former name too");
        } else {
            known.push_back(field);
            ReadValue(field->ValueType(), found->In(place), member, object, name + "." + key);
        }
    }
}

void SceneReader::ReadReference(
    const Type& type, void* place, const JsonValue& value, SceneObject& object, const std::string& name)
{
    type.Reference().set(place, nullptr);
    if (value.kind == JsonValue::Kind::Null)
        return;
    if (!value.IsText()) {
        Report(value.line, &object, "\"" + name + "\" must be a path, not " + NameOf(value.kind));
        return;
    }
    if (value.text.empty())
        return;
    const Type& target = type.Reference().targetType();
    if (!Resources::HasLoader(target)) {
        references.push_back({place, &type, value.text, &object, value.line});
        return;
    }
    if (Tracked* asset = Resources::Load(target, value.text))
        type.Reference().set(place, asset);
    else
        Report(value.line, &object, "\"" + name + "\": \"" + value.text + "\" is missing or broken");
}

void SceneReader::Finish()
{
    for (const PendingReference& reference : references) {
        SceneObject* target = nullptr;
        if (reference.target.starts_with(TemplatePrefix))
            target = Resources::Load<SceneObject>(std::string_view(reference.target).substr(TemplatePrefix.size()));
        else
            target = FindTarget(reference.target, *reference.object);
        const Type& type = *reference.type;
        bool isSet = target && type.Reference().set(reference.place, target);
        for (std::size_t i = 0; target && !isSet && i < target->components.size(); i++)
            isSet = type.Reference().set(reference.place, target->components[i].get());
        if (!isSet)
            Report(reference.line, reference.object,
                "\"" + reference.target + "\" "
                    + (target ? "has no " + type.Reference().targetType().ShortName() : "does not exist"));
    }
    references.clear();
}

SceneObject* SceneReader::FindTarget(std::string_view target, SceneObject& from) const
{
    SceneObject* start = nullptr;
    if (target == ".")
        return roots.empty() ? nullptr : roots.front();
    if (target.starts_with("./")) {
        start = &from;
        target.remove_prefix(2);
        for (; target.starts_with("../") && start; target.remove_prefix(3))
            start = start->parent;
        return !start ? nullptr : target.empty() ? start : start->Find(target);
    }
    const std::size_t slash = target.find('/');
    for (SceneObject* root : roots) {
        if (root->name == target.substr(0, slash))
            return slash == std::string_view::npos ? root : root->Find(target.substr(slash + 1));
    }
    // In a template the path may begin below its root.
    return scene.isAsleep && !roots.empty() ? roots.front()->Find(target) : nullptr;
}

void SceneReader::Report(int line, const SceneObject* object, const std::string& problem) const
{
    const std::string place = object ? object->Path() : "";
    PlainLog::Warning(
        path + ".json:" + std::to_string(line) + ": " + place + (place.empty() ? "" : ": ") + problem + ".");
}

} // namespace Engine
