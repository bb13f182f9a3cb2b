#pragma once

#include <string_view>

namespace Engine {
class SceneObject;
}

// Plays a sound of the audio service by its key, at an object if one is given. Silent while there is no such service.
void PlaySound(std::string_view key, Engine::SceneObject* at = nullptr);
