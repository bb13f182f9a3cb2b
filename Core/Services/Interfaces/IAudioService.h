#pragma once

#include "Core/Services/ICoreService.h"

#include <string>

namespace Engine {
class SceneObject;
}

namespace Halvern::Audio {

// A sound that was started.
class ICoreAudioSource {
public:
    virtual ~ICoreAudioSource() = default;
    virtual void Stop() = 0;
};

// Sounds by the keys of their definitions.
class IAudioService : public IAsyncCoreService {
public:
    // Without a place in the world. None when there is no such sound.
    virtual ICoreAudioSource* Play(const std::string& key) = 0;
    virtual ICoreAudioSource* Play(const std::string& key, Engine::SceneObject& place) = 0;
};

} // namespace Halvern::Audio
