#include "Engine/Objects/Scene.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

namespace Engine {

// Copies one tree. References are pointed only once every copy exists.
class Cloner {
public:
    SceneObject& Copy(const SceneObject& original, const CloneOptions& options)
    {
        SceneObject* root = CopyTree(original, nullptr);
        root->name += options.nameSuffix;
        if (options.isActive)
            root->isActive = *options.isActive;
        if (holdsReferences)
            PointReferences(original, *root);
        Scene* scene = options.parent ? nullptr : options.scene ? options.scene : &Scenes::Active();
        // The place first: nothing may wake elsewhere.
        if (options.position || options.rotation) {
            const Vector3 position = options.position ? *options.position : original.Position();
            const Quaternion rotation = options.rotation ? *options.rotation : original.Rotation();
            root->SetPoseBelow(options.parent, position, rotation);
        }
        root->AttachTo(options.parent, scene);
        return *root;
    }

private:
    SceneObject* CopyTree(const SceneObject& original, SceneObject* parent)
    {
        auto* copy = new SceneObject(original.name);
        copy->tag = original.tag;
        copy->layer = original.layer;
        copy->calls = original.calls;
        copy->isActive = original.isActive;
        copy->localPosition = original.localPosition;
        copy->localRotation = original.localRotation;
        copy->localScale = original.localScale;
        copy->parent = parent;
        copy->components.reserve(original.components.size());
        for (const auto& component : original.components) {
            if (!component->isDying)
                CopyComponent(*component, *copy);
        }
        copy->children.reserve(original.children.size());
        for (const SceneObject* child : original.children) {
            if (!child->isDying)
                copy->children.push_back(CopyTree(*child, copy));
        }
        return copy;
    }

    void CopyComponent(const Component& original, SceneObject& object)
    {
        const Type& type = *original.type;
        auto* copy = static_cast<Component*>(type.CreateTracked());
        copy->object = &object;
        copy->type = &type;
        copy->isEnabled = original.isEnabled;
        object.components.emplace_back(copy);
        CopyFields(type, type.FromTracked(copy), type.FromTracked(const_cast<Component*>(&original)));
        holdsReferences |= MayRefer(type);
    }

    void CopyFields(const Type& type, void* to, void* from)
    {
        for (const Type::InheritedField& field : type.AllFields()) {
            if (!field.field->FieldMarks().Find<NotAuthored>())
                CopyValue(field.field->ValueType(), field.In(to), field.In(from));
        }
    }

    // An assignment, but the copy gets an object of its own where a pointer owns one of a described class.
    void CopyValue(const Type& type, void* to, void* from)
    {
        if (type.Kind() == TypeKind::Sequence && type.Sequence().elementType().Kind() == TypeKind::Pointer) {
            type.Sequence().resize(to, type.Sequence().size(from));
            for (std::size_t i = 0; i < type.Sequence().size(from); i++)
                CopyValue(type.Sequence().elementType(), type.Sequence().at(to, i), type.Sequence().at(from, i));
            return;
        }
        const Type* held = type.Kind() == TypeKind::Pointer ? type.Holder().dynamicType(from) : nullptr;
        if (held && type.Holder().create(to, *held))
            CopyFields(*held, type.Holder().dynamicObject(to), type.Holder().dynamicObject(from));
        else if (type.Value().assign)
            type.Value().assign(to, from);
    }

    // Can a value of this type hold a reference? Types that hold themselves are asked once.
    static bool MayRefer(const Type& type, std::vector<const Type*>& asked)
    {
        switch (type.Kind()) {
        case TypeKind::Reference:
        case TypeKind::Pointer:
            return true;
        case TypeKind::Sequence:
            return MayRefer(type.Sequence().elementType(), asked);
        case TypeKind::Map:
            return MayRefer(type.Map().valueType(), asked);
        case TypeKind::Optional:
            return MayRefer(type.Holder().heldType(), asked);
        case TypeKind::Record:
            if (std::find(asked.begin(), asked.end(), &type) != asked.end())
                return false;
            asked.push_back(&type);
            return std::any_of(type.AllFields().begin(), type.AllFields().end(),
                [&](const auto& field) { return MayRefer(field.field->ValueType(), asked); });
        default:
            return false;
        }
    }
    static bool MayRefer(const Type& componentType)
    {
        static std::unordered_map<const Type*, bool> answers;
        const auto [answer, isNew] = answers.emplace(&componentType, false);
        std::vector<const Type*> asked;
        if (isNew)
            answer->second = MayRefer(componentType, asked);
        return answer->second;
    }

    void PointReferences(const SceneObject& original, SceneObject& copy)
    {
        Match(original, copy);
        for (const auto& [from, to] : copies) {
            if (auto* component = dynamic_cast<Component*>(to))
                Point(*component->type, component->type->FromTracked(component));
        }
    }

    void Match(const SceneObject& original, SceneObject& copy)
    {
        copies.emplace(&original, &copy);
        std::size_t place = 0;
        for (const auto& component : original.components) {
            if (!component->isDying)
                copies.emplace(component.get(), copy.components[place++].get());
        }
        place = 0;
        for (const SceneObject* child : original.children) {
            if (!child->isDying)
                Match(*child, *copy.children[place++]);
        }
    }

    void Point(const Type& type, void* value)
    {
        switch (type.Kind()) {
        case TypeKind::Reference: {
            const auto found = copies.find(type.Reference().get(value));
            if (found != copies.end())
                type.Reference().set(value, found->second);
            return;
        }
        case TypeKind::Sequence:
            for (std::size_t i = 0; i < type.Sequence().size(value); i++)
                Point(type.Sequence().elementType(), type.Sequence().at(value, i));
            return;
        case TypeKind::Map:
            type.Map().forEach(value, [&](const void*, void* entry) { Point(type.Map().valueType(), entry); });
            return;
        case TypeKind::Optional:
            if (void* held = type.Holder().get(value))
                Point(type.Holder().heldType(), held);
            return;
        case TypeKind::Pointer:
            if (const Type* held = type.Holder().dynamicType(value))
                Point(*held, type.Holder().dynamicObject(value));
            return;
        case TypeKind::Record:
            for (const Type::InheritedField& field : type.AllFields()) {
                if (!field.field->FieldMarks().Find<NotAuthored>())
                    Point(field.field->ValueType(), field.In(value));
            }
            return;
        default:
            return;
        }
    }

    std::unordered_map<const Tracked*, Tracked*> copies;
    bool holdsReferences = false;
};

SceneObject& Clone(const SceneObject& original, const CloneOptions& options)
{
    return Cloner().Copy(original, options);
}

SceneObject& Clone(const SceneObject& original, Vector3 position, const Quaternion& rotation, SceneObject* parent)
{
    return Clone(original, {.parent = parent, .position = &position, .rotation = &rotation});
}

} // namespace Engine
