#pragma once

#include "Engine/Objects/SceneObject.h"

namespace Halvern::Events {

// The base of components that exist to be the argument of a scene's call, see Engine::SceneCall.
class EventParameterComponent : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> eventHost; // Whose event it serves.
};

} // namespace Halvern::Events
