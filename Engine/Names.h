#pragma once

#include "Engine/Base/Clock.h"
#include "Engine/Base/Curve.h"
#include "Engine/Base/Event.h"
#include "Engine/Base/Maths.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/Ref.h"
#include "Engine/Base/Task.h"
#include "Engine/Base/Vectors.h"
#include "Engine/Objects/Component.h"
#include "Engine/Objects/Layers.h"
#include "Engine/Objects/Routine.h"
#include "Engine/Objects/SceneEvent.h"
#include "Engine/Objects/SceneObject.h"

// The everyday types of the engine, for the framework and the game.
using Engine::Bounds;
using Engine::Cancellation;
using Engine::Clock;
using Engine::Color;
using Engine::Component;
using Engine::Curve;
using Engine::EndOfFrame;
using Engine::Event;
using Engine::LayerMask;
using Engine::Matrix4x4;
using Engine::NextFrame;
using Engine::NextPhysicsStep;
using Engine::Quaternion;
using Engine::RealSeconds;
using Engine::Rect;
using Engine::Ref;
using Engine::Routine;
using Engine::RoutineHandle;
using Engine::SceneEvent;
using Engine::SceneObject;
using Engine::Seconds;
using Engine::Subscription;
using Engine::Subscriptions;
using Engine::Task;
using Engine::TaskSource;
using Engine::Until;
using Engine::Vector2;
using Engine::Vector3;
using Engine::Vector4;
namespace Random = Engine::Random;
