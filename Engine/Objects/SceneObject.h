#pragma once

#include "Engine/Base/Ref.h"
#include "Engine/Base/Vectors.h"
#include "Engine/Objects/Component.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Scene;

enum class KeepPose { World, Local };

// Hears of an object's changes, for a room that keeps something of its own in step with it. Must not change the tree.
class IObjectListener {
public:
    // Of the object or a parent.
    virtual void OnPoseChanged() = 0;
    // A component was added that may answer calls which none answered before.
    virtual void OnCallsChanged() = 0;
    virtual void OnLayerChanged() = 0;

protected:
    ~IObjectListener() = default;
};

// A thing in a scene: a name, a place, children, and the components that give it behaviour. Owned by its parent, or by
// its scene when it has none.
class SceneObject final : public Tracked {
public:
    // An active object without components at the root of the active scene, or below a parent.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    ~SceneObject() override;

    const std::string& Name() const { return name; }
    void SetName(std::string value) { name = std::move(value); }
    const std::string& Tag() const { return tag; }
    void SetTag(std::string value) { tag = std::move(value); }
    bool HasTag(std::string_view value) const { return tag == value; }
    // 0 to 31, see Layers.
    int Layer() const { return layer; }
    void SetLayer(int value);

    // Its own switch, and whether all of its parents are on too.
    bool IsActive() const { return isActive; }
    bool IsActiveInTree() const { return isActiveInTree; }
    // Wakes and enables the components below before it returns; or disables them and ends their routines.
    void SetActive(bool active);

    SceneObject* Parent() const { return parent; }
    SceneObject& Root();
    // None for a template.
    Engine::Scene* Scene() const;
    // Moves it to the scene of its new parent. A parent that lies below this object is refused.
    void SetParent(SceneObject* newParent, KeepPose keep = KeepPose::World);
    int ChildCount() const { return static_cast<int>(children.size()); }
    SceneObject& Child(int index) const { return *children[static_cast<std::size_t>(index)]; }
    int SiblingIndex() const;
    // Held inside the number of siblings.
    void SetSiblingIndex(int index);
    bool IsBelow(const SceneObject& ancestor) const; // Also true for the object itself.
    // The way through the names of its parents, "Square/Fountain".
    std::string Path() const;
    // Below this object, by names joined with "/", inactive ones too. None when there is no such child.
    SceneObject* Find(std::string_view path) const;

    // Keeps it through scene changes: it becomes a root of the lasting scene.
    void Persist();

    Vector3 LocalPosition() const { return localPosition; }
    Quaternion LocalRotation() const { return localRotation; }
    Vector3 LocalScale() const { return localScale; }
    Vector3 LocalEulerAngles() const { return localRotation.EulerAngles(); }
    void SetLocalPosition(Vector3 value);
    void SetLocalRotation(const Quaternion& value);
    void SetLocalEulerAngles(Vector3 degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }
    void SetLocalScale(Vector3 value);

    Vector3 Position() const { return WorldPose().position; }
    Quaternion Rotation() const { return WorldPose().rotation; }
    Vector3 EulerAngles() const { return Rotation().EulerAngles(); }
    // Along the object's own axes; shear is left out.
    Vector3 Scale() const { return WorldPose().scale; }
    void SetPosition(Vector3 value);
    void SetRotation(const Quaternion& value);
    void SetEulerAngles(Vector3 degrees) { SetRotation(Quaternion::Euler(degrees)); }
    void SetPose(Vector3 position, const Quaternion& rotation);

    Vector3 Right() const { return Rotation() * Vector3::Right(); }
    Vector3 Up() const { return Rotation() * Vector3::Up(); }
    Vector3 Forward() const { return Rotation() * Vector3::Forward(); }
    void LookAt(Vector3 point, Vector3 up = Vector3::Up());

    Vector3 ToWorld(Vector3 localPoint) const;
    Vector3 ToLocal(Vector3 worldPoint) const;
    Matrix4x4 LocalToWorld() const;
    // Grows with every change of the pose, its parents' too, and when it takes another place among its siblings.
    std::uint32_t PoseVersion() const { return poseVersion; }
    // One at a time; none to end it.
    void SetListener(IObjectListener* value) { listener = value; }

