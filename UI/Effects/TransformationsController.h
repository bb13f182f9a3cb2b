#pragma once

#include "Engine/Objects/SceneObject.h"

#include <optional>
#include <utility>
#include <vector>

namespace Halvern::Effects {

// Adds up what several effectors do to one object, and writes that on top of its rest pose after the frame's updates.
// When something else moves the object, that is its rest position from then on. The first effector adds it.
class TransformationsController final : public Engine::Component {
public:
    // Takes the object's pose for the rest pose when it is first asked for.
    static TransformationsController& Of(Engine::SceneObject& object);

    // An id for the calls below.
    int Register() { return ++lastId; }
    void Unregister(int id);
    void UpdatePosition(int id, Engine::Vector3 offset);
    void UpdateRotation(int id, const Engine::Quaternion& turn);
    void UpdateRelativeScale(int id, Engine::Vector3 factor);
    // In place of the rest scale; the last one counts.
    void SetAbsoluteScale(Engine::Vector3 scale);

    // The present pose is the rest pose.
    void FullRecache();
    // With its rest pose in the world.
    void Reparent(Engine::SceneObject* newParent);
    void ApplyTransform();
    // How far it stands from its rest position, in its parent's space.
    Engine::Vector3 Displacement() const;

    void OnLateUpdate() override;

private:
    template<class Value>
    struct Contributions {
        std::vector<std::pair<int, Value>> byId; // In the order of their first update.
        bool isDirty = false;

        void Set(int id, const Value& value);
        void Remove(int id);
    };

    // On a canvas it counts from the anchors, so that it holds when the parent changes its size.
    Engine::Vector3 LocalPosition() const;
    void SetLocalPosition(Engine::Vector3 value);
    bool WasMoved() const;

    int lastId = 0;
    Engine::Vector3 defaultLocalPosition;
    Engine::Quaternion defaultRotation;
    Engine::Vector3 defaultScale;
    Engine::Vector3 lastAssignedPosition;
    std::optional<Engine::Vector3> absoluteScale;
    Contributions<Engine::Vector3> positions;
    Contributions<Engine::Quaternion> rotations;
    Contributions<Engine::Vector3> scales;
};

} // namespace Halvern::Effects
