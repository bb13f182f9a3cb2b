#include "Engine/Objects/Scene.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"

#include <unordered_map>

namespace Engine {

// Copies one tree. References are pointed only once every copy exists.
class Cloner {
public:
    SceneObject& Copy(const SceneObject& original, const CloneOptions& options)
    {
        SceneObject* root = CopyTree(original, nullptr);
        root->name += options.nameSuffix;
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
        const void* from = type.FromTracked(const_cast<Component*>(&original));
        void* to = type.FromTracked(copy);
        for (const Type::InheritedField& field : type.AllFields()) {
            const Type& valueType = field.field->ValueType();
            if (field.field->FieldMarks().Find<NotAuthored>() || !valueType.Value().assign)
                continue;
            valueType.Value().assign(field.In(to), field.In(from));
            holdsReferences |= MayRefer(valueType);
        }
    }

    static bool MayRefer(const Type& type)
    {
        switch (type.Kind()) {
        case TypeKind::Reference:
            return true;
        case TypeKind::Sequence:
            return MayRefer(type.Sequence().elementType());
        case TypeKind::Map:
            return MayRefer(type.Map().valueType());
        case TypeKind::Optional:
            return MayRefer(type.Holder().heldType());
        case TypeKind::Record:
            for (const Type::InheritedField& field : type.AllFields()) {
                if (MayRefer(field.field->ValueType()))
                    return true;
            }
            return false;
        default:
            return false;
        }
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
            for (std::size_t i = 0; MayRefer(type.Sequence().elementType()) && i < type.Sequence().size(value); i++)
                Point(type.Sequence().elementType(), type.Sequence().at(value, i));
            return;
        case TypeKind::Map:
            if (MayRefer(type.Map().valueType()))
                type.Map().forEach(value, [&](const void*, void* entry) { Point(type.Map().valueType(), entry); });
            return;
        case TypeKind::Optional:
            if (void* held = type.Holder().get(value))
                Point(type.Holder().heldType(), held);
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
