#pragma once

#include "Engine/Names.h"

namespace Engine {
class Animator;
class AudioSource;
class Camera;
class CapsuleCollider;
class CharacterController;
class Collider;
class Material;
class NavigationAgent;
class RigidBody;
class VirtualCamera;
} // namespace Engine

// Frequent in fields of the game; the full types come with the files that use them.
using Engine::Animator;
using Engine::Camera;
using Engine::CapsuleCollider;
using Engine::CharacterController;
using Engine::Collider;
using Engine::NavigationAgent;
using Engine::RigidBody;
using Engine::VirtualCamera;
