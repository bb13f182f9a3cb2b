/*
 * Builds and tears down the two holders under which idle engine sources rest between sounds. Both
 * persist, so a scene change does not take the pooled sources with it.
 */
#include "Audio/Playback/AudioPools.h"

namespace Halvern::Audio {

using Engine::SceneObject;

AudioSourceObjectPool::AudioSourceObjectPool()
    : ComponentObjectPool("Halvern.Audio.AudioSourceObjectPool")
{
    HolderObject()->Persist();
}

void AudioSourceObjectPool::Clear()
{
    ComponentObjectPool::Clear();
    Engine::Destroy(HolderObject());
}

AudioStagePropObjectPool::AudioStagePropObjectPool()
    : root(SceneObject::Create("Halvern.Audio.AudioStagePropObjectPoolRoot"))
{
    root->Persist();
}

void AudioStagePropObjectPool::Release(SceneObject& element)
{
    // After Clear the root is gone, and a late return must not touch it.
    if (root)
        element.SetParent(root.Get(), Engine::KeepPose::Local);
    // The local pose survives reparenting, so an old offset would shift the next sound.
    element.SetLocalPosition({});
    BaseObjectPool::Release(element);
}

void AudioStagePropObjectPool::Clear()
{
    BaseObjectPool::Clear();
    Engine::Destroy(root.Get());
}

SceneObject* AudioStagePropObjectPool::CreateElement()
{
    SceneObject& element = SceneObject::Create("3dSoundStageProp", root.Get());
    element.AddComponent<Engine::AudioSource>();
    return &element;
}

} // namespace Halvern::Audio
