#include "Engine/Objects/SceneObject.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Objects/TreeChanges.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <utility>

namespace Engine {
namespace {

// 0 where the divisor is 0: a flat object has no depth to measure in.
Vector3 Divide(Vector3 a, Vector3 b)
{
    return {b.x == 0 ? 0 : a.x / b.x, b.y == 0 ? 0 : a.y / b.y, b.z == 0 ? 0 : a.z / b.z};
}

} // namespace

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

void SceneObject::SetLayer(int value)
{
    layer = value;
    if (listener)
        listener->OnLayerChanged();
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
    if (newParent == parent)
        return;
    if (newParent && newParent->IsBelow(*this)) {
        PlainLog::Error(
            "\"" + Path() + "\" cannot become a child of \"" + newParent->Path() + "\", which lies below it.");
        return;
    }
    MoveTo(newParent, newParent ? nullptr : Root().scene, keep);
}

void SceneObject::MoveTo(SceneObject* newParent, Engine::Scene* newScene, KeepPose keep)
{
    if (isDying || (newParent && newParent->isDying))
        return;
    const Pose pose = WorldPose();
    Detach();
    // The pose first: nothing may wake elsewhere.
    if (keep == KeepPose::World) {
        SetPoseBelow(newParent, pose.position, pose.rotation);
        localScale = newParent ? Divide(pose.scale, newParent->Scale()) : pose.scale;
    }
    const Ref<SceneObject> moved = this;
    AttachTo(newParent, newScene);
    if (moved)
        World::Current().Room<TreeChanges>().parentChanged.Raise(*this);
}

int SceneObject::SiblingIndex() const
{
    if (!parent && !scene)
        return 0;
    const auto& siblings = parent ? parent->children : scene->roots;
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index)
{
    if (isDying)
        return;
    auto& siblings = parent ? parent->children : scene->roots;
    siblings.erase(siblings.begin() + SiblingIndex());
    siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), this);
    PoseChanged();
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
    SetPoseBelow(parent, position, rotation);
    PoseChanged();
}

void SceneObject::SetPoseBelow(const SceneObject* above, Vector3 position, const Quaternion& rotation)
{
    localPosition = above ? above->ToLocal(position) : position;
    localRotation = above ? (above->Rotation().Inverse() * rotation).Normalized() : rotation;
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
    return Divide(pose.rotation.Inverse() * (worldPoint - pose.position), pose.scale);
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
    if (listener)
        listener->OnPoseChanged();
    // What is switched off has no listeners, and needs to forget its pose only once.
    for (SceneObject* child : children) {
        if (child->isActiveInTree || child->isPoseKnown)
            child->PoseChanged();
    }
}

Component* SceneObject::Attach(const Type& type)
{
    Tracked* tracked = type.CreateTracked();
    auto* component = dynamic_cast<Component*>(tracked);
    if (!component) {
        delete tracked;
        PlainLog::Error("\"" + type.FullName() + "\" is not a component that can be added to \"" + Path() + "\".");
        return nullptr;
    }
    component->object = this;
    component->type = &type;
    const std::uint32_t before = std::exchange(calls, calls | type.Calls());
    if (listener && calls != before)
        listener->OnCallsChanged();
    components.emplace_back(component);
    return component;
}

Component* SceneObject::AddComponent(const Type& type)
{
    Component* component = Attach(type);
    if (component && isActiveInTree && !isAsleep)
        World::Current().SwitchOn(*component);
    return component;
}

Component* SceneObject::AddComponent(std::string_view typeName)
{
    if (const Type* type = Types::Registry().FindIncludingFormerNames(typeName))
        return AddComponent(*type);
    PlainLog::Error("There is no component named \"" + std::string(typeName) + "\" to add to \"" + Path() + "\".");
    return nullptr;
}

bool SceneObject::Send(std::string_view operation, const Argument& argument)
{
    bool isAnswered = false;
    // As they stood: the operation may destroy components, whose memory lasts until the frame ends.
    for (Component* component : GetComponents<Component>()) {
        const Type& type = *component->type;
        if (component->isDestroyed || !type.FindOperation(operation))
            continue;
        bool fits = true; // Also when it throws.
        World::Guard(component, "an operation called by name",
            [&] { fits = type.Call(type.FromTracked(component), operation, argument); });
        isAnswered |= fits;
    }
    return isAnswered;
}

void SceneObject::UpdateActiveInTree()
{
    const bool isAboveActive = parent ? parent->isActiveInTree : scene && !scene->isAsleep;
    const bool active = isActive && isAboveActive && !isDying;
    if (active && !isActiveInTree)
        BecomeActive();
    if (!active && isActiveInTree)
        SwitchOff();
    // Below an object that has not woken yet, the turn comes with its own.
    else if (isAsleep && !(parent && parent->isAsleep))
        SwitchOn();
}

void SceneObject::BecomeActive()
{
    isActiveInTree = isAsleep = true;
    poseVersion++; // It may have been carried along meanwhile.
    for (SceneObject* child : children) {
        if (child->isActive && !child->isDying)
            child->BecomeActive();
    }
}

void SceneObject::SwitchOn()
{
    isAsleep = false;
    World& world = World::Current();
    // Any call may add, remove or switch off things here: the search then begins anew.
    for (std::size_t i = 0; i < components.size() && isActiveInTree;) {
        Component* component = components[i].get();
        world.SwitchOn(*component);
        i = i < components.size() && components[i].get() == component ? i + 1 : 0;
    }
    WakeAll(children);
}

void SceneObject::WakeAll(const std::vector<SceneObject*>& objects)
{
    for (std::size_t i = 0; i < objects.size();) {
        SceneObject* object = objects[i];
        if (object->isAsleep)
            object->SwitchOn();
        i = i < objects.size() && objects[i] == object ? i + 1 : 0;
    }
}

void SceneObject::SwitchOff()
{
    isActiveInTree = isAsleep = false;
    World& world = World::Current();
    for (std::size_t i = 0; i < components.size() && !isActiveInTree;) {
        Component* component = components[i].get();
        world.SwitchOff(*component);
        component->StopRoutines();
        i = i < components.size() && components[i].get() == component ? i + 1 : 0;
    }
    for (std::size_t i = 0; i < children.size() && !isActiveInTree;) {
        SceneObject* child = children[i];
        if (child->isActiveInTree)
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
