#pragma once

#include "Game/Base/Names.h"
#include "Game/Base/Sounds.h"

#include <string>
#include <vector>

// Plays sounds at its object, for scenes and authored events. From each list of keys it takes one by chance.
class CoreAudioWrapper final : public Component {
public:
    std::vector<std::string> clipNamesOnStart; // Waits for the services.
    std::vector<std::string> clipNames;

    static bool& AudioEnabled();

    void PlayAudio();
    void StopAudio(); // The one that it started last.

    void OnStart() override;

private:
    void PlayOneOf(const std::vector<std::string>& keys);

    SoundHandle currentCoreAudioSource;
    Engine::Subscription servicesStarted;
};
