/*
 * Picks a random key from a list and plays it at the object, provided that sound is enabled. The
 * list for the start is played as soon as the core services are initialized, the other one when
 * PlayAudio is called. The handle of the last sound is kept so that StopAudio can end it.
 */
#include "Game/Town/Shell/Effects/CoreAudioWrapper.h"

#include "Core/Services/Core.h"
#include "Engine/Base/Random.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

// The flag is kept with the current world, begins as true and is shared by all wrappers there. It
// is returned by reference, so callers can switch it too.
bool& CoreAudioWrapper::AudioEnabled()
{
    struct Statics {
        bool audioEnabled = true;
    };
    return Engine::World::Current().Room<Statics>().audioEnabled;
}

void CoreAudioWrapper::OnStart()
{
    if (clipNamesOnStart.empty())
        return;
    if (Core::IsInitialized())
        return PlayOneOf(clipNamesOnStart);
    // AudioEnabled is asked only when the services are ready, so sound that was switched off in
    // the meantime stays silent.
    servicesStarted = Core::InitializationSucceeded().Subscribe([this] { PlayOneOf(clipNamesOnStart); });
}

void CoreAudioWrapper::PlayAudio()
{
    PlayOneOf(clipNames);
}

void CoreAudioWrapper::StopAudio()
{
    if (currentCoreAudioSource)
        currentCoreAudioSource->Stop();
}

void CoreAudioWrapper::PlayOneOf(const std::vector<std::string>& keys)
{
    // When nothing is played the handle stays as it was, and StopAudio still applies to the
    // earlier sound.
    if (AudioEnabled() && !keys.empty())
        currentCoreAudioSource = PlaySound(Engine::Random::Pick(keys), &Object());
}

void DescribeCoreAudioWrapper(Engine::Types& types)
{
    types.Add<CoreAudioWrapper>("CoreAudioWrapper")
        .Base<Component>()
        .Field("clipNamesOnStart", &CoreAudioWrapper::clipNamesOnStart)
        .Field("clipNames", &CoreAudioWrapper::clipNames)
        .Operation("PlayAudio", &CoreAudioWrapper::PlayAudio)
        .Operation("StopAudio", &CoreAudioWrapper::StopAudio);
}
