#include "Engine/Objects/SceneObject.h"

#include "Engine/Base/Log.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Engine {

SceneObject& SceneObject::Create(std::string name, SceneObject* parent)
{
    auto* object = new SceneObject(std::move(name));
    object->AttachTo(parent, parent ? nullptr : &Scenes::Active());
    return *object;
}

SceneObject::~SceneObject()
{
    for (SceneObject* child : children) {
        child->parent = nullptr;
        delete child;
    }
}

void SceneObject::SetActive(bool active)
{
    if (isActive == active)
        return;
    isActive = active;
    UpdateActiveInTree();
}

SceneObject& SceneObject::Root()
{
    SceneObject* root = this;
    while (root->parent)
        root = root->parent;
    return *root;
}

Engine::Scene* SceneObject::Scene() const
{
    const SceneObject* root = this;
    while (root->parent)
        root = root->parent;
    return root->scene && !root->scene->isAsleep ? root->scene : nullptr;
}

void SceneObject::SetParent(SceneObject* newParent, KeepPose keep)
{
    if (newParent == parent || isDestroyed)
        return;
    if (newParent && newParent->IsBelow(*this)) {
        Log::Error("\"" + Path() + "\" cannot become a child of \"" + newParent->Path() + "\", which lies below it.");
        return;
    }
    const Pose before = WorldPose();
    Engine::Scene* sceneBefore = Root().scene;
    Detach();
    AttachTo(newParent, newParent ? nullptr : sceneBefore);
    if (keep == KeepPose::World) {
        const Vector3 scale = parent ? parent->Scale() : Vector3::One();
        const auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
        localScale = {
            divide(before.scale.x, scale.x), divide(before.scale.y, scale.y), divide(before.scale.z, scale.z)};
        SetPose(before.position, before.rotation);
    }
}

int SceneObject::SiblingIndex() const
{
    const auto& siblings = parent ? parent->children : scene->roots;
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index)
{
    auto& siblings = parent ? parent->children : scene->roots;
    siblings.erase(siblings.begin() + SiblingIndex());
    siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), this);
}

bool SceneObject::IsBelow(const SceneObject& ancestor) const
{
    for (const SceneObject* object = this; object; object = object->parent) {
        if (object == &ancestor)
            return true;
    }
    return false;
}

std::string SceneObject::Path() const
{
    return parent ? parent->Path() + "/" + name : name;
}

SceneObject* SceneObject::Find(std::string_view path) const
{
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (SceneObject* child : children) {
        if (child->name != first)
            continue;
        if (slash == std::string_view::npos)
            return child;
        if (SceneObject* found = child->Find(path.substr(slash + 1)))
            return found;
    }
    return nullptr;
}

void SceneObject::Persist()
{
    Scenes::Lasting().Adopt(*this);
}

void SceneObject::SetLocalPosition(Vector3 value)
{
    localPosition = value;
    PoseChanged();
}

void SceneObject::SetLocalRotation(const Quaternion& value)
{
    localRotation = value;
    PoseChanged();
}

void SceneObject::SetLocalScale(Vector3 value)
{
    localScale = value;
    PoseChanged();
}

void SceneObject::SetPosition(Vector3 value)
{
    localPosition = parent ? parent->ToLocal(value) : value;
    PoseChanged();
}

void SceneObject::SetRotation(const Quaternion& value)
{
    localRotation = parent ? (parent->Rotation().Inverse() * value).Normalized() : value;
    PoseChanged();
}

void SceneObject::SetPose(Vector3 position, const Quaternion& rotation)
{
    localPosition = parent ? parent->ToLocal(position) : position;
    localRotation = parent ? (parent->Rotation().Inverse() * rotation).Normalized() : rotation;
    PoseChanged();
}

void SceneObject::LookAt(Vector3 point, Vector3 up)
{
    const Vector3 direction = point - Position();
    if (direction.SquaredLength() > 1e-10f)
        SetRotation(Quaternion::LookRotation(direction, up));
}

Vector3 SceneObject::ToWorld(Vector3 localPoint) const
{
    const Pose& pose = WorldPose();
    return pose.position + pose.rotation * (localPoint * pose.scale);
}

Vector3 SceneObject::ToLocal(Vector3 worldPoint) const
{
    const Pose& pose = WorldPose();
    const Vector3 point = pose.rotation.Inverse() * (worldPoint - pose.position);
    const auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
    return {divide(point.x, pose.scale.x), divide(point.y, pose.scale.y), divide(point.z, pose.scale.z)};
}

