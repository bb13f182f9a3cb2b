/*
 * Decides once, at construction, which of a key's records a request plays and in what order;
 * Advance then steps through them.
 */
#include "Audio/Playback/Playlist.h"

#include "Audio/AudioProperties.h"
#include "Engine/Base/Random.h"

#include <utility>

namespace Halvern::Audio {
namespace {

using Configuration::SequenceOfPlay;
using Configuration::SoundData;

std::size_t TakeTurn(const std::string& key, std::size_t count)
{
    const auto next = AudioProperties::GetPersistentIntProperty(key + "_PlayOneSound", 0);
    // With three records a stored 3 is out of range and becomes 0, as does a stale value after
    // records were removed.
    const int turn = next->Value() >= 0 && std::cmp_less(next->Value(), count) ? next->Value() : 0;
    next->SetValue(turn + 1);
    return static_cast<std::size_t>(turn);
}

std::vector<SoundData> GetSoundDataBasedOnSequenceOfPlay(std::vector<SoundData> records, const std::string& key)
{
    switch (records.front().sequenceOfPlay) {
    case SequenceOfPlay::PlayOneRandomSound:
        return {Engine::Random::Pick(records)};
    case SequenceOfPlay::PlayOneSound:
        return {records[TakeTurn(key, records.size())]};
    case SequenceOfPlay::PlayAllSoundsRandomlyOneByOne:
        // Shuffles from the back, swapping each last open place with a random one up to and
        // including itself.
        for (std::size_t left = records.size(); left > 1; left--)
            std::swap(
                records[left - 1], records[static_cast<std::size_t>(Engine::Random::Range(0, static_cast<int>(left)))]);
        break;
    case SequenceOfPlay::PlayAllSoundsOneByOne:
        break;
    }
    return records;
}

} // namespace

Playlist::Playlist(std::vector<SoundData> candidates, const std::string& key)
    : isLooped(candidates.front().inLoopedGroup)
    , records(GetSoundDataBasedOnSequenceOfPlay(std::move(candidates), key))
{
}

bool Playlist::Advance()
{
    // The count starts at 1, so three silent records in a loop advance twice and then end.
    const bool isOver = isLooped ? unplayed >= records.size() : current + 1 == records.size();
    if (hasEnded || isOver)
        return false;
    current = (current + 1) % records.size();
    unplayed++;
    return true;
}

} // namespace Halvern::Audio
