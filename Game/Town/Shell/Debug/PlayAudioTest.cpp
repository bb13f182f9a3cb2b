/*
 * Starts the sound of its own object in the frame when space goes down; without an AudioSource the
 * press does nothing.
 */
#include "Game/Town/Shell/Debug/PlayAudioTest.h"

#include "Engine/Input/Input.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"

void PlayAudioTest::OnUpdate()
{
    if (!Input::WasPressed(Key::Space))
        return;
    if (auto* source = Object().GetComponent<AudioSource>())
        source->Play();
}

void DescribePlayAudioTest(Engine::Types& types)
{
    types.Add<PlayAudioTest>("PlayAudioTest").Base<Component>();
}
