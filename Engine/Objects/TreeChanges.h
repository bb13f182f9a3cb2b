#pragma once

#include "Engine/Base/Event.h"

namespace Engine {

class SceneObject;

// A room of the world, for other rooms that keep what they know of a tree.
struct TreeChanges {
    Event<SceneObject&> parentChanged; // The object stands below its new parent already.
};

} // namespace Engine