Matrix4x4 SceneObject::LocalToWorld() const
{
    const Pose& pose = WorldPose();
    return Matrix4x4::FromPose(pose.position, pose.rotation, pose.scale);
}

const SceneObject::Pose& SceneObject::WorldPose() const
{
    if (!isPoseKnown) {
        if (parent) {
            const Pose& above = parent->WorldPose();
            worldPose.position = above.position + above.rotation * (above.scale * localPosition);
            worldPose.rotation = above.rotation * localRotation;
            worldPose.scale = above.scale * localScale;
        } else {
            worldPose = {localPosition, localRotation, localScale};
        }
        isPoseKnown = true;
    }
    return worldPose;
}

void SceneObject::PoseChanged()
{
    poseVersion++;
    isPoseKnown = false;
    if (poseListener)
        poseListener->PoseChanged();
    for (SceneObject* child : children)
        child->PoseChanged();
}

Component* SceneObject::Attach(const Type& type)
{
    Tracked* tracked = type.CreateTracked();
    auto* component = dynamic_cast<Component*>(tracked);
    if (!component) {
        delete tracked;
        Log::Error("\"" + type.FullName() + "\" is not a component that can be added to \"" + Path() + "\".");
        return nullptr;
    }
    component->object = this;
    component->type = &type;
    calls |= type.Calls();
    components.emplace_back(component);
    return component;
}

Component* SceneObject::AddComponent(const Type& type)
{
    Component* component = Attach(type);
    if (component && isActiveInTree)
        World::Current().SwitchOn(*component);
    return component;
}

Component* SceneObject::AddComponent(std::string_view typeName)
{
    if (const Type* type = Types::Registry().FindIncludingFormerNames(typeName))
        return AddComponent(*type);
    Log::Error("There is no component named \"" + std::string(typeName) + "\" to add to \"" + Path() + "\".");
    return nullptr;
}

bool SceneObject::Send(std::string_view operation, const Argument& argument)
{
    bool isAnswered = false;
    for (std::size_t i = 0; i < components.size(); i++) {
        Component& component = *components[i];
        if (component.isDestroyed || !component.type->FindOperation(operation))
            continue;
        World::Guard(component, "an operation called by name",
            [&] { isAnswered |= component.type->Call(component.type->FromTracked(&component), operation, argument); });
    }
    return isAnswered;
}

void SceneObject::UpdateActiveInTree()
{
    const bool isAboveActive = parent ? parent->isActiveInTree : scene && !scene->isAsleep;
    const bool active = isActive && isAboveActive && !isDestroyed;
    if (active == isActiveInTree)
        return;
    if (active)
        SwitchOn();
    else
        SwitchOff();
}

void SceneObject::SwitchOn()
{
    isActiveInTree = true;
    World& world = World::Current();
    // Any call may add, remove or switch off things here.
    for (std::size_t i = 0; i < components.size() && isActiveInTree; i++)
        world.SwitchOn(*components[i]);
    for (std::size_t i = 0; i < children.size() && isActiveInTree;) {
        SceneObject* child = children[i];
        if (!child->isActive || child->isActiveInTree || child->isDestroyed) {
            i++;
            continue;
        }
        child->SwitchOn();
        i = i < children.size() && children[i] == child ? i + 1 : 0;
    }
}

void SceneObject::SwitchOff()
{
    isActiveInTree = false;
    World& world = World::Current();
    for (std::size_t i = 0; i < components.size() && !isActiveInTree; i++) {
        world.SwitchOff(*components[i]);
        components[i]->StopRoutines();
    }
    for (std::size_t i = 0; i < children.size() && !isActiveInTree;) {
        SceneObject* child = children[i];
        if (!child->isActiveInTree) {
            i++;
            continue;
        }
        child->SwitchOff();
        i = i < children.size() && children[i] == child ? i + 1 : 0;
    }
}

void SceneObject::Detach()
{
    if (!parent && !scene)
        return;
    std::erase(parent ? parent->children : scene->roots, this);
    parent = nullptr;
    scene = nullptr;
}

void SceneObject::AttachTo(SceneObject* newParent, Engine::Scene* newScene)
{
    parent = newParent;
    scene = newScene;
    if (parent)
        parent->children.push_back(this);
    else if (scene)
        scene->roots.push_back(this);
    PoseChanged();
    UpdateActiveInTree();
}

} // namespace Engine
