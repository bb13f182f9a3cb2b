#pragma once

#include "Engine/Objects/Component.h"

namespace Engine {

// The ears: sounds in the world come from where they are, seen from its object. The first one that is switched on
// counts; without any, only sounds that are not in the world are heard.
class AudioListener final : public Component {
public:
    void OnEnabled() override;

    static AudioListener* Current();
};

} // namespace Engine
