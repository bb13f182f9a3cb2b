#pragma once

#include "Core/Collections/ObjectPool.h"
#include "Engine/Sound/AudioSource.h"

namespace Halvern::Audio {

// For sounds without a place: sources that all sit on one object, which outlasts the scenes.
class AudioSourceObjectPool final : public ComponentObjectPool<Engine::AudioSource> {
public:
    AudioSourceObjectPool();
    // With the object, and so with the sources in use too.
    void Clear() override;
};

// For sounds with a place: objects with one source each, which are lent to a parent and may end with it.
class AudioStagePropObjectPool final : public BaseObjectPool<Engine::SceneObject> {
public:
    AudioStagePropObjectPool();

    // The parent of those that rest; it outlasts the scenes.
    Engine::SceneObject* StageProp() const { return root.Get(); }
    void Release(Engine::SceneObject& element) override;
    void Clear() override;

private:
    Engine::SceneObject* CreateElement() override;
    void DestroyElement(Engine::SceneObject& element) override { Engine::Destroy(&element); }

    Engine::Ref<Engine::SceneObject> root;
};

} // namespace Halvern::Audio
