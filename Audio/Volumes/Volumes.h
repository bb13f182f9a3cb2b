#pragma once

#include "Audio/AudioProperties.h"
#include "Audio/Volumes/Fade.h"
#include "Core/Host/Semaphore.h"
#include "Core/Services/Interfaces/IAudioService.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace Halvern::Audio {
namespace Configuration {
struct AudioConfigNode;
}

// The saved volume and mute of all sounds, of those of a type or of those with a tag.
struct Channel {
    // A fade-out ends at the given level.
    Channel(const std::string& volumeKey, float defaultVolume, const std::string& muteKey, float silentAt = 0);

    Property<float> volume;
    Property<bool> mute;
    Fade fade;
    float silentAt;

    // Held between 0 and 1. What is not a number changes nothing.
    void SetVolume(float value) const;
    // A fade-out sets the mute when it has ended; a fade-in clears it first.
    void SetMute(bool isMuted, FadePace pace);
    float Level() const;
};

// Everything that the loudness of a sound depends on besides its own volume, for one run of the service.
class Volumes {
public:
    // The callback comes after each change of any factor.
    Volumes(const Configuration::AudioConfigNode& config, std::function<void()> changed);

    Channel& Master() { return master; }
    Channel& OfType(SoundType type); // That of the effects for a number that is no type.
    Channel& OfTag(const std::string& tag);

    void SetTemporaryMute(bool mute, FadePace pace);
    bool IsTemporarilyMuted() const { return temporaryMuteSemaphore.IsLocked(); }

    // The product of all factors, 0 to 1. The tag may be empty.
    float LevelOf(SoundType type, const std::string& tag);

private:
    void Watch(Channel& channel);

    std::function<void()> changed;
    Engine::Subscriptions subscriptions;
    Channel master;
    Channel sfx;
    Channel music;
    Channel voice;
    std::map<std::string, Channel> tags;
    Semaphore temporaryMuteSemaphore;
    Fade temporaryMuteFade;
};

} // namespace Halvern::Audio