    template<class T>
    T& AddComponent()
    {
        return static_cast<T&>(*AddComponent(TypeOf<T>()));
    }
    // None for a type that is no component or cannot be made.
    Component* AddComponent(const Type& type);
    // By registered name. An unknown one is logged and gives none.
    Component* AddComponent(std::string_view typeName);

    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }
    // Which of the engine's calls some component here may answer, see Type::Calls().
    std::uint32_t Calls() const { return calls; }
    // By class or by interface; none when there is no such component.
    template<class T>
    T* GetComponent() const
    {
        for (const auto& component : components) {
            if (T* found = As<T>(*component))
                return found;
        }
        return nullptr;
    }
    template<class T>
    std::vector<T*> GetComponents() const
    {
        std::vector<T*> found;
        Collect(found);
        return found;
    }
    // On this object or the nearest parent that has it.
    template<class T>
    T* GetComponentInParents(bool withInactive = false) const
    {
        for (const SceneObject* object = this; object; object = object->parent) {
            if (!withInactive && !object->isActiveInTree)
                continue;
            if (T* found = object->GetComponent<T>())
                return found;
        }
        return nullptr;
    }
    // On this object or below it, in the order of the tree.
    template<class T>
    T* GetComponentInChildren(bool withInactive = false) const
    {
        if (!withInactive && !isActiveInTree)
            return nullptr;
        if (T* found = GetComponent<T>())
            return found;
        for (const SceneObject* child : children) {
            if (T* found = child->GetComponentInChildren<T>(withInactive))
                return found;
        }
        return nullptr;
    }
    template<class T>
    std::vector<T*> GetComponentsInChildren(bool withInactive = false) const
    {
        std::vector<T*> found;
        CollectBelow(found, withInactive);
        return found;
    }
    template<class T>
    void CollectBelow(std::vector<T*>& found, bool withInactive) const
    {
        if (!withInactive && !isActiveInTree)
            return;
        Collect(found);
        for (const SceneObject* child : children)
            child->CollectBelow(found, withInactive);
    }

    // Calls the operation of that name on every component here that offers it, asleep or not. False when none does.
    bool Send(std::string_view operation, const Argument& argument = {});

private:
    friend class Engine::Scene;
    friend class World;
    friend class SceneReader;
    friend struct SceneLoading;
    friend class Cloner;
    friend class Component;

    struct Pose {
        Vector3 position;
        Quaternion rotation;
        Vector3 scale = Vector3::One();
    };

    explicit SceneObject(std::string name)
        : name(std::move(name))
    {
    }

    template<class T>
    static T* As(Component& component)
    {
        if (component.isDestroyed)
            return nullptr;
        if constexpr (std::is_same_v<T, Component>)
            return &component;
        else if constexpr (std::is_final_v<T>)
            return component.type == &TypeOf<T>() ? static_cast<T*>(&component) : nullptr;
        else
            return dynamic_cast<T*>(&component);
    }
    template<class T>
    void Collect(std::vector<T*>& found) const
    {
        for (const auto& component : components) {
            if (T* fitting = As<T>(*component))
                found.push_back(fitting);
        }
    }

    Component* Attach(const Type& type);
    const Pose& WorldPose() const;
    void PoseChanged();
    void UpdateActiveInTree();
    // The whole tree becomes active before anything in it wakes, so that its components can find each other.
    void BecomeActive();
    void SwitchOn();
    static void WakeAll(const std::vector<SceneObject*>& objects);
    void SwitchOff();
    void Detach();
    void MoveTo(SceneObject* newParent, Engine::Scene* newScene, KeepPose keep);
    void SetPoseBelow(const SceneObject* above, Vector3 position, const Quaternion& rotation);
    void AttachTo(SceneObject* newParent, Engine::Scene* newScene);

    std::string name;
    std::string tag;
    std::vector<std::unique_ptr<Component>> components;
    std::vector<SceneObject*> children; // Owned.
    SceneObject* parent = nullptr;
    Engine::Scene* scene = nullptr; // Only of a root.
    Vector3 localPosition;
    Quaternion localRotation;
    Vector3 localScale = Vector3::One();
    mutable Pose worldPose;
    mutable bool isPoseKnown = false;
    IObjectListener* listener = nullptr;
    std::uint32_t poseVersion = 0;
    std::uint32_t calls = 0; // Of all components that were ever here.
    int layer = 0;
    bool isActive = true;
    bool isActiveInTree = false;
    bool isAsleep = false; // Active, but its turn to be switched on has not come yet.
    bool isDying = false;  // Its last calls have begun.
};

// Both at the end of the frame; until then the thing lives on. A second request does nothing.
void Destroy(SceneObject* object);
void Destroy(Component* component);
// After some seconds of game time.
void Destroy(SceneObject* object, float seconds);
// At once: its calls run now and references read as none afterwards. Safe inside its own calls.
void DestroyNow(SceneObject* object);
void DestroyNow(Component* component);

struct CloneOptions {
    SceneObject* parent = nullptr;
    // Given: the copy stands there, in the world. Otherwise it keeps the local pose of the original.
    const Vector3* position = nullptr;
    const Quaternion* rotation = nullptr;
    std::string_view nameSuffix;
    // The scene of a copy without parent; the active scene when none is given.
    Engine::Scene* scene = nullptr;
    // Given: the copy's own switch, before it would wake.
    std::optional<bool> isActive;
};

// A copy of the whole tree with the present values of its authored fields. References inside the tree lead to the
// copies, all others stay. The copy wakes before this returns, unless the original is switched off.
SceneObject& Clone(const SceneObject& original, const CloneOptions& options = {});
SceneObject& Clone(
    const SceneObject& original, Vector3 position, const Quaternion& rotation, SceneObject* parent = nullptr);

} // namespace Engine
