/*
 * Makes a second tree from a scene object in separate passes. Copy first builds the whole tree
 * detached, from the described fields of its components, with references still leading to the
 * original's objects. If a component type may hold references, Match pairs originals with copies
 * and Point turns the references that lead inside the tree, while others stay. Then the root gets
 * its pose and is attached. A new kind of container needs a case in CopyValue, Gather and Point
 * alike.
 */
#include "Engine/Base/PlainLog.h"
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
        // A parent outranks a scene, which is then left null; without either the active scene is
        // taken.
        Scene* scene = options.parent ? nullptr : options.scene ? options.scene : &Scenes::Active();
        // The place first: nothing may wake elsewhere.
        if (options.position || options.rotation) {
            // When only one half is given, the other comes from the original. When neither is, the
            // copied local pose counts below the new parent.
            const Vector3 position = options.position ? *options.position : original.Position();
            const Quaternion rotation = options.rotation ? *options.rotation : original.Rotation();
            root->SetPoseBelow(options.parent, position, rotation);
        }
        root->AttachTo(options.parent, scene);
        return *root;
    }

private:
    // Links parents and children by hand instead of attaching, so nothing wakes in a half-built
    // tree. Dying components and children are left out, and Match must skip the same ones, as it
    // pairs by position.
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

    // Only the object, the type and the enabled switch are set by hand. The marks of being awake,
    // on or started keep their first values, so the copy counts as not yet woken.
    void CopyComponent(const Component& original, SceneObject& object)
    {
        const Type& type = *original.type;
        // An undescribed class bigger than Component has fields that cannot be read here. The loss
        // is logged, and a component with its constructor's values is added all the same.
        if (type.Kind() == TypeKind::Opaque && type.Value().size > sizeof(Component))
            PlainLog::Error("The copy of \"" + original.Object().Path()
                + "\" lacks the fields of a component whose class (" + type.CppType().name() + ") is not described.");
        auto* copy = static_cast<Component*>(type.CreateTracked());
        copy->object = &object;
        copy->type = &type;
        copy->isEnabled = original.isEnabled;
        object.components.emplace_back(copy);
        CopyFields(type, type.FromTracked(copy), type.FromTracked(const_cast<Component*>(&original)));
        holdsReferences |= ContentOf(type).MayRefer();
    }

    // Fields marked NotAuthored keep what the constructor gave them. A field that fails is logged
    // by name, and the rest are still copied.
    void CopyFields(const Type& type, void* to, void* from)
    {
        for (const Type::InheritedField& field : type.AllFields()) {
            if (field.field->FieldMarks().Find<NotAuthored>())
                continue;
            if (!CopyValue(field.field->ValueType(), field.In(to), field.In(from)))
                PlainLog::Error(
                    "The field \"" + field.field->Name() + "\" of " + type.FullName() + " cannot be cloned.");
        }
    }

    // An assignment, but the copy gets an object of its own wherever a pointer holds one. False when something is lost.
    bool CopyValue(const Type& type, void* to, void* from)
    {
        // Assignment serves for whole values, references included, as Point turns those later.
        // With a pointer inside, both sides could end up holding one object, so the value is taken
        // apart instead.
        if (type.Value().assign && !ContentOf(type).hasPointers) {
            type.Value().assign(to, from);
            return true;
        }
        switch (type.Kind()) {
        case TypeKind::Record:
            // True even after a failure below, because CopyFields has logged the inner field
            // already and the outer one would be reported on top.
            CopyFields(type, to, from);
            return true;
        case TypeKind::Sequence:
            return CopySequence(type.Sequence(), to, from);
        case TypeKind::Map:
            return CopyMap(type.Map(), to, from);
        case TypeKind::Optional:
        case TypeKind::Pointer:
            return CopyHeld(type, to, from);
        default:
            return false;
        }
    }

    bool CopySequence(const SequenceOperations& sequence, void* to, void* from)
    {
        if (!sequence.resize(to, sequence.size(from)))
            return false;
        bool isWhole = true;
        // If the first of three elements fails, the other two are still copied, since &= calls
        // CopyValue regardless, and the answer is false.
        for (std::size_t i = 0; i < sequence.size(from); i++)
            isWhole &= CopyValue(sequence.elementType(), sequence.at(to, i), sequence.at(from, i));
        return isWhole;
    }

    // Keys are handed to findOrAdd as they are; only values are copied in depth. The clear drops
    // entries that the constructor may have put in.
    bool CopyMap(const MapOperations& map, void* to, void* from)
    {
        map.clear(to);
        bool isWhole = true;
        map.forEach(from, [&](const void* key, void* value) {
            isWhole &= CopyValue(map.valueType(), map.findOrAdd(to, key), value);
        });
        return isWhole;
    }

    // The reset comes before the look at the original, so an empty original leaves an empty copy
    // even where the constructor had filled it.
    bool CopyHeld(const Type& type, void* to, void* from)
    {
        const HolderOperations& holder = type.Holder();
        holder.reset(to);
        if (!holder.get(from))
            return true;
        const Type* held = holder.dynamicType(from);
        if (void* copy = held ? holder.create(to, *held) : nullptr) {
            // A record goes straight to CopyFields: CopyValue might assign it whole and so carry
            // over its NotAuthored fields.
            if (held->Kind() != TypeKind::Record)
                return CopyValue(*held, copy, holder.dynamicObject(from));
            CopyFields(*held, copy, holder.dynamicObject(from));
            return true;
        }
        // What cannot be made anew is shared, unless pointing its references would rewrite the original.
        if (!type.Value().assign || (held && ContentOf(*held).MayRefer()))
            return false;
        type.Value().assign(to, from);
        return true;
    }

    // What can lie anywhere inside a value of some type.
    struct Content {
        // A pointer counts as a possible reference, since the type of what it holds is known only
        // at run time.
        bool MayRefer() const { return hasReferences || hasPointers; }
        bool hasReferences = false;
        bool hasPointers = false;
    };

    // Types that hold themselves are asked once.
    static void Gather(const Type& type, Content& content, std::vector<const Type*>& asked)
    {
        if (std::ranges::find(asked, &type) != asked.end())
            return;
        asked.push_back(&type);
        content.hasReferences |= type.Kind() == TypeKind::Reference;
        content.hasPointers |= type.Kind() == TypeKind::Pointer;
        if (type.Kind() == TypeKind::Sequence)
            Gather(type.Sequence().elementType(), content, asked);
        if (type.Kind() == TypeKind::Map)
            Gather(type.Map().valueType(), content, asked);
        if (type.Kind() == TypeKind::Optional)
            Gather(type.Holder().heldType(), content, asked);
        if (type.Kind() != TypeKind::Record)
            return;
        for (const Type::InheritedField& field : type.AllFields())
            Gather(field.field->ValueType(), content, asked);
    }

    // Answers are kept for later clones. Gather does not call back here, so the iterator to the
    // new entry stays valid while it is filled.
    static Content ContentOf(const Type& type)
    {
        static std::unordered_map<const Type*, Content> answers;
        const auto [answer, isNew] = answers.try_emplace(&type);
        if (isNew) {
            std::vector<const Type*> asked;
            Gather(type, answer->second, asked);
        }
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

    // Pairs by place, which moves on only for the living: of components A, B and C with B dying,
    // the copy holds A at 0 and C at 1.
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
            // Not found means null or a target outside the tree, and the reference stays as it was
            // copied.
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
    // Spares the walks of PointReferences when no component type may refer.
    bool holdsReferences = false;
};

// A new Cloner for each call, as its map and flag belong to a single tree.
SceneObject& Clone(const SceneObject& original, const CloneOptions& options)
{
    return Cloner().Copy(original, options);
}

SceneObject& Clone(const SceneObject& original, Vector3 position, const Quaternion& rotation, SceneObject* parent)
{
    return Clone(original, {.parent = parent, .position = &position, .rotation = &rotation});
}

} // namespace Engine
