/*
 * Builds the boxes that physics tests stand on or let fall: a plain box has only a collider, and a
 * crate is the same box with a rigid body added.
 */
#pragma once

#include "Engine/Names.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/RigidBody.h"

#include <string>

// A box that stands by itself; with the body it falls.
inline SceneObject& MakeBox(
    std::string name, Vector3 position, Vector3 size = Vector3::One(), SceneObject* parent = nullptr)
{
    SceneObject& object = SceneObject::Create(std::move(name), parent);
    object.SetPosition(position);
    object.AddComponent<Engine::BoxCollider>().SetSize(size);
    return object;
}

inline Engine::RigidBody& MakeCrate(Vector3 position, Vector3 size = Vector3::One(), std::string name = "Crate")
{
    return MakeBox(std::move(name), position, size).AddComponent<Engine::RigidBody>();
}

inline SceneObject& MakeGround()
{
    // Half the height of 1 below zero, so the top lies at y = 0.
    return MakeBox("Ground", {0, -0.5f, 0}, {100, 1, 100});
}
