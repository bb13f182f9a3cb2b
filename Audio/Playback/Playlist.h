#pragma once

#include "Audio/Configuration/SoundData.h"

#include <cstddef>
#include <string>
#include <vector>

namespace Halvern::Audio {

// The records that one request plays, in their order.
class Playlist {
public:
    // Chooses among the records of a key, which are at least one, by the sequence of play of the first.
    Playlist(std::vector<Configuration::SoundData> candidates, const std::string& key);

    const Configuration::SoundData& Current() const { return records[current]; }
    bool IsLooped() const { return isLooped; }

    // False when nothing follows. A loop ends once a whole pass has gone by in which nothing was played.
    bool Advance();
    void NotePlayed()
    {
        unplayed = 0;
        hasEnded = false;
    }
    // Nothing follows the current record, unless it is played again.
    void End() { hasEnded = true; }

private:
    bool isLooped;
    std::vector<Configuration::SoundData> records;
    std::size_t current = 0;
    std::size_t unplayed = 1; // In a row, up to the current one.
    bool hasEnded = false;
};

} // namespace Halvern::Audio
