/*
 * Lets game code write common engine names without their namespace and without including each full
 * header. Types are declared first and then brought into the global scope, together with two
 * functions' worth of framework names, Format and Log. Names that are used but not declared here,
 * such as World and Lerp, have to come from the two includes. The empty Physics namespace is there
 * so that its alias at the end has something to name.
 */
#pragma once

#include "Core/Logging/Log.h"
#include "Engine/Names.h"

// What the game uses everywhere. The full types come with the files that need them; rarer ones are written with their
// namespace, and so are Label and Button, which the engine and the framework both have.
namespace Engine {
// A declaration is enough for pointers, references and signatures. Code that calls a member, takes
// the size or derives from the class must include its own header.
class Animator;
class AudioClip;
class AudioSource;
class BoxCollider;
class Camera;
class CapsuleCollider;
class CharacterController;
class ClipPlayer;
class Collider;
class Input;
class LayoutRect;
class Material;
class Mesh;
class MeshRenderer;
class NavigationAgent;
class ParticleEmitter;
class Picture;
class Preferences;
class Renderer;
class Resources;
class RigidBody;
class Scene;
class Scenes;
class SkinnedMeshRenderer;
class SphereCollider;
class Texture;
class Tween;
class VirtualCamera;
struct Contact;
struct PointerEvent;
struct RayHit;
struct TweenOptions;
// Scoped enumerations declared without a type rest on int, so they can be stored and passed from
// here on. Their definitions must keep that type, and their enumerators are known only with the
// full header.
enum class Ease;
enum class Key;
enum class MouseButton;
enum class Triggers;
enum class TweenLoop;
namespace Physics {
}
} // namespace Engine

using Engine::Animator;
using Engine::AudioClip;
using Engine::AudioSource;
using Engine::BoxCollider;
using Engine::Camera;
using Engine::CapsuleCollider;
using Engine::CharacterController;
using Engine::Clamp01;
using Engine::ClipPlayer;
using Engine::Collider;
using Engine::Contact;
using Engine::DegreesToRadians;
using Engine::DeltaAngle;
using Engine::Ease;
using Engine::Input;
using Engine::InverseLerp;
using Engine::Key;
using Engine::LayoutRect;
using Engine::Lerp;
using Engine::LerpAngle;
using Engine::Material;
using Engine::Mesh;
using Engine::MeshRenderer;
using Engine::MouseButton;
using Engine::MoveTowards;
using Engine::NavigationAgent;
using Engine::ParticleEmitter;
using Engine::Picture;
using Engine::PointerEvent;
using Engine::Preferences;
using Engine::RadiansToDegrees;
using Engine::RayHit;
using Engine::Renderer;
using Engine::Repeat;
using Engine::Resources;
using Engine::RigidBody;
using Engine::RoundToInt;
using Engine::Scene;
using Engine::Scenes;
using Engine::SkinnedMeshRenderer;
using Engine::SmoothDamp;
using Engine::SphereCollider;
using Engine::Texture;
using Engine::Triggers;
using Engine::Tween;
using Engine::TweenLoop;
using Engine::TweenOptions;
using Engine::VirtualCamera;
using Engine::World;
using Halvern::Format;
using Halvern::Log;
namespace Layers = Engine::Layers;
namespace Physics = Engine::Physics;
