/*
 * Holds the nodes made from the configuration and brings patches into them without changing their
 * addresses. Update and Follow first change the tree, then UpdateNodes builds a fresh object from
 * it for each node concerned and moves just the named members into the node in use. Validation and
 * events wait for a second pass, when all nodes have their new values.
 */
#include "Core/Configuration/Config.h"

#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Core/Serialization/JsonMarks.h"
#include "Core/Text/ClassName.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <exception>

namespace Halvern {
namespace {

using Engine::Type;

// Declared ahead because it and TakeMember call each other, one level deeper for each nested
// record.
void TakeMembers(const Type& type, void* object, void* from, const PropertyTree* named);

// With the members that the tree names; with all of them when there is none.
void TakeMember(const Type::InheritedField& field, void* object, void* from, const PropertyTree* named)
{
    const Type& type = field.field->ValueType();
    const bool readsItself = type.Is(Engine::TypeOf<ICustomJsonSerialization>());
    // A record is entered field by field, so that it keeps its address and the members that the
    // patch does not name. One that reads its own JSON is taken whole, since its keys need not be
    // its fields.
    if (type.Kind() == Engine::TypeKind::Record && !type.AllFields().empty() && !readsItself)
        TakeMembers(type, field.In(object), field.In(from), named);
    else if (type.Value().take)
        type.Value().take(field.In(object), field.In(from));
}

void TakeMembers(const Type& type, void* object, void* from, const PropertyTree* named)
{
    if (!named) {
        for (const Type::InheritedField& field : type.AllFields()) {
            if (IsInJson(*field.field))
                TakeMember(field, object, from, nullptr);
        }
        return;
    }
    const auto take = [&](const std::string& key, const PropertyTree* below) {
        if (const Type::InheritedField* field = FindJsonField(type, key))
            TakeMember(*field, object, from, below);
        else if (key != "core_InstanceType")
            Log::ErrorFormat("Could not find field `{0}` for object of type <{1}>", key, type);
    };
    // A plain value names the whole member. For a record, {"limits": null} thus takes every JSON
    // field below it from the fresh object, while {"limits": {"max": 5}} takes only max.
    for (const auto& [key, property] : named->Properties())
        take(key, nullptr);
    for (const auto& [key, tree] : named->PropertyTrees())
        take(key, tree.get());
}

// The plain value that the patch puts in the place of this part, or of one that it lies in.
std::shared_ptr<JsonProperty> ReplacementOf(std::string_view key, const PropertyTree& patch)
{
    // Tries the outermost part first: for "shop/offers" it asks for "shop", then for
    // "shop/offers". At the last step end is npos, and substr gives the whole key.
    for (std::size_t end = key.find('/');; end = key.find('/', end + 1)) {
        const auto value = patch.GetProperty(key.substr(0, end));
        if (value || end == std::string_view::npos)
            return value;
    }
}

} // namespace

std::shared_ptr<ConfigNode> Config::Find(std::string_view key, const Type& type)
{
    const auto found =
        std::ranges::find_if(nodes, [&](const HeldNode& held) { return held.key == key && held.type == &type; });
    if (found == nodes.end())
        return nullptr;
    // An outdated node is still handed out while somebody else holds it, so that all holders share
    // one. Once this list is its only owner it is dropped, and the null makes GetConfigNode build
    // another from the current tree.
    if (!found->isOutdated || found->node.use_count() > 1)
        return found->node;
    nodes.erase(found);
    return nullptr;
}

bool Config::Read(std::string_view key, const Type& type, void* object) const
{
    const auto tree = GetPropertyTree(key);
    if (!tree) {
        Log::InfoFormat("Could not find property tree data under {0}. Defaulting values!", key);
        // Counts as success: the object keeps the values that its class gave it.
        return true;
    }
    if (type.Kind() == Engine::TypeKind::Opaque) {
        Log::ErrorFormat("{0}: {1} is not described. Defaulting values", key, ShortClassName(type.CppType()));
        return false;
    }
    try {
        Json::DeserializeSettingsInto(type, object, *tree);
        return true;
    } catch (const std::exception& exception) {
        Log::ErrorFormat("Error while deserializing config for key {0}:\n{1}\n{2}\n{3}. Defaulting values", key,
            FullClassName(typeid(exception)), exception.what(), type);
        // The object may be half filled by now, so callers discard it.
        return false;
    }
}

void Config::Update(const PropertyTree& patch)
{
    PropertyTree::Update(patch);
    UpdateNodes(patch);
}

void Config::Follow(const PropertyTree& target, const PropertyTree& named)
{
    // The tree must change first, because UpdateNodes reads the new values from it. The argument
    // named only tells which members to take.
    PropertyTree::Follow(target, named);
    UpdateNodes(named);
}

void Config::UpdateNodes(const PropertyTree& patch)
{
    std::vector<std::shared_ptr<ConfigNode>> changed;
    for (HeldNode& held : nodes) {
        const bool hasTree = ContainsPropertyTreeKey(held.key);
        const bool isMerged = patch.ContainsPropertyTreeKey(held.key);
        const auto replacement = ReplacementOf(held.key, patch);
        // Goes on for a node whose part the patch has as a tree, or whose part is reset by null or
        // gone after a plain value took its place. Another plain value does not concern a node
        // whose tree is still there.
        if (!isMerged && !(replacement && (!hasTree || replacement->Value() == "null")))
            continue;
        bool wantsUpdates = true;
        Engine::World::Guard(
            nullptr, "settings that a patch is to change", [&] { wantsUpdates = held.node->WantsExternalUpdates(); });
        if (!wantsUpdates) {
            // The tree already holds the new values; Find decides when a new node may show them.
            held.isOutdated = true;
            continue;
        }
        Engine::World::Guard(nullptr, "the making of settings that a patch is to change", [&] {
            const auto drop = [&held](void* node) { held.type->Delete(node); };
            const std::unique_ptr<void, decltype(drop)> current(held.type->Create(), drop);
            // Without a tree the fresh object stays as its class made it, which resets the node.
            // After a failed read the node keeps its old values and tells of nothing.
            if (hasTree && !Read(held.key, *held.type, current.get()))
                return;
            TakeMembers(
                *held.type, held.object, current.get(), isMerged ? patch.GetPropertyTree(held.key).get() : nullptr);
            changed.push_back(held.node);
        });
    }
    // A listener may ask for further nodes and so alter the list; the shared pointers in changed
    // do not depend on it.
    for (const auto& node : changed) {
        Engine::World::Guard(nullptr, "settings that a patch has changed", [&] {
            node->Validate();
            node->OnContentExternallyUpdated();
        });
        node->UpdatedExternally.Raise();
    }
}

} // namespace Halvern
