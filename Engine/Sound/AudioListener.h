#pragma once

#include "Engine/Objects/Component.h"

namespace Engine {

// The ears: sounds in the world are as loud as its object is near. The first one that is switched on counts; without
// any, only sounds that are not in the world are heard.
class AudioListener final : public Component {
public:
    Ref<SceneObject> view; // Its left and right count, such as the picture's. None: those of the ears.

    void OnEnabled() override;

    static AudioListener* Current();
};

} // namespace Engine
