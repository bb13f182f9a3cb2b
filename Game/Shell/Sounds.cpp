#include "Game/Shell/Sounds.h"

void PlaySound(std::string_view, Engine::SceneObject*) { }
